/*
 * Cuts a list of items, either a wordbook or the learner's favourites, into lessons of the
 * requested size and reports what has been learned in them. Wordbooks and favourites get the same
 * three routes and differ only in how their source is found. A request becomes a start and a size,
 * and groups, words and progress are then worked out afresh from the item list and the learner's
 * map of learned times. No division is stored, so another size simply gives other lessons. The
 * only write marks an item as learned.
 */
import type { FastifyInstance } from 'fastify';
import { WORDBOOK_FAVORITES_STUDY_BOOK_ID } from '../../src/contracts';
import type {
  VocabLearningProgress,
  VocabStudyGroup,
  VocabStudyGroupsPage,
  VocabStudyGroupSummary,
  VocabStudyItem,
} from '../../src/vocab/vocabRecords';
import { cutPage, type PageQuery } from '../cutPage';
import { findResumePlace } from '../findResumePlace';
import type { Learner } from '../learners';
import type { Sent } from '../sent';
import type { World } from '../world';
import type { LibraryItem } from './library';
import type { StudySource, Wordbooks } from './wordbooks';

const DEFAULT_GROUP_SIZE = 20;

/**
 * Lookup is exact, capitals included, and a code that isn't listed gets null as its label.
 */
const PART_OF_SPEECH_LABELS: Record<string, string> = {
  adjective: '形容词',
  adverb: '副词',
  conjunction: '连词',
  INTJ: '感叹词',
  noun: '名词',
  numeral: '数词',
  particle: '小品词',
  phrase: '短语',
  PRED: '谓语副词',
  preposition: '前置词',
  pronoun: '代词',
  verb: '动词',
};

export const getPartOfSpeechLabel = (code: string) => PART_OF_SPEECH_LABELS[code] ?? null;

/**
 * Everything arrives as text and is turned into numbers in findRange. groupIndex counts from 1
 * there, while groupStart is an item position counted from 0.
 */
export type LessonQuery = {
  collectionId?: string;
  groupIndex?: string;
  groupStart?: string;
  groupSize?: string;
  sourceCursor?: string;
};

/** Only these are led through by cursors. */
export const isFavorites = ({ id }: StudySource) => id === WORDBOOK_FAVORITES_STUDY_BOOK_ID;

/** Which part of a source a request means. A favourite that was removed meanwhile moves no lesson: its cursor leads. */
export function findRange({ items }: StudySource, query: LessonQuery): { start: number; size: number } {
  // A missing, unreadable or zero size becomes 20 and a negative one becomes 1. The size must stay
  // above zero, or the loop in describeGroups would never advance.
  const size = Math.max(1, Number(query.groupSize) || DEFAULT_GROUP_SIZE);
  // Group 3 of size 20 starts at item 40; without an index it is the first group, at 0.
  const byNumber = (Math.max(1, Number(query.groupIndex) || 1) - 1) * size;
  // The cursor is the id of a lesson's first item. It wins over groupStart, which wins over
  // groupIndex; an absent or unknown cursor gives -1 and falls through to them.
  const byCursor = items.findIndex(({ id }) => id === query.sourceCursor);
  if (byCursor >= 0) return { start: byCursor, size };
  return { start: query.groupStart === undefined ? byNumber : Number(query.groupStart) || 0, size };
}

export function describeProgress(
  wordbooks: Wordbooks,
  learner: Learner,
  source: StudySource,
  size = DEFAULT_GROUP_SIZE,
): Sent<VocabLearningProgress> {
  const learned = wordbooks.learnedOf(learner);
  // Items without a time vanish here, so the length of this list is also the number of learned
  // items.
  const times = source.items.flatMap(({ id }) => learned.get(id) ?? []);
  // Sorting as text puts ISO times in order of time, and an empty list gives null.
  const updatedAt = times.toSorted().at(-1) ?? null;
  // When several items share the latest time, the one furthest on in the source counts. With
  // nothing learned this is -1, since a missing time is undefined and not null.
  const latest = source.items.findLastIndex(({ id }) => learned.get(id) === updatedAt);
  const next = findResumePlace(source.items, latest, ({ id }) => !learned.has(id));
  // An untouched source is neither under way nor completed, so all resume fields stay null until a
  // first item is learned.
  const isUnderWay = times.length > 0 && next >= 0;
  // Resume places count from 0: item 47 with size 20 is group 2, item 7. This matches groupIndex
  // in describeGroups, whereas describeGroup counts its groups from 1.
  return {
    collectionId: source.id,
    totalWords: source.items.length,
    learnedWords: times.length,
    completed: times.length > 0 && next < 0,
    resumeGroupIndex: isUnderWay ? Math.floor(next / size) : null,
    resumeItemIndex: isUnderWay ? next % size : null,
    resumeCollectionItemId: isUnderWay ? source.items[next]!.id : null,
    resumeWordStableKey: isUnderWay ? source.items[next]!.stableKey : null,
    updatedAt,
  };
}

