/*
 * Holds what the learner's three vocabulary lists share: their tabs, sort choices and texts, and
 * the functions that read a row. A row is a MyVocabEntry, whose kind tells which type of item it
 * carries, and the row functions switch on that kind. buildMyVocabAudioItems joins the key and the
 * descriptor of a row into an audio request for the page.
 */
import type { PageAudioItem } from '@/audio/pageAudioItems';
import type { UserPhraseVocabEntry, UserVocabEntry } from '@/dictionary';
import { readLearnerMessage } from '@/session/requestErrors';
import type { WordbookFavoriteItem } from './vocabRecords';
import { wordbookFavoriteAudioDescriptor } from './wordbookFavorites';

/**
 * as const keeps the values as literals, so MyVocabKind is the union of these three. A tab added
 * here stops FAILURE_NAMES and MY_VOCAB_TEXTS from compiling until they have an entry for it.
 */
export const MY_VOCAB_TABS = [
  { value: 'dictionary', label: '词库生词' },
  { value: 'phrase', label: '短语' },
  { value: 'wordbook', label: '词书单词' },
] as const;
export type MyVocabKind = (typeof MY_VOCAB_TABS)[number]['value'];

export const MY_VOCAB_SORT_OPTIONS = [
  { value: 'default', label: '默认排序' },
  { value: 'wrong_count_desc', label: '高频错题' },
] as const;
export type MyVocabSort = (typeof MY_VOCAB_SORT_OPTIONS)[number]['value'];

/** A row of any of the three lists. */
export type MyVocabEntry =
  | { kind: 'dictionary'; item: UserVocabEntry }
  | { kind: 'phrase'; item: UserPhraseVocabEntry }
  | { kind: 'wordbook'; item: WordbookFavoriteItem };

/** Names the row in its list, and its speech on the page. */
export function getEntryKey({ kind, item }: MyVocabEntry): string {
  // The list's name is part of the key, so a word and a phrase with the same stable key stay
  // apart.
  switch (kind) {
    case 'dictionary':
      return `my-vocab:dictionary:${item.wordStableKey}`;
    case 'phrase':
      return `my-vocab:phrase:${item.phraseStableKey}`;
    case 'wordbook':
      return `my-vocab:wordbook:${item.id}`;
  }
}

export function getEntryText({ kind, item }: MyVocabEntry): string {
  switch (kind) {
    case 'dictionary':
      return item.lemma;
    case 'phrase':
      return item.text;
    case 'wordbook':
      return item.displayWord;
  }
}

export function getEntryDescriptor({ kind, item }: MyVocabEntry): PageAudioItem['descriptor'] {
  switch (kind) {
    case 'dictionary':
      return { sourceType: 'dictionary_word', stableKey: item.wordStableKey };
    case 'phrase':
      return { sourceType: 'dictionary_phrase', stableKey: item.phraseStableKey };
    case 'wordbook':
      return wordbookFavoriteAudioDescriptor(item);
  }
}

/**
 * Rows without a descriptor are dropped, so the result can be shorter than entries and its indexes
 * need not match theirs. Requests are matched to rows by getEntryKey, which serves as both
 * requestKey and cacheKey.
 */
export function buildMyVocabAudioItems(entries: MyVocabEntry[]): PageAudioItem[] {
  return entries.flatMap((entry) => {
    const descriptor = getEntryDescriptor(entry);
    const key = getEntryKey(entry);
    return descriptor ? [{ requestKey: key, cacheKey: key, descriptor, priority: 'page' }] : [];
  });
}

const FAILURE_NAMES: Record<MyVocabKind, string> = {
  dictionary: '词库生词同步失败',
  phrase: '短语同步失败',
  wordbook: '词书收藏同步失败',
};

/**
 * Takes whatever was thrown. If readLearnerMessage finds a message, it follows the list's failure
 * name after a colon; otherwise the name is followed by a general request to try again later.
 */
export function describeListFailure(kind: MyVocabKind, failure: unknown): string {
  const message = readLearnerMessage(failure);
  return message ? `${FAILURE_NAMES[kind]}：${message}` : `${FAILURE_NAMES[kind]}，请稍后重试。`;
}

type ListTexts = {
  loadingTitle: string;
  loadingBody: string;
  errorTitle: string;
  emptyTitle: string;
  emptyBody: string;
};

export const MY_VOCAB_TEXTS: Record<MyVocabKind, ListTexts> = {
  dictionary: {
    loadingTitle: '正在加载生词本',
    loadingBody: '正在同步账号生词。',
    errorTitle: '生词本同步失败',
    emptyTitle: '还没有加入生词',
    emptyBody: '在词条详情页点击“加入生词本”，之后可从这里进入复习。',
  },
  phrase: {
    loadingTitle: '正在加载短语',
    loadingBody: '正在同步账号收藏的短语。',
    errorTitle: '短语同步失败',
    emptyTitle: '还没有收藏短语',
    emptyBody: '在短语详情页点击“加入生词本”，之后可从这里查看。',
  },
  wordbook: {
    loadingTitle: '正在加载词书单词',
    loadingBody: '正在读取你从词书学习页收藏的单词。',
    errorTitle: '词书单词同步失败',
    emptyTitle: '还没有收藏词书单词',
    emptyBody: '在词书传统学习页点击爱心，词书里的单词和词组会保存到这里。',
  },
};
