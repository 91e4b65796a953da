import type { FollowReadingAssessment } from '../../src/reading/followReading/followReadingRecords';
import { hearSyllables } from './hearSyllables';

const VOWELS = /[аеёиоуыэюя]/gi;
/** Fewer may be a cough. */
const LEAST_SYLLABLES = 3;

/**
 * Tells how much was spoken, by its syllables. Whether it was this sentence, and how it sounded, nobody hears: so
 * there are no other scores.
 */
export async function assessReading(
  recording: Uint8Array,
  sentence: string,
): Promise<Omit<FollowReadingAssessment, 'id'>> {
  let heard: number;
  try {
    heard = await hearSyllables(recording);
  } catch {
    return { status: 'failed', errorMessage: '无法识别这段录音，请重新录制。' };
  }
  const expected = sentence.match(VOWELS)?.length || 1;
  const share = heard / expected;
  if (share < 0.25) {
    const isNoise = heard < LEAST_SYLLABLES;
    return {
      status: 'failed',
      errorMessage: isNoise ? '没有听到朗读声，请靠近麦克风再试一次。' : '只听到了一小部分，请读完整句。',
    };
  }

  const isWhole = share >= 0.75;
  return {
    status: 'completed',
    completenessScore: isWhole ? 100 : Math.round(share * 100),
    feedback: isWhole ? '长度够一整句；发音没有评分。' : '只听到了一部分，请读完整句。',
  };
}
