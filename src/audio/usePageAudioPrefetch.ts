import { queryOptions, skipToken, useQuery } from '@tanstack/react-query';
import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from 'react';
import { useAsker, type AskerToken } from '@/session/asker';
import { PageAudioCacheSession } from './PageAudioCacheSession';
import type { GetPageAudioItemState, PageAudioItem } from './pageAudioItems';
import { PageAudioPrefetchManager } from './PageAudioPrefetchManager';
import { preparePageAudioInWindows } from './pageAudioWindows';
import { getLearningTtsConfig } from './ttsAssetsApi';
import { subscribeUnplayableFiles } from './unplayableFiles';

/**
 * The audio of one screen, let go of when the screen closes or its access token changes. `items` can be asked
 * for by key; `prefetchItems` are fetched beforehand where the server's configuration wants that.
 */
export function usePageAudioPrefetch(
  given: PageAudioItem[],
  accessToken: AskerToken,
  givenForPrefetch: PageAudioItem[] = given,
): PageAudioPrefetchManager {
  const items = useSameItems(given);
  const prefetchItems = useSameItems(givenForPrefetch);
  const manager = useManager(accessToken);
  const { userId } = useAsker();
  const { data: config } = useQuery(buildLearningTtsConfigQuery(userId, accessToken));
  const isPrefetchEnabled = Boolean(accessToken && config?.prefetchEnabled);

  // Before the effects of any view that may ask for one: a press waits there until the learner is recognised.
  useLayoutEffect(() => manager.registerItems(items), [manager, items]);
  useEffect(() => {
    if (isPrefetchEnabled) return preparePageAudioInWindows(manager, prefetchItems);
  }, [isPrefetchEnabled, manager, prefetchItems]);

  return manager;
}

/** The same list for as long as it asks for the same: a page may build it anew at each drawing. */
export function useSameItems(items: PageAudioItem[]): PageAudioItem[] {
  const [kept, setKept] = useState(items);
  const isSame =
    kept.length === items.length &&
    kept.every((item, place) => {
      const { requestKey, sourceUri, priority, prefetchOrder } = items[place]!;
      return (
        item.requestKey === requestKey &&
        item.sourceUri === sourceUri &&
        item.priority === priority &&
        item.prefetchOrder === prefetchOrder
      );
    });
  if (isSame) return kept;
  setKept(items);
  return items;
}

/** Tells how far each item is, and redraws the view whenever that changes. */
export function usePageAudioStates(manager: PageAudioPrefetchManager): GetPageAudioItemState {
  const states = useSyncExternalStore(manager.subscribeToDraw, manager.getStates);
  return (requestKey) => states.get(requestKey) ?? { status: 'idle' };
}

/** The files of some items, as far as they are there. Redraws the view only when another one is. */
export function usePageAudioFiles(
  manager: PageAudioPrefetchManager,
  requestKeys: string[],
): (string | undefined)[] {
  const files = useSyncExternalStore(manager.subscribeToDraw, () =>
    requestKeys.map((key) => manager.getState(key).localUri ?? '').join('\n'),
  );
  return files.split('\n').map((file) => file || undefined);
}

function buildLearningTtsConfigQuery(userId: string, accessToken: AskerToken) {
  return queryOptions({
    queryKey: ['learning-tts', 'config', userId],
    queryFn: accessToken ? ({ signal }) => getLearningTtsConfig(accessToken, signal) : skipToken,
    // Without an answer, speech is fetched at a press.
    meta: { suppressGlobalError: true },
  });
}

function useManager(accessToken: AskerToken): PageAudioPrefetchManager {
  const [opened, setOpened] = useState(() => openPageAudio(accessToken));
  let current = opened;
  if (opened.accessToken !== accessToken) {
    current = openPageAudio(accessToken);
    setOpened(current);
  }
  useEffect(() => current.hold(), [current]);
  return current.manager;
}

function openPageAudio(accessToken: AskerToken) {
  const session = new PageAudioCacheSession();
  const manager = new PageAudioPrefetchManager(session, accessToken);
  const close = () => {
    manager.stop();
    void session.dispose();
  };
  let closing: ReturnType<typeof setTimeout>;
  return {
    accessToken,
    manager,
    /** Gives the function that lets go. Fast refresh lets go and holds again at once, for a screen that stays. */
    hold: () => {
      clearTimeout(closing);
      const endWatch = subscribeUnplayableFiles(manager.discardFile);
      return () => {
        endWatch();
        closing = setTimeout(close);
      };
    },
  };
}
