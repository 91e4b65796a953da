import type { AiDubbingJob } from './aiDubbingRecords';
import { buildJobRequest, countCharacters, type DubbingDraft } from './dubbingDraft';
import { describeJobFailure } from './dubbingFailures';
import { getNextVoice, getVoiceLabel } from './dubbingVoices';

const line = (id: string, text: string) => ({ id, text, voice: `voice of ${id}`, pauseMs: 300 });
const draft: DubbingDraft = {
  text: '',
  voice: 'own',
  lines: [line('line-1', 'да'), line('line-2', 'нет')],
  rate: 1.25,
  pauseMs: 800,
};

test.each([
  { text: 'Привет, мир', count: 10 },
  { text: ' \n\u3000', count: 0 },
  { text: '👩 да', count: 3 },
])('"$text" counts $count', ({ text, count }) => {
  expect(countCharacters({ ...draft, text }, 'single')).toBe(count);
});

test('a title is cut without halving a character; the text stays as typed', () => {
  const text = ` ${'а'.repeat(22)}😀 и так далее `;
  expect(buildJobRequest({ ...draft, text }, 'single')).toEqual({
    mode: 'single',
    title: ` ${'а'.repeat(22)}`,
    text,
    settings: { voice: 'own', rate: 1.25, pauseMs: 800 },
  });
});

test('a dialogue speaks with the voices and pauses of its lines', () => {
  const request = buildJobRequest({ ...draft, text: 'не это' }, 'dialogue');
  expect(request).toMatchObject({
    title: 'да',
    dialogueLines: draft.lines,
    settings: { voice: 'voice of line-1', rate: 1.25, pauseMs: 800 },
  });
  expect(request).not.toHaveProperty('text');
});

test('voices are numbered among their like, and follow one another', () => {
  const voices = ['male', 'female', 'male', 'unknown'].map((gender, index) => ({
    voice: `${index}`,
    displayName: '',
    gender,
  }));
  const labels = [...voices.map(({ voice }) => voice), 'elsewhere'].map((voice) =>
    getVoiceLabel(voice, voices),
  );
  expect(labels).toEqual(['男声 1', '女声 1', '男声 2', '女声 2', '女声 1']);
  expect(['0', '3', 'elsewhere'].map((voice) => getNextVoice(voice, voices))).toEqual(['1', '0', '0']);
});

test.each([
  { errorCode: 'azure-speech-tts-timeout', errorMessage: 'timeout', text: '语音生成超时，请稍后重试。' },
  { errorCode: 'azure-speech-tts-timeout', text: undefined },
  { errorMessage: 'Azure Speech refused', text: '语音生成失败，请稍后重试。' },
  { errorMessage: 'ai 配音额度不足。', text: '系统配音额度不足。' },
])('a failed job with $errorCode and "$errorMessage" says $text', ({ text, ...failure }) => {
  const job: AiDubbingJob = { id: 'job', status: 'failed', createdAt: '', ...failure };
  expect(describeJobFailure(job)).toBe(text);
});
