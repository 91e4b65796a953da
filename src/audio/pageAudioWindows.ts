import {
  orderPageAudioItems,
  type PageAudioItem,
  type PageAudioItemState,
  type PageAudioPreparationSummary,
} from './pageAudioItems';
import type { PageAudioPrefetchManager } from './PageAudioPrefetchManager';

/** How many pieces of audio are fetched together. */
export const PAGE_AUDIO_WINDOW_SIZE = 6;

export type PageAudioFocus = Required<Pick<PageAudioItem, 'priority' | 'prefetchOrder'>>;

/** How soon the learner, going on from `currentIndex` and round the end of the list, will come to an item. */
export function getPageAudioFocus(index: number, currentIndex: number, count: number): PageAudioFocus {
  const length = Math.max(0, Math.floor(count));
  if (length === 0) return { prefetchOrder: Math.max(0, index), priority: 'page' };
  const clamp = (place: number) => Math.min(Math.max(0, Math.floor(place)), length - 1);
  const distance = (clamp(index) - clamp(currentIndex) + length) % length;
  const priority = distance === 0 ? 'current' : distance < PAGE_AUDIO_WINDOW_SIZE ? 'next' : 'page';
  return { prefetchOrder: distance, priority };
}

/**
 * Fetches window after window, so that what comes first is not slowed down by what comes last. Returns the end of it,
 * for when the learner has gone on and other windows come first.
 */
export function preparePageAudioInWindows(
  manager: PageAudioPrefetchManager,
  items: PageAudioItem[],
): () => void {
  let isWanted = true;
  const prepare = async () => {
    const ordered = orderPageAudioItems(items);
    for (let next = 0; isWanted && next < ordered.length; next += PAGE_AUDIO_WINDOW_SIZE) {
      await manager.prepare(ordered.slice(next, next + PAGE_AUDIO_WINDOW_SIZE));
    }
  };
  void prepare();
  return () => {
    isWanted = false;
  };
}

/** A gate waits for a first piece of audio ("windowed"), or for every piece ("all"). */
export type PageAudioGateMode = 'windowed' | 'all';
export type PageAudioGateStatus = PageAudioPreparationSummary['status'];

export function getPageAudioGateItems(
  items: PageAudioItem[],
  mode: PageAudioGateMode = 'windowed',
): PageAudioItem[] {
  return mode === 'all' ? items : orderPageAudioItems(items).slice(0, PAGE_AUDIO_WINDOW_SIZE);
}

export function getPageAudioGateStatus(
  { total, ready, failed, status }: PageAudioPreparationSummary,
  mode: PageAudioGateMode,
): PageAudioGateStatus {
  if (mode === 'all') return status;
  if (total === 0 || ready > 0) return 'ready';
  return failed === total ? 'failed' : 'loading';
}

/** From 0 to 1. A single file shows its download, several show how many are there. */
export function getPageAudioGateProgress(
  { total, ready }: PageAudioPreparationSummary,
  gateStates: PageAudioItemState[],
): number {
  const [only] = gateStates;
  if (total === 1 && only?.status === 'downloading') {
    return Math.min(Math.max(0, only.downloadProgress ?? 0), 1);
  }
  return total === 0 ? 0 : ready / total;
}

/** A windowed gate stays open for its content; a gate for everything closes whenever something is missing. */
export function shouldOpenPageAudioGate(
  openedBefore: boolean,
  status: PageAudioGateStatus,
  resetKeyChanged = false,
  mode: PageAudioGateMode = 'windowed',
): boolean {
  return status === 'ready' || (mode === 'windowed' && openedBefore && !resetKeyChanged);
}
