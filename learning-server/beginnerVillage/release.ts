import fs from 'node:fs';
import path from 'node:path';
import { getReadingArticleSourceHash, stripRussianStressMarks } from '../../src/contracts';
import type {
  BeginnerAlphabetLetter,
  BeginnerDialogueDetail,
  BeginnerPhonicsItem,
  BeginnerUtterance,
} from '../../src/beginner/beginnerVillageRecords';
import { parseContentBlocks, splitHead } from '../contentText';
import type { SpeechPiece } from '../speech/recordSpeech';
import type { VoiceName } from '../speech/voices';
import type { LibraryBook } from '../wordbooks/library';

/** Its recordings are named by `speech`; an answer names their addresses. */
export type BeginnerRelease = {
  id: string;
  letters: Omit<BeginnerAlphabetLetter, 'exampleAudioUrl'>[];
  phonics: Omit<BeginnerPhonicsItem, 'audio'>[];
  /** Learned like wordbooks. */
  topics: LibraryBook[];
  dialogues: (Omit<BeginnerDialogueDetail, 'utterances'> & {
    utterances: Omit<BeginnerUtterance, 'audioUrl'>[];
  })[];
  /** What each recording says. */
  speech: Map<string, SpeechPiece[]>;
};

/** The columns of the reading table, as the content names them. */
const PHONICS_COLUMNS = [
  { title: '辅音+元音', group: 'consonantVowel', list: 'consonantVowelUnits' },
  { title: '元音+辅音', group: 'vowelConsonant', list: 'vowelConsonantUnits' },
  { title: '对比', group: 'contrast', list: 'contrastUnits' },
  { title: '词例', group: 'example', list: 'exampleWords' },
] as const;

export const getExampleSpeechId = (letterId: string) => `${letterId}-example`;
export const getUnitSpeechId = (rowId: string, field: string) => `${rowId}-${field.replace(':', '-')}`;

/** Who isn't named here speaks with a man's voice. */
const VOICES: Record<string, VoiceName> = {
  奶奶: 'woman old',
  季马: 'man young',
  玛莎: 'woman young',
  ...Object.fromEntries(
    ['卡佳', '安娜', '店员', '王丽', '老师', '药师', '馆员'].map((role) => [role, 'woman']),
  ),
};

/** The texts of `content/`, in the order in which they are taught. */
export function readRelease(): BeginnerRelease {
  const releaseId = 'release-1';
  const speech: BeginnerRelease['speech'] = new Map();
  const read = (name: string) =>
    parseContentBlocks(fs.readFileSync(path.join(__dirname, 'content', `${name}.txt`), 'utf8'));

  const letters = read('letters').map(({ head, lines }, place) => {
    const [displayText = '', category = ''] = splitHead(head);
    const [uppercaseText, lowercaseText] = displayText.split(' ');
    const [exampleText = '', exampleTranslation = ''] = splitHead(lines[1] ?? '');
    const id = `letter-${place + 1}`;
    speech.set(getExampleSpeechId(id), [{ text: exampleText, voice: 'woman', isClear: true }]);
    return {
      id,
      sortOrder: place + 1,
      uppercaseText,
      lowercaseText,
      displayText,
      category,
      pronunciationGuide: lines[0] ?? '',
      exampleText,
      exampleTranslation,
    };
  });

  const phonics = read('phonics').map(({ head, lines }, place) => {
    const [letterText = '', phoneticText = ''] = splitHead(head);
    const row = {
      id: `phonics-${place + 1}`,
      letterText,
      phoneticText,
      consonantVowelUnits: [] as string[],
      vowelConsonantUnits: [] as string[],
      contrastUnits: [] as string[],
      exampleWords: [] as string[],
    };
    for (const { title, group, list } of PHONICS_COLUMNS) {
      const units = lines.find((line) => line.startsWith(`${title}: `))?.slice(title.length + 2);
      row[list] = units?.trim().split(' ') ?? [];
      row[list].forEach((unit, index) =>
        speech.set(getUnitSpeechId(row.id, `${group}:${index}`), speakUnit(unit)),
      );
    }
    return row;
  });

  const topics = read('vocabulary').map(({ head, lines }): LibraryBook => {
    const [topicId = '', title = ''] = splitHead(head);
    const topic: LibraryBook = {
      id: topicId,
      slug: `beginner-village:${topicId}`,
      title,
      type: 'beginner',
      level: '',
      description: '',
      tags: [],
      items: [],
    };
    for (const line of lines) {
      const [stress = '', meaning = '', russian = '', chinese = ''] = splitHead(line);
      const place = topic.items.length;
      const id = `${topicId}-${place + 1}`;
      topic.items.push({
        id,
        book: topic,
        place,
        section: '',
        stress,
        text: stripRussianStressMarks(stress),
        partOfSpeech: '',
        meaning,
        nearSynonyms: [],
        example: { russian, chinese },
        stableKey: null,
        beginnerVillage: { releaseId, topicId, vocabularyItemId: id },
      });
      speech.set(id, [{ text: stress, voice: 'woman' }]);
      speech.set(getExampleSpeechId(id), [{ text: russian, voice: 'woman' }]);
    }
    return topic;
  });

  const dialogues = read('dialogues').map(({ head, lines }, place) => {
    const id = `dialogue-${place + 1}`;
    const utterances = lines.map((line, index) => {
      const [spoken = '', chineseText = ''] = splitHead(line);
      const [role = ''] = spoken.split(': ');
      const russianText = spoken.slice(role.length + 2);
      const utterance = {
        id: `${id}-${index + 1}`,
        role,
        russianText,
        chineseText,
        sortOrder: index + 1,
        sourceHash: getReadingArticleSourceHash(russianText),
      };
      speech.set(utterance.id, [{ text: russianText, voice: VOICES[role] ?? 'man' }]);
      return utterance;
    });
    return { id, sortOrder: place + 1, topic: head, utteranceCount: utterances.length, utterances };
  });

  return { id: releaseId, letters, phonics, topics, dialogues, speech };
}

/** The halves of a contrast are spoken one after the other. */
function speakUnit(unit: string): SpeechPiece[] {
  return unit.split('–').flatMap((text, place): SpeechPiece[] => {
    const piece: SpeechPiece = { text, voice: 'woman', isClear: true };
    return place > 0 ? [{ silenceMs: 350 }, piece] : [piece];
  });
}
