/*
 * Gives the study screens one set of calls for lessons, whichever source the words come from. Each
 * exported function looks up the source's call table by its sourceType and passes its arguments
 * on; the table builds the address and query and names the schema for the answer. The beginner
 * village also needs a release and a topic, checked before a request is made, and its lessons and
 * questions are converted to the common records. No state is kept between calls, so the source
 * must be handed over each time.
 */
import * as v from 'valibot';
import type { AskerToken } from '@/session/asker';
import { mapBeginnerChoices, mapBeginnerStudyGroup } from './beginnerVocabulary';
import { getBeginnerTopicPath, MobileVocabLearningApiError, vocabLearningApi } from './vocabLearningApi';
import {
  BeginnerVocabularyChoices,
  BeginnerVocabularyStudyGroup,
  type VocabChoiceAnswerRequest,
  VocabChoiceAnswerResult,
  VocabChoiceQuestionSet,
  type VocabLearnedRequest,
  VocabStudyGroup,
  VocabStudyGroupsPage,
  type VocabStudySourceType,
} from './vocabRecords';

/**
 * Route parameters are strings, while callers that compute a place pass numbers. Code that
 * calculates with one goes through readNumber first.
 */
type RouteNumber = string | number;

/** Names a source and a lesson of it: the parameters of the study routes, as they stand. */
export type VocabStudySource = {
  /** A wordbook, unless it is one of the other two. */
  sourceType?: string;
  /** Of the beginner village. */
  releaseId?: string;
  topicId?: string;
  /** Counted from 1. */
  groupIndex?: RouteNumber;
  /**
   * Read only when choice questions are fetched. Lessons and lists of lessons take their size from
   * the argument after the source.
   */
  groupSize?: RouteNumber;
  /** Where the lesson's first item stands in the source, counted from 0. */
  groupStart?: RouteNumber;
  /** Of favourites. */
  sourceCursor?: string;
};

/** What lessons of any source can do. The same calls have different addresses, and in part other answers. */
type StudySourceCalls = {
  /**
   * The place and size come from `lesson`, even if the source carries its own. Of the source,
   * favourites use the number and cursor, and the beginner village its ids.
   */
  fetchGroup: (
    accessToken: AskerToken,
    source: VocabStudySource,
    lesson: { collectionId: string; groupStart: RouteNumber; groupSize: RouteNumber },
    signal?: AbortSignal,
  ) => Promise<VocabStudyGroup>;
  fetchGroups: (
    accessToken: AskerToken,
    source: VocabStudySource,
    list: { collectionId: string; groupSize: number; page: number; pageSize: number },
    signal?: AbortSignal,
  ) => Promise<VocabStudyGroupsPage>;
  /**
   * The result is unknown because the answer isn't checked against a schema. Callers can rely only
   * on the promise resolving or rejecting.
   */
  markLearned: (
    accessToken: AskerToken,
    source: VocabStudySource,
    request: VocabLearnedRequest,
  ) => Promise<unknown>;
  fetchChoiceQuestions: (
    accessToken: AskerToken,
    source: VocabStudySource,
    /** The same session gets the same questions. */
    set: { collectionId: string; sessionKey: string },
    signal?: AbortSignal,
  ) => Promise<VocabChoiceQuestionSet>;
  submitChoiceAnswer: (
    accessToken: AskerToken,
    source: VocabStudySource,
    request: VocabChoiceAnswerRequest,
  ) => Promise<VocabChoiceAnswerResult>;
};

const DEFAULT_GROUP_SIZE = 20;
const DEFAULT_BEGINNER_GROUP_SIZE = 10;

const wordCollection: StudySourceCalls = {
  // The range says which lesson; the number is always the first.
  fetchGroup: (accessToken, _source, { collectionId, groupStart, groupSize }, signal) =>
    vocabLearningApi.fetchJson('/dictionary/study/books/group', {
      accessToken,
      query: { collectionId, groupIndex: 1, groupStart, groupSize },
      schema: VocabStudyGroup,
      signal,
    }),
  fetchGroups: (accessToken, _source, { collectionId, groupSize, page, pageSize }, signal) =>
    vocabLearningApi.fetchJson('/dictionary/study/books/groups', {
      accessToken,
      query: { collectionId, groupSize, page, pageSize },
      schema: VocabStudyGroupsPage,
      signal,
    }),
  markLearned: (accessToken, _source, body) =>
    postLearned('/dictionary/study/progress/learned', accessToken, body),
  // Place and size go out as the route gave them, without defaults. An empty session key becomes
  // undefined so that it isn't sent as a key.
  fetchChoiceQuestions: (accessToken, { groupStart, groupSize }, { collectionId, sessionKey }, signal) =>
    vocabLearningApi.fetchJson('/dictionary/study/choice-questions', {
      accessToken,
      query: { collectionId, sessionKey: sessionKey || undefined, groupStart, groupSize },
      schema: VocabChoiceQuestionSet,
      signal,
    }),
  submitChoiceAnswer: (accessToken, _source, body) =>
    vocabLearningApi.fetchJson('/dictionary/study/choice-questions/answer', {
      accessToken,
      method: 'POST',
      body,
      schema: VocabChoiceAnswerResult,
    }),
};

