import type { OnDemandTtsDescriptor } from '@/contracts';

/** One piece of audio on a page: speech for a piece of content, or a file. */
export type PageAudioItem = {
  requestKey: string;
  /** Names the file; screens use the request key again. */
  cacheKey: string;
  descriptor?: OnDemandTtsDescriptor;
  /** A file to download. It wins over the descriptor. */
  sourceUri?: string;
  requestHeaders?: Record<string, string>;
  priority?: PageAudioPriority;
  /** Among items of one priority, the smaller comes first. */
  prefetchOrder?: number;
};

const PRIORITIES = ['current', 'next', 'page'] as const;
type PageAudioPriority = (typeof PRIORITIES)[number];

export type PageAudioItemState = {
  status: 'idle' | 'resolving' | 'generating' | 'downloading' | 'ready' | 'failed';
  assetId?: string;
  /** From 0 to 1. */
  downloadProgress?: number;
  localUri?: string;
  error?: string;
};

export type GetPageAudioItemState = (requestKey: string) => PageAudioItemState;

export type PageAudioPreparationSummary = {
  total: number;
  ready: number;
  failed: number;
  status: 'ready' | 'loading' | 'failed';
};

/** What can be prepared, each key once, in the order in which the learner will need it. */
export function orderPageAudioItems(items: PageAudioItem[]): PageAudioItem[] {
  const rank = ({ priority = 'page' }: PageAudioItem) => PRIORITIES.indexOf(priority);
  const order = ({ prefetchOrder = Number.MAX_SAFE_INTEGER }: PageAudioItem) => prefetchOrder;
  return pickPreparable(items).sort((a, b) => rank(a) - rank(b) || order(a) - order(b));
}

export function getPreparationSummary(
  items: PageAudioItem[],
  getState: GetPageAudioItemState,
): PageAudioPreparationSummary {
  const states = pickPreparable(items).map(({ requestKey }) => getState(requestKey));
  const total = states.length;
  const ready = states.filter(({ status, localUri }) => status === 'ready' && localUri).length;
  const failed = states.filter(({ status }) => status === 'failed').length;
  return { total, ready, failed, status: failed > 0 ? 'failed' : ready < total ? 'loading' : 'ready' };
}

function pickPreparable(items: PageAudioItem[]): PageAudioItem[] {
  const seen = new Set<string>();
  return items.filter(({ requestKey, descriptor, sourceUri }) => {
    const isWanted = Boolean(requestKey && (sourceUri || descriptor)) && !seen.has(requestKey);
    seen.add(requestKey);
    return isWanted;
  });
}
