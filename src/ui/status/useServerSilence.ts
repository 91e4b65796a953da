import { onlineManager } from '@tanstack/react-query';
import { useEffect, useState, useSyncExternalStore } from 'react';

/** A slow server, or the first moments after the start, are no news yet. */
const SILENCE_MS = 3_000;

const SERVER_SILENCE = { title: '暂时连不上服务器', body: '恢复连接后会自动继续。' };

/** Who opens a page in the middle of an outage needn't wait to hear of it. */
let awaySince = Date.now();
onlineManager.subscribe((isServerThere) => {
  if (!isServerThere) awaySince = Date.now();
});
const getQuietMs = () => SILENCE_MS - (Date.now() - awaySince);

const subscribe = (onChange: () => void) => onlineManager.subscribe(onChange);

/**
 * What to say in place of a wait that may last: questions to a server that doesn't answer are held back,
 * without an error, until it does. A press isn't: where the learner has asked for something to be done, don't say this.
 */
export function useServerSilence(): typeof SERVER_SILENCE | undefined {
  const isServerThere = useSyncExternalStore(subscribe, () => onlineManager.isOnline());
  const [isNews, setIsNews] = useState(() => !onlineManager.isOnline() && getQuietMs() <= 0);

  useEffect(() => {
    if (isServerThere) return;
    const timer = setTimeout(() => setIsNews(true), getQuietMs());
    return () => {
      clearTimeout(timer);
      setIsNews(false);
    };
  }, [isServerThere]);

  return isNews && !isServerThere ? SERVER_SILENCE : undefined;
}