const FAVORITES_PATH = '/dictionary/study/wordbook-favorites';

const wordbookFavorites: StudySourceCalls = {
  // Favourites are addressed by lesson number, with the cursor beside it. A missing, unreadable or
  // zero number is replaced by one worked out from the place: start 40 at size 20 gives 3. The
  // cursor is still sent as given.
  fetchGroup: (accessToken, { groupIndex, sourceCursor }, { groupStart, groupSize }, signal) => {
    const size = readGroupSize(groupSize);
    const number = readNumber(groupIndex) || countGroup(groupStart, size);
    // A negative number is truthy and so gets past the fallback above; the lower bound turns it
    // into lesson 1.
    return vocabLearningApi.fetchJson(`${FAVORITES_PATH}/group`, {
      accessToken,
      query: { groupIndex: Math.max(1, number), groupSize: size, sourceCursor: sourceCursor || undefined },
      schema: VocabStudyGroup,
      signal,
    });
  },
  // The favourites are one list of their own, so the collectionId that callers pass is not sent.
  fetchGroups: (accessToken, _source, { groupSize, page, pageSize }, signal) =>
    vocabLearningApi.fetchJson(`${FAVORITES_PATH}/groups`, {
      accessToken,
      query: { groupSize, page, pageSize },
      schema: VocabStudyGroupsPage,
      signal,
    }),
  markLearned: (accessToken, _source, body) =>
    postLearned(`${FAVORITES_PATH}/progress/learned`, accessToken, body),
  // The session key is left out, and groupStart is not consulted: a source without a usable
  // groupIndex gets the questions of lesson 1.
  fetchChoiceQuestions: (accessToken, { groupIndex, groupSize, sourceCursor }, _set, signal) =>
    vocabLearningApi.fetchJson(`${FAVORITES_PATH}/choice-questions`, {
      accessToken,
      query: {
        groupIndex: Math.max(1, readNumber(groupIndex)),
        groupSize: readGroupSize(groupSize),
        sourceCursor: sourceCursor || undefined,
      },
      schema: VocabChoiceQuestionSet,
      signal,
    }),
  submitChoiceAnswer: (accessToken, _source, body) =>
    vocabLearningApi.fetchJson(`${FAVORITES_PATH}/choice-questions/answer`, {
      accessToken,
      method: 'POST',
      body,
      schema: VocabChoiceAnswerResult,
    }),
};

const beginnerVillage: StudySourceCalls = {
  async fetchGroup(accessToken, source, { collectionId, groupStart, groupSize }, signal) {
    // Checking the ids comes first, so a route without them fails before any request. The trimmed
    // release is kept for the schema below.
    const { path, releaseId } = findBeginnerTopic(source, collectionId);
    const size = readGroupSize(groupSize, DEFAULT_BEGINNER_GROUP_SIZE);
    // The schema is rebuilt from its entries to replace one of them: if the answer has no usable
    // releaseId, the one asked for is filled in, and the conversion that follows still has it.
    const answer = await vocabLearningApi.fetchJson(`${path}/study-group`, {
      accessToken,
      query: { groupIndex: countGroup(groupStart, size), groupSize: size },
      schema: v.object({
        ...BeginnerVocabularyStudyGroup.entries,
        releaseId: v.fallback(v.string(), releaseId),
      }),
      signal,
    });
    return mapBeginnerStudyGroup(answer);
  },
  // Being async matters although nothing is awaited: findBeginnerTopic throws, and here that
  // becomes a rejected promise, so callers handle missing ids and failed requests alike.
  async fetchGroups(accessToken, source, { collectionId, groupSize, page, pageSize }, signal) {
    const { path } = findBeginnerTopic(source, collectionId);
    const query = { groupSize, page, pageSize };
    return vocabLearningApi.fetchJson(`${path}/study-groups`, {
      accessToken,
      query,
      schema: VocabStudyGroupsPage,
      signal,
    });
  },
  // The server's name for the item differs here, so the body is built anew. The collectionId isn't
  // part of it; it serves only as the topic when the source has none.
  async markLearned(accessToken, source, { collectionId, collectionItemId, idempotencyKey }) {
    const { path } = findBeginnerTopic(source, collectionId);
    return postLearned(`${path}/learned`, accessToken, {
      vocabularyItemId: collectionItemId,
      idempotencyKey,
    });
  },
  async fetchChoiceQuestions(accessToken, source, { collectionId, sessionKey }, signal) {
    const { path, topicId } = findBeginnerTopic(source, collectionId);
    const { groupIndex, groupSize, groupStart } = source;
    // The place outranks the number: start '20' at size '10' asks for lesson 3, whatever
    // groupIndex says. The number counts only when there is no place, and with neither the query
    // names no lesson.
    const number = isGiven(groupStart)
      ? countGroup(groupStart, readGroupSize(groupSize))
      : isGiven(groupIndex)
        ? Math.max(1, readNumber(groupIndex))
        : undefined;
    const answer = await vocabLearningApi.fetchJson(`${path}/choices`, {
      accessToken,
      query: { sessionKey: sessionKey || undefined, groupSize, groupIndex: number },
      schema: BeginnerVocabularyChoices,
      signal,
    });
    // The topic id found above is passed on, not source.topicId, which may be undefined when the
    // collection names the topic.
    return mapBeginnerChoices(answer, topicId);
  },
  async submitChoiceAnswer(accessToken, source, { questionId, selectedOptionKey, idempotencyKey }) {
    // No collectionId is passed, so nothing can stand in for a missing topicId, and the call
    // rejects.
    const { path } = findBeginnerTopic(source);
    // The id is encoded to remain a single path segment even if it contains a slash.
    return vocabLearningApi.fetchJson(`${path}/choices/${encodeURIComponent(questionId)}/answers`, {
      accessToken,
      method: 'POST',
      body: { optionKey: selectedOptionKey, idempotencyKey },
      schema: VocabChoiceAnswerResult,
    });
  },
};

