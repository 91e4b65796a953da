import { AZURE_SPEECH_RUSSIAN_VOICE_OPTIONS } from '@/contracts';
import type { AiDubbingVoice } from './aiDubbingRecords';

/** For as long as the server hasn't named its own. */
export const AI_DUBBING_FALLBACK_VOICES: readonly AiDubbingVoice[] = AZURE_SPEECH_RUSSIAN_VOICE_OPTIONS;

const isMale = ({ gender }: Pick<AiDubbingVoice, 'gender'>) => gender === 'male';

/** Voices go by their number among the women or the men, never by a name. */
export function getVoiceLabel(voice: string, options: readonly AiDubbingVoice[]): string {
  const option = options.find((each) => each.voice === voice);
  if (!option) return '女声 1';
  const alike = options.filter((each) => isMale(each) === isMale(option));
  return `${isMale(option) ? '男声' : '女声'} ${alike.indexOf(option) + 1}`;
}

/** A new line is somebody else's turn. */
export function getNextVoice(voice: string | undefined, options: readonly AiDubbingVoice[]): string {
  const place = options.findIndex((each) => each.voice === voice);
  return options[(place + 1) % options.length]!.voice;
}
