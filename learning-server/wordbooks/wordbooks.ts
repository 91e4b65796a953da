/*
 * Keeps the wordbooks a learner studies, their favourites and the times at which they learned each
 * item, and serves the catalogue and these lists over HTTP. createWordbooks holds this state in
 * memory on top of the shared library, which it doesn't change. registerWordbooks prepares the
 * sample learner if there is one, adds its own routes, and then registers lessons and choice
 * questions on the same world. Writes pass through the once-only helper, while answers are
 * described from the current state afterwards.
 */
import type { FastifyInstance } from 'fastify';
import { nowIso, WORDBOOK_FAVORITES_STUDY_BOOK_ID } from '../../src/contracts';
import type {
  ActiveWordbooksResponse,
  VocabAudioField,
  VocabBook,
  WordbookFavoriteItem,
} from '../../src/vocab/vocabRecords';
import { ApiError } from '../apiError';
import { cutPage, type PageQuery } from '../cutPage';
import { getOrCreate } from '../getOrCreate';
import { SAMPLE_SIGN_IN_CODE, type Learner } from '../learners';
import type { Sent } from '../sent';
import { createSavedItems } from '../savedItems';
import type { World } from '../world';
import { registerChoiceQuestions } from './choiceQuestions';
import { registerLessons } from './lessons';
import { readLibrary, type LibraryBook, type LibraryItem } from './library';

/**
 * Adds the member to the type only; whoever builds the world must still put the result of
 * createWordbooks into it.
 */
declare module '../world' {
  interface World {
    wordbooks: Wordbooks;
  }
}

/** What the sample learner has done already: how many words of each wordbook are learned. */
const SAMPLE_LEARNED_WORDS = { starter: 137, 'russian-table': 21 };
/**
 * Compared with an item's text, which has no stress marks, so these must be written without them
 * too.
 */
const SAMPLE_FAVORITE_TEXTS = [
  'борщ',
  'сметана',
  'мечтать',
  'электричка',
  'ни пуха ни пера',
  'как дела',
  'снег',
];

const HOUR_MS = 3_600_000;

export type Wordbooks = ReturnType<typeof createWordbooks>;

/** What lessons are cut from: a wordbook, or the learner's favourites. */
export type StudySource = { id: string; slug: string; title: string; items: LibraryItem[] };

/** The wordbooks, and what each learner has made of them. */
export function createWordbooks() {
  // Holds ids of wordbooks, while favorites holds ids of items.
  const selected = createSavedItems();
  const favorites = createSavedItems();
  // From learner id to item id to the ISO time of learning.
  const learnedAt = new Map<string, Map<string, string>>();
  const deletedBookIds = new Set<string>();

  // Deletion only hides a book from this list. Its items stay in the library's map, so favourites
  // from it can still be found by id.
  const listBooks = () => readLibrary().books.filter(({ id }) => !deletedBookIds.has(id));
  const lentItems = new Map<string, LibraryItem>();
  // The library comes first, so a lent item with an id already used there would never be found.
  const findItem = (id: string) => readLibrary().itemsById.get(id) ?? lentItems.get(id);
  const learnedOf = ({ id }: Learner) => getOrCreate(learnedAt, id, () => new Map<string, string>());

  return {
    /** How many wordbooks a learner may study at a time. */
    selectionLimit: 3,
    listBooks,
    /** Items of other features, which are learned and become favourites like those of wordbooks. */
    lendItems: (items: LibraryItem[]) => items.forEach((item) => lentItems.set(item.id, item)),
    // A deleted wordbook fails in the same way as one that never existed.
    findBook(id: string): LibraryBook {
      const book = listBooks().find((each) => each.id === id);
      if (!book) throw new ApiError(404, '没有找到这本词书。', 'wordbook-not-found');
      return book;
    },
    /** As when an editor withdraws it: favourites from it stay, but can't be studied. */
    deleteBook: (id: string) => void deletedBookIds.add(id),
    // Unlike the inner function of the same name, this one throws. It doesn't look at deletions,
    // so items of withdrawn wordbooks are still found.
    findItem(id: string): LibraryItem {
      const item = findItem(id);
      if (!item) throw new ApiError(404, '没有找到这个词条。', 'wordbook-item-not-found');
      return item;
    },
    /** Everything that a study screen reads out. */
    getSpokenText(itemId: string, field: VocabAudioField): string | undefined {
      // Goes through this, so the method must be called on the object and not passed around on its
      // own.
      const { stress, meaning, example } = this.findItem(itemId);
      const texts = {
        display: stress,
        definition: meaning,
        example_source: example?.russian,
        example_target: example?.chinese,
      };
      // Undefined for the example fields of an item that has no example.
      return texts[field];
    },
    selected,
    favorites,
    /** The oldest first, so that a new one moves no lesson. */
    getFavoritesSource(learner: Learner): StudySource {
      // Favourites whose item can't be found are skipped. Those from deleted wordbooks are dropped
      // below, before the order is reversed for study.
      const items = favorites.list(learner).flatMap(({ key }) => findItem(key) ?? []);
      return {
        id: WORDBOOK_FAVORITES_STUDY_BOOK_ID,
        slug: WORDBOOK_FAVORITES_STUDY_BOOK_ID,
        title: '我收藏的单词',
        items: items.filter(({ book }) => !deletedBookIds.has(book.id)).reverse(),
      };
    },
    isDeleted: (book: LibraryBook) => deletedBookIds.has(book.id),
    /** When each item was learned. */
    learnedOf,
    // The first time stays: an item learned at 10:00 and again at 12:00 keeps 10:00. Times must
    // share one ISO format, because progress compares them as text.
    learn(learner: Learner, itemId: string, at = nowIso()) {
      const learned = learnedOf(learner);
      if (!learned.has(itemId)) learned.set(itemId, at);
    },
  };
}

