import { useRef } from 'react';

import type { CommonAudioPlayerController } from '@/audio/useCommonAudioPlayer';
import { useDictionaryDetailSheet } from '@/dictionary';
import { useIsScreenInFront } from '@/platform/router';

/** Looks a word up; the episode waits meanwhile. */
export function useWordPreview({ isPlaying, isLoading, pause, play }: CommonAudioPlayerController) {
  const { openDictionaryDetail } = useDictionaryDetailSheet();
  const isInFront = useIsScreenInFront();
  const isOpen = useRef(false);

  return (word: string) => {
    const q = word.trim();
    // A double click asks twice.
    if (!q || isOpen.current) return;
    isOpen.current = true;
    const isHeard = isPlaying || isLoading;
    void pause(); // Also what would be tried again after a failure.
    openDictionaryDetail({
      q,
      contentBottomPadding: 280,
      onCloseDetail() {
        isOpen.current = false;
        // The sheet also closes when it leads to another page.
        if (isHeard && isInFront()) void play();
      },
    });
  };
}
