import {
  buildVocabAudioSegments,
  findInitialStudyItemIndex,
  findNextUnlearnedStudyItemIndex,
  vocabChoiceOptionDisplayTexts,
  vocabDetailTargets,
  wordbookItemAudioUrl,
} from './studyItems';
import type { VocabChoiceQuestion, VocabStudyItem } from './vocabRecords';

const WORD: VocabStudyItem = {
  collectionId: 'starter',
  collectionItemId: 'i7',
  itemType: 'word',
  wordStableKey: 'ru:дом',
  displayWord: 'дом',
  detailQuery: 'дом',
  stress: ' ',
  definitionPreview: ' 房子；\u00a0 家 ',
  sortOrder: 0,
  learned: false,
  favorited: false,
};

test('a wordbook speaks each text that it has, recorded or not', () => {
  const segments = buildVocabAudioSegments({
    ...WORD,
    exampleTargetText: '家',
    playbackUrl: ' ',
    audioUrl: 'https://audio/дом.mp3 ',
  });
  expect(segments).toMatchObject([
    { id: 'wordbook:i7:display', kind: 'audio', sourceUri: 'https://audio/дом.mp3' },
    {
      text: '房子； 家',
      kind: 'tts',
      descriptor: { sourceType: 'wordbook_item_field', field: 'definition' },
    },
    { id: 'wordbook:i7:example_target', language: 'zh-CN' },
  ]);
});

test('the beginner village speaks only what was recorded or may be spoken', () => {
  const definition = {
    sourceType: 'beginner_village',
    releaseId: 'r1',
    vocabularyItemId: 'i7',
    field: 'definition',
  } as const;
  const segments = buildVocabAudioSegments({
    ...WORD,
    exampleSourceText: 'Это мой дом.',
    audioAssets: { display: { assetId: 'a', playbackUrl: 'https://audio/a', playbackUrlExpiresAt: '' } },
    audioFallbackDescriptors: { definition },
    wordbookTtsFallbackEnabled: false,
  });
  expect(segments.map(({ field, kind }) => [field, kind])).toEqual([
    ['display', 'audio'],
    ['definition', 'tts'],
  ]);
});

test('a word stored as an object has an address once all three parts are known', () => {
  const parts = { audioObjectKey: 'a/дом.mp3', ossBucket: 'words', ossEndpoint: 'storage.example' };
  expect(wordbookItemAudioUrl(parts)).toBe('https://words.storage.example/a/дом.mp3');
  expect(wordbookItemAudioUrl({ ...parts, ossBucket: ' ' })).toBeNull();
});

test('a word is looked up by its query first, a phrase by its text', () => {
  const item = { ...WORD, displayWord: 'дом/домик', detailQuery: ' дом ' };
  expect(vocabDetailTargets(item)).toMatchObject([
    { entryType: 'word', label: 'дом/домик', q: 'дом', generationSource: { collectionItemId: 'i7' } },
  ]);
  const [phrase] = vocabDetailTargets({ ...item, itemType: 'phrase' }, 'beginnerVillage');
  expect(phrase).toMatchObject({ entryType: 'phrase', q: 'дом/домик', generationSource: undefined });
});

test.each([
  { learned: [true, false, true], first: 1, afterFirst: 1 },
  { learned: [false, true, true], first: 0, afterFirst: 3 },
  { learned: [true, true, true], first: 2, afterFirst: 3 },
  { learned: [], first: 0, afterFirst: 0 },
])('with $learned learned, study begins at $first', ({ learned, first, afterFirst }) => {
  const isLearned = (item: boolean) => item;
  expect(findInitialStudyItemIndex(learned, isLearned)).toBe(first);
  expect(findNextUnlearnedStudyItemIndex(learned, 0, isLearned)).toBe(afterFirst);
});

test('a given answer shows each option in both languages, the right word with its stress', () => {
  const ask = (
    questionType: VocabChoiceQuestion['questionType'],
    right: string,
    wrong: string,
  ): VocabChoiceQuestion => ({
    questionId: questionType,
    collectionId: 'starter',
    collectionItemId: 'i7',
    questionType,
    promptText: '',
    detailQuery: '',
    currentPosition: 1,
    total: 2,
    options: [
      { key: 'A', text: right, sortOrder: 1, distractorSource: 'correct' },
      { key: 'B', text: wrong, sortOrder: 2, distractorSource: 'library' },
    ],
    word: { ...WORD, displayWord: 'окно', stressText: 'окно́' },
  });
  const meaning = ask('meaning', '窗户', '门');
  const questions = [meaning, ask('word', 'окно', 'дверь')];
  const [right, wrong] = meaning.options;
  const describe = (option: typeof right, isSubmitted: boolean) =>
    vocabChoiceOptionDisplayTexts(meaning, option!, questions, isSubmitted);

  expect(describe(right, false)).toEqual({ primaryText: '窗户', secondaryText: null });
  expect(describe(right, true)).toEqual({ primaryText: '窗户', secondaryText: 'окно́' });
  expect(describe(wrong, true)).toEqual({ primaryText: '门', secondaryText: 'дверь' });
});