/**
 * Serves for bodies and query strings alike, since the delete routes take their fields from the
 * query.
 */
type ItemFields = { collectionId?: string; collectionItemId?: string; idempotencyKey?: string };

/** The catalogue, the wordbooks that a learner studies, and the favourites in them. */
export function registerWordbooks(api: FastifyInstance, world: World): void {
  const { learners, wordbooks, writes } = world;
  const { selected, favorites } = wordbooks;

  // Done before the routes are added, so the sample data is there from the first request. When
  // there is such a learner, this also reads the library at start-up.
  const sample = learners.findByCode(SAMPLE_SIGN_IN_CODE);
  if (sample) prepareSampleLearner(wordbooks, sample);

  // Without a learner, learnedWords is 0.
  function describeBook(book: LibraryBook, learner?: Learner): Sent<VocabBook> {
    const { id, slug, title, description, type, level, tags, items } = book;
    const learned = learner && wordbooks.learnedOf(learner);
    return {
      id,
      slug,
      title,
      description,
      type,
      level,
      coverImageUrl: null,
      totalWords: items.length,
      learnedWords: items.filter((item) => learned?.has(item.id)).length,
      tags,
    };
  }

  function describeActive(learner: Learner): Sent<ActiveWordbooksResponse> {
    const learned = wordbooks.learnedOf(learner);
    // Undefined when nothing in the book is learned, which leaves progressUpdatedAt out of the
    // JSON.
    const findLastProgress = (items: LibraryItem[]) =>
      items
        .flatMap(({ id }) => learned.get(id) ?? [])
        .sort()
        .at(-1);

    const books = wordbooks.listBooks();
    const chosen = selected.list(learner).flatMap(({ key, savedAt }): Sent<VocabBook>[] => {
      const book = books.find(({ id }) => id === key);
      // A wordbook deleted after it was chosen stays saved but is left out of the answer.
      if (!book) return [];
      const progressUpdatedAt = findLastProgress(book.items);
      return [{ ...describeBook(book, learner), selectedAt: savedAt, progressUpdatedAt }];
    });
    // Favourites lead the list but don't count towards the limit: with three chosen books there
    // are four items, selectedCount is 3 and canAddMore is false.
    return {
      items: [...describeFavoritesBook(learner), ...chosen],
      selectedCount: chosen.length,
      selectionLimit: wordbooks.selectionLimit,
      canAddMore: chosen.length < wordbooks.selectionLimit,
      overLimit: chosen.length > wordbooks.selectionLimit,
    };
  }

  /** A learner's favourites are studied like a wordbook, once there are some. */
  function describeFavoritesBook(learner: Learner): Sent<VocabBook>[] {
    // The items are split off so that the spread below sends only the id, slug and title.
    const { items, ...book } = wordbooks.getFavoritesSource(learner);
    // An empty list, so that the spread in describeActive adds nothing.
    if (items.length === 0) return [];
    const learned = wordbooks.learnedOf(learner);
    return [
      {
        ...book,
        description: '各本词书里收藏的单词，放在一起复习。',
        type: 'favorites',
        level: null,
        coverImageUrl: null,
        totalWords: items.length,
        learnedWords: items.filter(({ id }) => learned.has(id)).length,
        tags: [],
        sourceType: 'wordbookFavorites',
        pinned: true,
        removable: false,
      },
    ];
  }

  api.get<{ Querystring: PageQuery & { keyword?: string; tagId?: string } }>(
    '/dictionary/study/books',
    async (request) => {
      const { keyword = '', tagId, page, pageSize } = request.query;
      // Tag and keyword must both fit; without a tag, books of every tag remain.
      const found = wordbooks
        .listBooks()
        .filter((book) => (!tagId || book.tags.some(({ id }) => id === tagId)) && isAbout(book, keyword));
      const learner = learners.of(request);
      // A request that names no page gets everything on one: with 12 books found, the page size
      // becomes '12', as text because query values are text.
      const size = page ? pageSize : String(found.length);
      const { items, meta } = cutPage(found, { page, pageSize: size });
      return { items: items.map((book) => describeBook(book, learner)), meta };
    },
  );
  api.get('/dictionary/study/book-tags', async () => ({ items: readLibrary().tags }));

  const activePath = '/dictionary/study/active-wordbooks';
  api.get(activePath, async (request) => describeActive(learners.require(request)));
  api.post<{ Body: ItemFields }>(activePath, async (request) => {
    const learner = learners.require(request);
    const { collectionId = '', idempotencyKey = '' } = request.body;
    // Checked before the write, so a wordbook that is unknown or deleted is refused without
    // touching the selection.
    const { id } = wordbooks.findBook(collectionId);
    // Limit and save sit in one callback without any await, so no other request can add a book
    // between them.
    writes.answerOnce(learner, idempotencyKey, () => {
      const limit = wordbooks.selectionLimit;
      // A book that is already chosen passes even at the limit. With three chosen, sending one of
      // them again succeeds, and a fourth gets a 409.
      if (!selected.has(learner, id) && selected.list(learner).length >= limit) {
        const message = `当前最多可选择 ${limit} 本词书，请先取消一本再添加。`;
        throw new ApiError(409, message, 'wordbook-limit-reached');
      }
      selected.save(learner, id);
    });
    // Described outside the write, so a repeated request is told the present selection.
    return describeActive(learner);
  });
  api.delete<{ Querystring: ItemFields }>(activePath, async (request) => {
    const learner = learners.require(request);
    const { collectionId = '', idempotencyKey = '' } = request.query;
    // The id isn't looked up first, so a wordbook that has been deleted can still be taken off the
    // selection.
    writes.answerOnce(learner, idempotencyKey, () => selected.remove(learner, collectionId));
    return describeActive(learner);
  });

  // Works for items of deleted wordbooks too, which are marked by their availability and not
  // hidden.
  function describeFavorite(item: LibraryItem): WordbookFavoriteItem {
    return {
      id: item.id,
      collectionId: item.book.id,
      collectionItemId: item.id,
      collectionTitle: item.book.title,
      displayWord: item.text,
      detailQuery: item.text,
      definitionPreview: item.meaning,
      section: item.section,
      sortOrder: item.place,
      availability: wordbooks.isDeleted(item.book) ? 'wordbook_deleted' : 'available',
      sourceType: item.beginnerVillage ? 'beginnerVillage' : 'wordCollection',
      beginnerVillage: item.beginnerVillage,
    };
  }

  // Both writes and the status route answer with this, so a client reads the outcome in one shape.
  // The item is null once it is no longer a favourite.
  function describeFavoriteStatus(learner: Learner, item: LibraryItem) {
    const favorited = favorites.has(learner, item.id);
    return {
      collectionId: item.book.id,
      collectionItemId: item.id,
      favorited,
      status: favorited ? 'saved' : 'removed',
      item: favorited ? describeFavorite(item) : null,
    };
  }

  const favoritesPath = '/dictionary/study/wordbook-favorites';
  api.get<{ Querystring: PageQuery }>(favoritesPath, async (request) => {
    // Keeps the order of the saved list and includes items of deleted wordbooks, whereas
    // getFavoritesSource reverses the order and leaves those out.
    const items = favorites.list(learners.require(request)).map(({ key }) => wordbooks.findItem(key));
    return cutPage(items.map(describeFavorite), request.query);
  });
  api.get<{ Querystring: ItemFields }>(`${favoritesPath}/status`, async (request) =>
    describeFavoriteStatus(
      learners.require(request),
      wordbooks.findItem(request.query.collectionItemId ?? ''),
    ),
  );
  api.post<{ Body: ItemFields }>(favoritesPath, async (request) => {
    const learner = learners.require(request);
    const { collectionItemId = '', idempotencyKey } = request.body;
    const item = wordbooks.findItem(collectionItemId);
    // The item's id is part of the key, so one client key sent for two different items makes two
    // separate writes.
    writes.answerOnce(learner, `${idempotencyKey} ${item.id}`, () => favorites.save(learner, item.id));
    return describeFavoriteStatus(learner, item);
  });
  api.delete<{ Querystring: ItemFields }>(favoritesPath, async (request) => {
    const learner = learners.require(request);
    const { collectionItemId = '', idempotencyKey } = request.query;
    const item = wordbooks.findItem(collectionItemId);
    writes.answerOnce(learner, `${idempotencyKey} ${item.id}`, () => favorites.remove(learner, item.id));
    return describeFavoriteStatus(learner, item);
  });

  // These share the wordbooks above, so a word learned by answering a question also shows as
  // learned in its lesson.
  registerLessons(api, world);
  registerChoiceQuestions(api, world);
}

