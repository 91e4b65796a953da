import { useEffect, useRef, useState } from 'react';
import { createPlatformAudioPlayer } from './audioPlayer';
import type {
  PlatformAudioPlayer,
  PlatformAudioPlayerOptions,
  PlatformAudioSource,
} from './audioPlayer.types';

/** A player of the calling view, made with its first source and released when the view closes. */
export function usePlatformAudioPlayer(
  source: PlatformAudioSource | null = null,
  options?: PlatformAudioPlayerOptions,
): PlatformAudioPlayer {
  const [player] = useState(() => createPlatformAudioPlayer(source, options));
  const closing = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => {
    clearTimeout(closing.current);
    return () => {
      // Fast refresh runs effects anew for a view that stays open: its player must survive that.
      closing.current = setTimeout(() => player.release());
    };
  }, [player]);
  return player;
}
