import type { LucideIcon } from 'lucide-react-native';
import type { PagedPage } from '@/session/pagedAnswer';
import type { FavoritesPageRequest } from '../favoritesApi';
import type { LearningDetailType, Saved } from '../readingRecords';

/** What one kind of things to read or hear has of its own. The screens are the same for all kinds. */
export type LearningLibrary<Item extends { id: string }, Visit extends Item = Item> = {
  type: LearningDetailType;
  /** The kind: "文章". */
  noun: string;
  title: string;
  searchPlaceholder: string;
  loadingBody: string;
  /** When a search finds nothing, and when there is nothing at all. */
  notFoundBody: string;
  emptyTitle: string;
  emptyBody: string;
  cardLook: LearningCardLook;
  /** `label` says when the item was saved or opened; the list itself has none. */
  describe: (item: Item, about: { isOpened: boolean; label?: string }) => LearningCardContent;
  detailPath: string;

  favoritesPath: string;
  favoritesTitle: string;
  fetchFavorites: (accessToken: string, request: FavoritesPageRequest) => Promise<PagedPage<Saved<Item>>>;

  historyPath: string;
  history: LearningHistory<Item, Visit>;
};

/** What this phone has opened lately, whoever was signed in. The last opened comes first. */
export type LearningHistory<Item, Visit extends Item> = {
  title: string;
  headline: string;
  /** What was done: "打开". */
  verb: string;
  limit: number;
  showsSavedMarks: boolean;
  load: () => Promise<Visit[]>;
  /** Puts the item first and gives the new list. */
  save: (item: Item | Visit) => Promise<Visit[]>;
  describeVisit: (visit: Visit) => string;
};

export type LearningCardLook = {
  glyph: LucideIcon;
  /** Before the line that says how long it is, and when it was opened. */
  metaGlyph?: LucideIcon;
  savedMark: 'check' | 'bookmark';
};

type LearningCardContent = {
  title: string;
  /** Steps back behind what is new. */
  isRead?: boolean;
  summary?: string | null;
  summaryLines?: number;
  meta: string;
  tags?: string[];
  /** How far it has been heard. */
  position?: string;
};
