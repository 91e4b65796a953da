/*
 * Turns the beginner village's lessons, progress and choice questions into the shared vocabulary
 * records. Both the lesson mapper and the choice mapper pass their progress through
 * mapBeginnerProgress, and the topic's id serves as the collection id throughout. Some fields get
 * fixed values, such as itemType 'word' or hasUserPronunciations false. Nothing here fetches or
 * stores; the clock is the one outside input, and a caller can replace it through nowMs.
 */
import type {
  BeginnerVocabularyChoices,
  BeginnerVocabularyItem,
  BeginnerVocabularyProgress,
  BeginnerVocabularyStudyGroup,
  VocabAudioField,
  VocabChoiceQuestionSet,
  VocabLearningProgress,
  VocabStudyAudioAsset,
  VocabStudyGroup,
  VocabStudyItem,
} from './vocabRecords';

/** How long the server's addresses of recorded speech hold. */
const PLAYBACK_URL_LIFETIME_MS = 900_000;

/** A lesson of the beginner village, in the form that every study screen knows. */
export function mapBeginnerStudyGroup(
  { releaseId, topic, groupIndex, groupSize, totalGroups, progress, items }: BeginnerVocabularyStudyGroup,
  nowMs = Date.now(),
): VocabStudyGroup {
  // One expiry, counted from nowMs, is shared by all recordings of the lesson. With nowMs 0 it is
  // 1970-01-01T00:15:00.000Z.
  const playbackUrlExpiresAt = new Date(nowMs + PLAYBACK_URL_LIFETIME_MS).toISOString();
  // sortOrder runs through the whole topic, not just the lesson. groupIndex counts from 1 and
  // place from 0, so with groupSize 20 the first word of group 2 gets (2 - 1) * 20 + 0 + 1 = 21.
  return {
    book: {
      id: topic.id,
      title: topic.name,
      slug: `beginner-village:${topic.sourceStableKey}`,
      totalWords: topic.itemCount,
    },
    groupIndex,
    groupSize,
    totalGroups,
    progress: mapBeginnerProgress(progress, topic.id),
    words: items.map((item, place): VocabStudyItem => ({
      collectionId: topic.id,
      collectionItemId: item.id,
      itemType: 'word',
      displayWord: item.russianText,
      detailQuery: item.russianText,
      stress: item.stress,
      definitionPreview: item.chineseText,
      exampleSourceText: item.exampleText,
      exampleTargetText: item.exampleTranslation,
      sortOrder: (groupIndex - 1) * groupSize + place + 1,
      learned: item.learned,
      favorited: item.favorited,
      hasUserPronunciations: false,
      audioAssets: mapAudioAssets(item, playbackUrlExpiresAt),
      // Only the meaning may be spoken by the server; the rest was recorded by people or stays silent.
      audioFallbackDescriptors: {
        definition: {
          sourceType: 'beginner_village',
          releaseId,
          vocabularyItemId: item.id,
          field: 'definition',
        },
      },
      wordbookTtsFallbackEnabled: false,
    })),
  };
}

function mapAudioAssets(item: BeginnerVocabularyItem, playbackUrlExpiresAt: string) {
  // Each row holds the key in the result, the name used in assetId, and the address. Names and
  // keys differ: the 'example_source' recording of item 7 gets the id beginner:7:example.
  const recordings: [VocabAudioField, string, string | null | undefined][] = [
    ['display', 'word', item.audioUrl],
    ['definition', 'definition', item.definitionAudioUrl],
    ['example_source', 'example', item.exampleAudioUrl],
    ['example_target', 'example-translation', item.exampleTranslationAudioUrl],
  ];
  const assets: Partial<Record<VocabAudioField, VocabStudyAudioAsset>> = {};
  for (const [field, name, playbackUrl] of recordings) {
    // A null, missing or empty address leaves the field out altogether, so readers of the result
    // must expect gaps.
    if (!playbackUrl) continue;
    assets[field] = { assetId: `beginner:${item.id}:${name}`, playbackUrl, playbackUrlExpiresAt };
  }
  return assets;
}

export function mapBeginnerProgress(
  { totalItems, learnedItems, resumeGroupIndex, resumeItemIndex }: BeginnerVocabularyProgress,
  collectionId: string,
): VocabLearningProgress {
  // An empty topic is not completed, though 0 >= 0 alone would make it so. With 12 items, 12
  // learned gives true and 11 gives false.
  return {
    collectionId,
    totalWords: totalItems,
    learnedWords: learnedItems,
    completed: totalItems > 0 && learnedItems >= totalItems,
    resumeGroupIndex,
    resumeItemIndex,
  };
}

export function mapBeginnerChoices(
  { progress, questions }: BeginnerVocabularyChoices,
  topicId: string,
): VocabChoiceQuestionSet {
  // Positions count from 1, so the third of 10 questions has currentPosition 3 and total 10. Each
  // word goes out as not learned. Without questions the state is 'empty', while totalWords still
  // comes from the progress.
  return {
    book: {
      id: topicId,
      title: '新手村入门词汇',
      slug: `beginner-village:${topicId}`,
      totalWords: progress.totalItems,
    },
    progress: mapBeginnerProgress(progress, topicId),
    state: questions.length > 0 ? 'ready' : 'empty',
    questions: questions.map((question, place) => ({
      questionId: question.id,
      collectionId: topicId,
      collectionItemId: question.vocabularyItemId,
      questionType: question.questionType,
      promptText: question.promptText,
      detailQuery: question.russianText,
      currentPosition: place + 1,
      total: questions.length,
      word: {
        collectionItemId: question.vocabularyItemId,
        itemType: 'word',
        displayWord: question.russianText,
        detailQuery: question.russianText,
        stressText: question.stress,
        audioUrl: question.audioUrl,
        learned: false,
      },
      options: question.options.map(({ key, text }, optionPlace) => ({
        key,
        text,
        sortOrder: optionPlace + 1,
        distractorSource: 'import',
      })),
    })),
  };
}