/** One page of a source's lessons. */
export function describeGroups(
  wordbooks: Wordbooks,
  learner: Learner,
  source: StudySource,
  query: LessonQuery & PageQuery,
): Sent<VocabStudyGroupsPage> {
  const { size } = findRange(source, query);
  const learned = wordbooks.learnedOf(learner);
  const groups: Sent<VocabStudyGroupSummary>[] = [];
  // The last lesson may be short: 45 items in twenties start at 0, 20 and 40, and the last has a
  // totalCount of 5 but still a groupSize of 20.
  for (let start = 0; start < source.items.length; start += size) {
    const items = source.items.slice(start, start + size);
    const learnedCount = items.filter(({ id }) => learned.has(id)).length;
    groups.push({
      groupIndex: groups.length,
      groupStart: start,
      groupSize: size,
      totalCount: items.length,
      learnedCount,
      completed: learnedCount === items.length,
      lessonLabel: nameLesson(source, items, groups.length + 1),
      sourceCursor: isFavorites(source) ? items[0]!.id : null,
    });
  }
  // The same size has to be passed on, or resumeGroupIndex would point into a different division.
  const progress = describeProgress(wordbooks, learner, source, size);
  // Pages are cut after all groups exist, so indexes and labels don't depend on the page asked
  // for.
  const { items, meta } = cutPage(groups, query);
  return {
    page: meta.page,
    totalPages: meta.totalPages,
    learnedWords: progress.learnedWords,
    resumeGroupIndex: progress.resumeGroupIndex,
    book: { title: source.title, totalWords: source.items.length },
    groups: items,
  };
}

/** Sources divided into lessons of the size that is asked for, and what the learner has learned in them. */
export function registerLessons(api: FastifyInstance, { learners, wordbooks, writes }: World): void {
  function describeItem(learner: Learner, item: LibraryItem): Sent<VocabStudyItem> {
    const isPhrase = item.partOfSpeech === 'phrase';
    return {
      collectionId: item.book.id,
      collectionItemId: item.id,
      itemType: isPhrase ? 'phrase' : 'word',
      wordStableKey: isPhrase ? null : item.stableKey,
      phraseStableKey: isPhrase ? item.stableKey : null,
      displayWord: item.text,
      detailQuery: item.text,
      stress: item.stress,
      partOfSpeech: item.partOfSpeech,
      partOfSpeechLabel: getPartOfSpeechLabel(item.partOfSpeech),
      definitionPreview: item.meaning,
      exampleSourceText: item.example?.russian,
      exampleTargetText: item.example?.chinese,
      sortOrder: item.place,
      learned: wordbooks.learnedOf(learner).has(item.id),
      favorited: wordbooks.favorites.has(learner, item.id),
      hasUserPronunciations: false,
    };
  }

  // The start needn't be a multiple of the size. From item 25 with size 20, the words are items 25
  // to 44 and the group is reported as 2.
  function describeGroup(learner: Learner, source: StudySource, query: LessonQuery): Sent<VocabStudyGroup> {
    const { start, size } = findRange(source, query);
    const { id, title, slug, items } = source;
    return {
      book: { id, title, slug, totalWords: items.length },
      groupIndex: Math.floor(start / size) + 1,
      groupSize: size,
      totalGroups: Math.ceil(items.length / size),
      progress: describeProgress(wordbooks, learner, source, size),
      words: items.slice(start, start + size).map((item) => describeItem(learner, item)),
      nextSourceCursor: isFavorites(source) ? (items[start + size]?.id ?? null) : null,
    };
  }

  // Both finders take the same arguments so that the handlers below can be shared.
  // getFavoritesSource may be handed over without its object because it doesn't use this.
  const sources = [
    {
      path: '/dictionary/study/books',
      learnedPath: '/dictionary/study/progress/learned',
      find: (_learner: Learner, { collectionId = '' }: LessonQuery): StudySource =>
        wordbooks.findBook(collectionId),
    },
    {
      path: '/dictionary/study/wordbook-favorites',
      learnedPath: '/dictionary/study/wordbook-favorites/progress/learned',
      find: wordbooks.getFavoritesSource,
    },
  ];
  for (const { path, learnedPath, find } of sources) {
    api.get<{ Querystring: LessonQuery }>(`${path}/group`, async (request) => {
      const learner = learners.require(request);
      return describeGroup(learner, find(learner, request.query), request.query);
    });
    api.get<{ Querystring: LessonQuery & PageQuery }>(`${path}/groups`, async (request) => {
      const learner = learners.require(request);
      return describeGroups(wordbooks, learner, find(learner, request.query), request.query);
    });
    api.post<{ Body: { collectionItemId: string; idempotencyKey: string } }>(learnedPath, async (request) => {
      const learner = learners.require(request);
      const { collectionItemId, idempotencyKey } = request.body;
      // Looked up before the write, so an unknown item fails without marking anything.
      const item = wordbooks.findItem(collectionItemId);
      // Some keys are the same for a word wherever it stands.
      writes.answerOnce(learner, `${idempotencyKey} ${item.id}`, () => wordbooks.learn(learner, item.id));
      return { learned: true };
    });
  }
}

/** After the sections that it goes through; favourites have none in common. */
function nameLesson(source: StudySource, items: LibraryItem[], number: number): string {
  if (items.some(({ book }) => book.id !== source.id)) return `第 ${number} 课`;
  // A section headed «第3单元 食物» contributes «食物»; repeated names count once, in order of
  // appearance.
  const names = [...new Set(items.map(({ section }) => section.replace(/^第\d+(单元|课|天) /, '')))];
  if (names.length > 3) return `${names.slice(0, 3).join('、')}等`;
  return names.join('、') || `第 ${number} 课`;
}
