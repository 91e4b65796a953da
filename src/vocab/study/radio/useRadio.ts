import { useCallback, useEffect, useEffectEvent, useState } from 'react';

import { hideSpeechProviderDetails } from '@/audio/hideSpeechProviderDetails';
import { stopServerTtsAsync, subscribeServerTts } from '@/audio/playServerTtsText';
import { configurePlatformAudioForPlaybackAsync } from '@/platform/sound/audioSession';
import { useAppFocusEffect } from '@/platform/router';
import { subscribeLeaving } from '@/platform/subscribeLeaving';
import type { PlatformAudioPlayer } from '@/platform/sound/audioPlayer.types';
import { usePlatformAudioPlayer } from '@/platform/sound/usePlatformAudioPlayer';
import { useScreenKeptAwake } from '@/platform/useScreenKeptAwake';
import { readLearnerMessage } from '@/session/requestErrors';
import type { VocabStudyItem } from '../../vocabRecords';
import { findPlacedIndex, type LessonPlace, placeAt } from '../lessonPlace';
import type { Lesson } from '../useLesson';
import { useLessonAudio } from '../useLessonAudio';
import {
  createRadioLearnedIdempotencyKey,
  getNextRadioIndex,
  getRadioPlaybackCompletionAction,
  getRadioStudyState,
  type RadioSettings,
  resolveRadioInitialIndex,
} from './radioRules';
import {
  playRadioTrackSequence,
  playToEnd,
  type RadioTrackSegment,
  resolveRadioTrack,
} from './radioSequence';

/** Nobody sees how far a word is. Only its end counts. */
const STATUS_INTERVAL_MS = 300;

/** A word's turn, of which each pass is a record of its own: a new one begins the word anew. */
type Turn = LessonPlace & { pass: number; isOn: boolean };

type Sound =
  { turn: Turn; status: 'loading' | 'playing' } | { turn: Turn; status: 'failed'; message: string };

/**
 * Speaks a lesson word after word, each with all that stands beside it, and counts as learned what was heard. Silent
 * until the learner presses play.
 */
export function useRadio({ words, learning }: Lesson, settings: RadioSettings) {
  const player = usePlatformAudioPlayer(null, { updateInterval: STATUS_INTERVAL_MS });
  const [turn, setTurn] = useState<Turn>(() => ({
    ...placeAt(words, resolveRadioInitialIndex(words)),
    pass: 1,
    isOn: false,
  }));
  const [latestSound, setSound] = useState<Sound>();
  const sound = latestSound?.turn === turn ? latestSound : undefined;

  const state = getRadioStudyState(words, findPlacedIndex(words, turn));
  const word = state.kind === 'empty' ? undefined : state.word;
  const currentIndex = state.kind === 'empty' ? 0 : state.currentIndex;
  const audio = useLessonAudio(words, currentIndex, 'everything');
  const { manager } = audio;

  const begin = (index: number) => setTurn({ ...placeAt(words, index), pass: 1, isOn: index < words.length });
  const markLearned = (heard: VocabStudyItem) =>
    learning.mark(heard, createRadioLearnedIdempotencyKey(heard));

  const endPass = useEffectEvent((heard: VocabStudyItem) => {
    const { kind, nextRepeatIndex } = getRadioPlaybackCompletionAction(turn.pass, settings);
    if (kind !== 'advance') return setTurn({ ...turn, pass: nextRepeatIndex });
    markLearned(heard);
    const place = words.findIndex(({ collectionItemId }) => collectionItemId === heard.collectionItemId);
    // One that has left the lesson meanwhile, as a favourite can, has left its place to the next.
    begin(place < 0 ? turn.index : getNextRadioIndex(words, place));
  });

  /** A pass keeps the word and the speed with which it began. */
  const readPass = useEffectEvent(() => ({ word, settings }));
  useEffect(() => {
    const pass = readPass();
    if (!turn.isOn || !pass.word) return;
    const {
      word: heard,
      settings: { playbackMode, playbackRate: rate },
    } = pass;
    const stopping = new AbortController();
    const { signal } = stopping;

    async function play(track: RadioTrackSegment[]) {
      // Silence would be repeated without end, and faster than anybody can press a button.
      if (track.length === 0 && playbackMode === 'loopCurrent') throw new Error('当前词条没有可播放内容。');
      void stopServerTtsAsync(); // Also a word that another view speaks.
      await configurePlatformAudioForPlaybackAsync();
      const isOver = await playRadioTrackSequence(track, {
        signal,
        onStatusChange: (status) => setSound({ turn, status }),
        waitUntilReady: ({ id }) => manager.waitUntilReady(id, signal),
        playPreparedSegment: ({ title }, uri) => playToEnd(player, { uri, name: title }, { rate, signal }),
      });
      if (isOver) endPass(heard);
    }
    play(resolveRadioTrack(heard)).catch((failure: unknown) => {
      if (signal.aborted) return;
      const message = hideSpeechProviderDetails(readLearnerMessage(failure), '播放失败，请稍后重试。');
      setSound({ turn, status: 'failed', message });
    });
    return () => {
      stopping.abort();
      player.pause();
    };
  }, [turn, player, manager]);

  const pause = useCallback(
    () => setTurn((latest) => (latest.isOn ? { ...latest, isOn: false } : latest)),
    [],
  );
  useGivingWay(player, pause, sound?.status === 'playing');
  useScreenKeptAwake(turn.isOn && sound?.status !== 'failed');

  return {
    audio,
    state,
    isLoading: turn.isOn && (!sound || sound.status === 'loading'),
    isPlaying: sound?.status === 'playing',
    /** Why the word isn't heard. */
    failure: sound?.status === 'failed' ? sound.message : undefined,
    pause,
    /** The word on screen, from its beginning. */
    play: () => setTurn({ ...turn, isOn: true }),
    playAt: begin,
    playPrevious: () => begin(Math.max(0, currentIndex - 1)),
    /** Who leaves a word has learned it. */
    playNext() {
      if (word) markLearned(word);
      begin(getNextRadioIndex(words, currentIndex));
    },
  };
}

/** Pauses for what else is heard, and when nobody listens any more. */
function useGivingWay(player: PlatformAudioPlayer, pause: () => void, isPlaying: boolean) {
  // Other pages have sounds of their own. Made anew at a drawing, the effect would silence the radio.
  useAppFocusEffect(useCallback(() => pause, [pause]));
  // The learner hears a word in the sheet above: the radio goes on under it, but doesn't talk over it.
  useEffect(() => subscribeServerTts(() => pause()), [pause]);
  // A word that is still being fetched must not begin when the learner comes back.
  const endWait = useEffectEvent(() => {
    if (!isPlaying) pause();
  });
  useEffect(() => subscribeLeaving(() => endWait()), []);
  // Also when headphones are disconnected: nobody would hear how it goes on.
  useEffect(() => {
    const reports = player.addListener('playbackStatusUpdate', ({ isInterrupted }) => {
      if (isInterrupted) pause();
    });
    return () => reports.remove();
  }, [player, pause]);
}
