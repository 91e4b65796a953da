import type { FollowReadingAssessment } from '../../src/reading/followReading/followReadingRecords';
import { hearSyllables } from './hearSyllables';

const VOWELS = /[аеёиоуыэюя]/gi;

/**
 * Scores how much of the sentence was spoken, by its syllables. This is no judge of pronunciation: it hears
 * silence, a part and a whole sentence, not whether the sounds are right.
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
  if (share < 0.25) return { status: 'failed', errorMessage: '没有听到朗读声，请靠近麦克风再试一次。' };

  const isWhole = share >= 0.75;
  const completenessScore = isWhole ? 100 : Math.round(share * 100);
  // Far too many syllables are as wrong as too few.
  const accuracyScore = Math.round(100 - 40 * Math.min(1, Math.abs(1 - share)));
  const fluencyScore = Math.round((accuracyScore + completenessScore) / 2);
  return {
    status: 'completed',
    pronScore: Math.round((accuracyScore + completenessScore + fluencyScore) / 3),
    accuracyScore,
    completenessScore,
    fluencyScore,
    feedback: isWhole ? '读得很完整，继续保持！' : '只听到了一部分，请读完整句。',
  };
}
