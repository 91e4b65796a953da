import { useEffect, useRef } from 'react';

import type { CommonAudioFileTrack } from '@/audio/commonAudioTracks';
import { useCommonAudioPlayer } from '@/audio/useCommonAudioPlayer';
import { useHasStayed } from '@/audio/useHasStayed';
import { usePageAudioFiles } from '@/audio/usePageAudioPrefetch';
import { useAppFocusEffect } from '@/platform/router';
import { buildVocabAudioSegments } from '../../studyItems';
import type { VocabStudyItem } from '../../vocabRecords';
import { useLessonAudio } from '../useLessonAudio';
import type { FlashcardSounds } from './FlashcardAudioButton';
import { findInitialFlashcardIndex, type FlashcardStudyState } from './flashcardPlace';
import type { FlashcardSide } from './FlashcardStage';
import { playFlashcardAutoplaySession } from './playFlashcardAutoplaySession';

/** Nobody sees how far a player is. */
const STATUS_INTERVAL_MS = 1000;

/**
 * The sound of a deck: a card speaks its word when it comes up, and all that stands on its back when it is turned.
 * The next cards are fetched beforehand.
 */
export function useFlashcardSound(words: VocabStudyItem[], state: FlashcardStudyState) {
  const focusIndex = state.kind === 'active' ? state.currentIndex : findInitialFlashcardIndex(words);
  const { items, manager } = useLessonAudio(words, focusIndex, 'everything');

  const segments = state.kind === 'active' ? buildVocabAudioSegments(state.word) : [];
  const files = usePageAudioFiles(
    manager,
    segments.map(({ id }) => id),
  );
  const tracks = segments.flatMap(({ id, field, text, title }, place): CommonAudioFileTrack[] => {
    const file = files[place];
    if (!file) return [];
    const name = field === 'display' ? text : title;
    return [{ id: `flashcard:${id}`, kind: 'audio', sourceUri: file, title: name }];
  });
  const isComplete = tracks.length === segments.length;
  const front = useCommonAudioPlayer({
    tracks: tracks.slice(0, 1),
    autoAdvanceEnabled: false,
    statusUpdateIntervalMs: STATUS_INTERVAL_MS,
  });
  const back = useCommonAudioPlayer({
    tracks: isComplete ? tracks : [],
    statusUpdateIntervalMs: STATUS_INTERVAL_MS,
  });

  const wordTrackId = front.activeTrack?.id;
  const firstTrackId = back.tracks[0]?.id;
  const { play: playWord, pause: pauseWord } = front;
  const { play: playBack, playTrack: playOnBack, pause: pauseBack } = back;

  const hasStayed = useHasStayed(segments[0]?.id);
  const isTurned = useRef(false);
  /** Until the learner turns the card, leaves it or wants silence. */
  const speaksUnasked = useRef(false);
  const spokenTrackId = useRef<string>(undefined);
  useEffect(() => {
    if (!wordTrackId || wordTrackId === spokenTrackId.current) return;
    spokenTrackId.current = wordTrackId;
    isTurned.current = false;
    speaksUnasked.current = true;
    let isCurrent = true;
    void playFlashcardAutoplaySession({
      isCurrent: () => isCurrent && speaksUnasked.current && hasStayed(),
      play: playWord,
    });
    return () => {
      isCurrent = false;
    };
  }, [wordTrackId, playWord, hasStayed]);

  function silenceWord() {
    speaksUnasked.current = false;
    return pauseWord();
  }
  function pause() {
    void silenceWord();
    void pauseBack();
  }
  useAppFocusEffect(() => pause);

  async function turn(side: FlashcardSide) {
    isTurned.current = side === 'back';
    if (side === 'front') return void pauseBack();
    await silenceWord();
    if (isTurned.current && firstTrackId) await playOnBack(firstTrackId);
  }

  // A file on the device begins at once: a sign that it loads would only flicker.
  const isWordPlaying = front.isPlaying || front.isLoading;
  const isBackPlaying = back.isPlaying || back.isLoading;
  const buttons: FlashcardSounds = {
    front: {
      isReady: wordTrackId !== undefined,
      isPlaying: isWordPlaying,
      toggle: () => void (isWordPlaying ? silenceWord() : playWord()),
    },
    back: {
      isReady: firstTrackId !== undefined,
      isPlaying: isBackPlaying,
      toggle: () => void (isBackPlaying ? pauseBack() : playBack()),
    },
  };
  /** What the card on screen can't do without. */
  const cardItems = state.kind === 'active' ? items.filter(({ priority }) => priority === 'current') : [];
  return { manager, cardItems, isComplete, buttons, pause, turn };
}
