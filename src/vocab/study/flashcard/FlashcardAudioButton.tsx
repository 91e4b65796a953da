import { createContext, use } from 'react';

import { AudioPlayButton } from '@/audio/AudioPlayButton';
import type { FlashcardSide } from './FlashcardStage';

type SoundButton = { isReady: boolean; isPlaying: boolean; toggle: () => void };
export type FlashcardSounds = Record<FlashcardSide, SoundButton>;

/** Reaches the buttons past the card: a sound that begins or ends under the finger redraws them alone. */
export const FlashcardSoundsContext = createContext<FlashcardSounds | null>(null);

type FlashcardAudioButtonProps = { side: FlashcardSide; size: number; iconSize: number };

export function FlashcardAudioButton({ side, ...look }: FlashcardAudioButtonProps) {
  const sound = use(FlashcardSoundsContext)?.[side];
  return (
    <AudioPlayButton
      {...look}
      disabled={!sound?.isReady}
      isPlaying={sound?.isPlaying}
      onPress={() => sound?.toggle()}
    />
  );
}
