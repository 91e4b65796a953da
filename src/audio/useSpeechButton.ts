import { useEffect, useRef, useState } from 'react';
import type { OnDemandTtsDescriptor } from '@/contracts';
import { logDevError } from '@/platform/devLog';
import { useLeaving } from '@/platform/useLeaving';
import { useOnceSessionKnown } from '@/session/useOnceSessionKnown';
import type { PageAudioPrefetchManager } from './PageAudioPrefetchManager';
import { playServerTtsText, stopServerTtsAsync } from './playServerTtsText';

export type SpeechButtonStatus = 'idle' | 'loading' | 'speaking';

type Speech = {
  descriptor?: OnDemandTtsDescriptor;
  /** The item under which the page prefetches this speech. */
  requestKey?: string;
};

type SpeechButtonOptions = {
  manager?: PageAudioPrefetchManager;
  /** For screens that show why nothing sounds; see `getServerTtsPlaybackToastMessage`. */
  onFailure?: (failure: Error) => void;
};

/** Of all buttons. It may still wait until it is known who is there. */
let latestPress: AbortController | undefined;

/**
 * What a speak button shows, and what its press does. A press silences other speech at once, whose button is
 * then idle again; closing the view or opening another screen ends its own.
 */
export function useSpeechButton({ manager, onFailure }: SpeechButtonOptions = {}) {
  const [status, setStatus] = useState<SpeechButtonStatus>('idle');
  const playback = useRef<AbortController>(null);
  useEffect(() => () => playback.current?.abort(), []);
  // What is still being made must not begin over the next page, nor when the learner comes back.
  useLeaving(() => playback.current?.abort());

  const play = useOnceSessionKnown(
    (text: string, { descriptor, requestKey }: Speech, signal: AbortSignal) => {
      if (signal.aborted) return;
      playServerTtsText(text, {
        descriptor,
        preparedUri:
          manager && requestKey ? (request) => manager.waitUntilReady(requestKey, request) : undefined,
        signal,
        onStart: () => setStatus('speaking'),
        onDone: () => setStatus('idle'),
        onStopped: () => setStatus('idle'),
        onError: (failure) => {
          setStatus('idle');
          logDevError('Failed to play Russian TTS', failure);
          onFailure?.(failure);
        },
      }).catch(() => {}); // `onError` has been told.
    },
  );

  const speak = (text: string, speech: Speech) => {
    // This button's own former speech reports its end before the new one begins.
    void stopServerTtsAsync();
    latestPress?.abort();
    const press = new AbortController();
    press.signal.addEventListener('abort', () => setStatus('idle'));
    latestPress = press;
    playback.current = press;
    setStatus('loading');
    play(text, speech, press.signal);
  };

  return { status, speak };
}