/**
 * Lets a search for «考试» find books of type exam. A type that isn't listed adds nothing to the
 * searched text.
 */
const TYPE_NAMES: Record<string, string> = {
  textbook: '教材',
  exam: '考试',
  topic: '主题',
  difficulty: '难度',
  official: '官方',
};

/** Whether a wordbook's name, type, level or description has every word of the search. */
function isAbout({ title, type, level, description, tags }: LibraryBook, keyword: string): boolean {
  const tagNames = tags.map(({ name }) => name);
  // The fields are joined with spaces, so a search word can't match across the end of one and the
  // start of the next.
  const text = [title, TYPE_NAMES[type], level, description, ...tagNames].join(' ').toLowerCase();
  // Words may stand in any order and match inside longer ones. A trailing space yields an empty
  // piece, which every text includes, so it excludes nothing.
  return keyword
    .toLowerCase()
    .split(/\s+/)
    .every((word) => text.includes(word));
}

/**
 * Runs while the routes are being registered. findBook throws for an unknown id, so the sample ids
 * must exist in the catalogue.
 */
function prepareSampleLearner(wordbooks: Wordbooks, sample: Learner): void {
  const hoursAgo = (hours: number) => new Date(Date.now() - hours * HOUR_MS).toISOString();
  Object.entries(SAMPLE_LEARNED_WORDS).forEach(([bookId, count], place) => {
    wordbooks.selected.save(sample, bookId);
    for (const item of wordbooks.findBook(bookId).items.slice(0, count)) {
      // The first book's words were learned 3 hours ago and the second's 23 hours ago, which makes
      // the first the more recently studied.
      wordbooks.learn(sample, item.id, hoursAgo(3 + 20 * place));
    }
  });
  const items = [...readLibrary().itemsById.values()];
  for (const text of SAMPLE_FAVORITE_TEXTS) {
    // Where several wordbooks contain the same text, the first in catalogue order is taken; a text
    // found nowhere is passed over.
    const item = items.find((each) => each.text === text);
    if (item) wordbooks.favorites.save(sample, item.id);
  }
}
