import type { CommonAudioFileTrack } from '@/audio/commonAudioTracks';
import type { ExamPaperGroup } from '../examPaperRecords';

export function buildQuestionPracticeAudioTracks({ material }: ExamPaperGroup): CommonAudioFileTrack[] {
  return material.media.map(({ id, playbackUrl, durationMs }) => ({
    id,
    kind: 'audio',
    title: material.title?.trim() || '听力音频',
    sourceUri: playbackUrl,
    sourceHash: id,
    downloadFirst: true,
    durationSeconds: durationMs / 1000,
  }));
}

/** Names the sounds that the page waits for. */
export function buildQuestionPracticeAudioGateKey({ id, material: { media } }: ExamPaperGroup): string {
  return media.length > 0 ? `audio:${media.map((item) => item.id).join('|')}` : `group:${id}`;
}

export function isListeningGroup({ questions }: ExamPaperGroup): boolean {
  return questions.some(({ questionType }) => questionType === 'listening_choice');
}

export function shouldShowMissingListeningAudio(group: ExamPaperGroup): boolean {
  return group.material.media.length === 0 && isListeningGroup(group);
}
