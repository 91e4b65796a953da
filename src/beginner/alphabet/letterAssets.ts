import { Asset } from 'expo-asset';
import type { BeginnerAlphabetLetter } from '../beginnerVillageRecords';

type LetterFiles = { recording: number; handwriting: number };

/** Each capital's name, spoken, and how it is written by hand. */
const LETTER_FILES: Record<string, LetterFiles> = {
  А: { recording: require('@assets/mp3/01_A.mp3'), handwriting: require('@assets/gif/01_A.gif') },
  Б: { recording: require('@assets/mp3/02_B.mp3'), handwriting: require('@assets/gif/02_B.gif') },
  В: { recording: require('@assets/mp3/03_V.mp3'), handwriting: require('@assets/gif/03_V.gif') },
  Г: { recording: require('@assets/mp3/04_G.mp3'), handwriting: require('@assets/gif/04_G.gif') },
  Д: { recording: require('@assets/mp3/05_D.mp3'), handwriting: require('@assets/gif/05_D.gif') },
  Е: { recording: require('@assets/mp3/06_E.mp3'), handwriting: require('@assets/gif/06_E.gif') },
  Ё: { recording: require('@assets/mp3/07_YO.mp3'), handwriting: require('@assets/gif/07_YO.gif') },
  Ж: { recording: require('@assets/mp3/08_ZH.mp3'), handwriting: require('@assets/gif/08_ZH.gif') },
  З: { recording: require('@assets/mp3/09_Z.mp3'), handwriting: require('@assets/gif/09_Z.gif') },
  И: { recording: require('@assets/mp3/10_I.mp3'), handwriting: require('@assets/gif/10_I.gif') },
  Й: { recording: require('@assets/mp3/11_I_SHORT.mp3'), handwriting: require('@assets/gif/11_I_SHORT.gif') },
  К: { recording: require('@assets/mp3/12_K.mp3'), handwriting: require('@assets/gif/12_K.gif') },
  Л: { recording: require('@assets/mp3/13_L.mp3'), handwriting: require('@assets/gif/13_L.gif') },
  М: { recording: require('@assets/mp3/14_M.mp3'), handwriting: require('@assets/gif/14_M.gif') },
  Н: { recording: require('@assets/mp3/15_N.mp3'), handwriting: require('@assets/gif/15_N.gif') },
  О: { recording: require('@assets/mp3/16_O.mp3'), handwriting: require('@assets/gif/16_O.gif') },
  П: { recording: require('@assets/mp3/17_P.mp3'), handwriting: require('@assets/gif/17_P.gif') },
  Р: { recording: require('@assets/mp3/18_R.mp3'), handwriting: require('@assets/gif/18_R.gif') },
  С: { recording: require('@assets/mp3/19_S.mp3'), handwriting: require('@assets/gif/19_S.gif') },
  Т: { recording: require('@assets/mp3/20_T.mp3'), handwriting: require('@assets/gif/20_T.gif') },
  У: { recording: require('@assets/mp3/21_U.mp3'), handwriting: require('@assets/gif/21_U.gif') },
  Ф: { recording: require('@assets/mp3/22_F.mp3'), handwriting: require('@assets/gif/22_F.gif') },
  Х: { recording: require('@assets/mp3/23_KH.mp3'), handwriting: require('@assets/gif/23_KH.gif') },
  Ц: { recording: require('@assets/mp3/24_TS.mp3'), handwriting: require('@assets/gif/24_TS.gif') },
  Ч: { recording: require('@assets/mp3/25_CH.mp3'), handwriting: require('@assets/gif/25_CH.gif') },
  Ш: { recording: require('@assets/mp3/26_SH.mp3'), handwriting: require('@assets/gif/26_SH.gif') },
  Щ: { recording: require('@assets/mp3/27_SHCH.mp3'), handwriting: require('@assets/gif/27_SHCH.gif') },
  Ъ: {
    recording: require('@assets/mp3/28_HARD_SIGN.mp3'),
    handwriting: require('@assets/gif/28_HARD_SIGN.gif'),
  },
  Ы: { recording: require('@assets/mp3/29_Y.mp3'), handwriting: require('@assets/gif/29_Y.gif') },
  Ь: {
    recording: require('@assets/mp3/30_SOFT_SIGN.mp3'),
    handwriting: require('@assets/gif/30_SOFT_SIGN.gif'),
  },
  Э: { recording: require('@assets/mp3/31_E.mp3'), handwriting: require('@assets/gif/31_E.gif') },
  Ю: { recording: require('@assets/mp3/32_YU.mp3'), handwriting: require('@assets/gif/32_YU.gif') },
  Я: { recording: require('@assets/mp3/33_YA.mp3'), handwriting: require('@assets/gif/33_YA.gif') },
};

type LetterTexts = Pick<BeginnerAlphabetLetter, 'uppercaseText' | 'displayText'>;

export function getBeginnerAlphabetAudioUri(letter: LetterTexts): string | undefined {
  const files = findLetterFiles(letter);
  return files && Asset.fromModule(files.recording).uri;
}

export function getBeginnerAlphabetHandwritingUri(letter: LetterTexts): string | undefined {
  const files = findLetterFiles(letter);
  return files && Asset.fromModule(files.handwriting).uri;
}

const findLetterFiles = (letter: LetterTexts) => LETTER_FILES[findRussianCapital(letter) ?? ''];

/** The letter that a record is about. Latin letters that look like it don't count. */
export function findRussianCapital({ uppercaseText, displayText }: LetterTexts): string | undefined {
  // й and ё may come as two characters. Ё lies outside of А–Я.
  const texts = `${uppercaseText ?? ''} ${displayText}`.normalize('NFC').toUpperCase();
  return /[А-ЯЁ]/.exec(texts)?.[0];
}
