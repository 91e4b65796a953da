import * as v from 'valibot';
import { maybe } from '@/session/answers';
import { createApiClient, MobileApiError } from '@/session/apiClient';
import { type PagedPage, pageOf } from '@/session/pagedAnswer';
import {
  BeginnerAlphabetLetter,
  BeginnerDialogue,
  BeginnerDialogueDetail,
  BeginnerPhonicsItem,
  BeginnerUtteranceFavorite,
  BeginnerVillageRelease,
  BeginnerVocabularyTopic,
} from './beginnerVillageRecords';

export class MobileBeginnerVillageApiError extends MobileApiError {}

const { fetchAnswer, fetchJson } = createApiClient({
  errorClass: MobileBeginnerVillageApiError,
  noAnswerMessage: '无法连接新手村服务，请检查网络后重试。',
  refusalMessage: '新手村内容加载失败。',
});

/** What a release consists of, each part read page by page. */
export type BeginnerVillageSections = {
  alphabet: BeginnerAlphabetLetter;
  phonics: BeginnerPhonicsItem;
  'vocabulary-topics': BeginnerVocabularyTopic;
  dialogues: BeginnerDialogue;
};
export type BeginnerVillageSection = keyof BeginnerVillageSections;

const ITEMS: {
  [Section in BeginnerVillageSection]: v.GenericSchema<unknown, BeginnerVillageSections[Section]>;
} = {
  alphabet: BeginnerAlphabetLetter,
  phonics: BeginnerPhonicsItem,
  'vocabulary-topics': BeginnerVocabularyTopic,
  dialogues: BeginnerDialogue,
};

/** The release that an answer belongs to. */
const answeredRelease = { releaseId: maybe(v.string()) };

/** What every page of the village reads first: the release that is published now, and its letters. */
export type BeginnerVillageBundle = {
  release: BeginnerVillageRelease;
  alphabet: BeginnerAlphabetLetter[];
  cachedAt: string;
};

const ALPHABET_PAGE_SIZE = 100;

export async function fetchBeginnerVillageBundle(
  accessToken: string,
  signal?: AbortSignal,
): Promise<BeginnerVillageBundle> {
  const { release } = await fetchJson('/beginner-village/release', {
    accessToken,
    signal,
    schema: v.object({ release: maybe(BeginnerVillageRelease) }),
  });
  if (!release) {
    throw new MobileBeginnerVillageApiError('新手村内容正在准备中，请稍后再来。', {
      status: 404,
      code: 'beginner-village-not-published',
    });
  }
  const page = { page: 1, pageSize: ALPHABET_PAGE_SIZE, signal };
  const { items } = await fetchBeginnerVillagePage(accessToken, release.id, 'alphabet', page);
  return { release, alphabet: items, cachedAt: new Date().toISOString() };
}

type PageRequest = { page: number; pageSize: number; signal?: AbortSignal };

export async function fetchBeginnerVillagePage<Section extends BeginnerVillageSection>(
  accessToken: string,
  releaseId: string,
  section: Section,
  { page, pageSize, keyword = '', signal }: PageRequest & { keyword?: string },
): Promise<PagedPage<BeginnerVillageSections[Section]>> {
  const answer = await fetchJson(`${getReleasePath(releaseId)}/${section}`, {
    accessToken,
    query: { page, pageSize, keyword: keyword.trim() || undefined },
    signal,
    schema: v.object({ ...pageOf(ITEMS[section]).entries, ...answeredRelease }),
  });
  assertRelease(answer, releaseId);
  return answer;
}

export async function fetchBeginnerVillageDialogue(
  accessToken: string,
  releaseId: string,
  dialogueId: string,
  signal?: AbortSignal,
): Promise<BeginnerDialogueDetail> {
  const answer = await fetchJson(`${getReleasePath(releaseId)}/dialogues/${encodeURIComponent(dialogueId)}`, {
    accessToken,
    signal,
    schema: v.object({ ...answeredRelease, dialogue: BeginnerDialogueDetail }),
  });
  assertRelease(answer, releaseId);
  return answer.dialogue;
}

const getReleasePath = (releaseId: string) => `/beginner-village/releases/${encodeURIComponent(releaseId)}`;

function assertRelease(answer: { releaseId?: string }, releaseId: string): void {
  if (answer.releaseId === undefined || answer.releaseId === releaseId) return;
  throw new MobileBeginnerVillageApiError('新手村版本已更新，请重新加载。', {
    status: 409,
    code: 'beginner-village-release-mismatch',
  });
}

/** Another release may have been published since the bundle was read: the server names it, or knows the old one no more. */
export function mayBeOutdated(failure: unknown): boolean {
  return failure instanceof MobileBeginnerVillageApiError && [404, 409].includes(failure.status);
}

/** With `targetIds`, only those of them that are saved. */
export function fetchBeginnerSentenceFavorites(
  accessToken: string,
  { page, pageSize, targetIds = [], signal }: PageRequest & { targetIds?: string[] },
): Promise<PagedPage<BeginnerUtteranceFavorite>> {
  return fetchJson('/beginner-village/utterance-favorites', {
    accessToken,
    query: { page, pageSize, targetIds: targetIds.join(',') || undefined },
    signal,
    schema: pageOf(BeginnerUtteranceFavorite),
  });
}

/** How many sentences can be asked about at once. */
const MAX_TARGET_IDS = 50;

/** Those of the sentences that are saved, wherever they stand in the list of favourites. */
export async function fetchSavedBeginnerSentenceIds(
  accessToken: string,
  sentenceIds: string[],
  signal?: AbortSignal,
): Promise<string[]> {
  const groups = Array.from({ length: Math.ceil(sentenceIds.length / MAX_TARGET_IDS) }, (_, place) =>
    sentenceIds.slice(place * MAX_TARGET_IDS, (place + 1) * MAX_TARGET_IDS),
  );
  const pages = await Promise.all(
    groups.map((targetIds) =>
      fetchBeginnerSentenceFavorites(accessToken, { page: 1, pageSize: targetIds.length, targetIds, signal }),
    ),
  );
  return pages.flatMap(({ items }) => items.map(({ utteranceId }) => utteranceId));
}

export function saveBeginnerSentenceFavorite(accessToken: string, utteranceId: string): Promise<unknown> {
  const idempotencyKey = `beginner-sentence-favorite-${utteranceId}-${Date.now()}`;
  return fetchAnswer(getFavoritePath(utteranceId), { accessToken, method: 'POST', body: { idempotencyKey } });
}

export function removeBeginnerSentenceFavorite(accessToken: string, utteranceId: string): Promise<unknown> {
  const idempotencyKey = `beginner-sentence-unfavorite-${utteranceId}-${Date.now()}`;
  return fetchAnswer(getFavoritePath(utteranceId), {
    accessToken,
    method: 'DELETE',
    query: { idempotencyKey },
  });
}

const getFavoritePath = (utteranceId: string) =>
  `/beginner-village/utterances/${encodeURIComponent(utteranceId)}/favorite`;