/**
 * The Record type demands an entry for each VocabStudySourceType, so a new type without calls
 * won't compile.
 */
const studySources: Record<VocabStudySourceType, StudySourceCalls> = {
  wordCollection,
  wordbookFavorites,
  beginnerVillage,
};

function findCalls({ sourceType = '' }: VocabStudySource): StudySourceCalls {
  // sourceType can be any string from a route. Object.hasOwn keeps inherited names such as
  // 'toString' from being taken for a source; these, like unknown or missing types, get the
  // wordbook calls.
  return Object.hasOwn(studySources, sourceType)
    ? studySources[sourceType as VocabStudySourceType]
    : wordCollection;
}

/**
 * The remaining arguments are forwarded as they come, so an abort signal reaches the request when
 * the caller gives one.
 */
export const fetchVocabStudyGroupForSource: StudySourceCalls['fetchGroup'] = (accessToken, source, ...rest) =>
  findCalls(source).fetchGroup(accessToken, source, ...rest);

export const fetchVocabStudyGroupsForSource: StudySourceCalls['fetchGroups'] = (
  accessToken,
  source,
  ...rest
) => findCalls(source).fetchGroups(accessToken, source, ...rest);

export const markVocabWordLearnedForSource: StudySourceCalls['markLearned'] = (
  accessToken,
  source,
  ...rest
) => findCalls(source).markLearned(accessToken, source, ...rest);

export const fetchVocabChoiceQuestionsForSource: StudySourceCalls['fetchChoiceQuestions'] = (
  accessToken,
  source,
  ...rest
) => findCalls(source).fetchChoiceQuestions(accessToken, source, ...rest);

export const submitVocabChoiceAnswerForSource: StudySourceCalls['submitChoiceAnswer'] = (
  accessToken,
  source,
  ...rest
) => findCalls(source).submitChoiceAnswer(accessToken, source, ...rest);

/** Nothing is read of the answer, so it may be anything. */
function postLearned(path: string, accessToken: AskerToken, body: unknown): Promise<unknown> {
  return vocabLearningApi.fetchAnswer(path, { accessToken, method: 'POST', body });
}

/** Where a topic is asked for. Routes may name it as their collection. */
function findBeginnerTopic({ releaseId = '', topicId: ownTopicId }: VocabStudySource, collectionId = '') {
  const release = releaseId.trim();
  if (!release) throw createSourceError('新手村学习参数缺少 releaseId。');
  // Only an undefined topicId gives way to the collectionId. A blank one is kept, trimmed to
  // nothing and refused below.
  const topicId = (ownTopicId ?? collectionId).trim();
  if (!topicId) throw createSourceError('新手村学习参数缺少 topicId。');
  return { path: getBeginnerTopicPath(release, topicId), releaseId: release, topicId };
}

/**
 * Carries status 400 as a refused request would, though it is raised on the device; the code tells
 * it apart.
 */
function createSourceError(message: string) {
  return new MobileVocabLearningApiError(message, { status: 400, code: 'beginner-village-source-invalid' });
}

/** The lesson, counted from 1, that begins at an item. */
function countGroup(groupStart: RouteNumber, groupSize: number): number {
  // Starts 40 and 45 at size 20 both give lesson 3, and a negative start gives 1. The size must be
  // above zero, which callers ensure by taking it from readGroupSize.
  return Math.floor(Math.max(0, readNumber(groupStart)) / groupSize) + 1;
}

function readGroupSize(value: RouteNumber | undefined, fallback = DEFAULT_GROUP_SIZE): number {
  // Zero, missing and unreadable sizes take the fallback. A negative one doesn't, but is raised to
  // 1, so the result can always be divided by.
  return Math.max(1, readNumber(value) || fallback);
}

function readNumber(value: RouteNumber | undefined): number {
  // Unreadable text and undefined both become 0, which callers treat as "no number" by testing
  // with || or by applying a lower bound.
  return Number(value) || 0;
}

function isGiven(value: RouteNumber | undefined): value is RouteNumber {
  // A plain truth test would lose the start 0, which is where the first lesson begins.
  return value !== undefined;
}
