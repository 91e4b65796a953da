/*
 * Fetches the audio for a round of questions and speaks the word of the one on screen. One hook
 * returns a prefetch manager for the whole list, the other takes a manager and one question. Both
 * derive the request key from the question id, so a file fetched for the round is found again when
 * its question comes up.
 */
import { useEffect, useEffectEvent } from 'react';

import type { PageAudioPrefetchManager } from '@/audio/PageAudioPrefetchManager';
import type { PageAudioItem } from '@/audio/pageAudioItems';
import { stopServerTtsAsync } from '@/audio/playServerTtsText';
import { getPageAudioFocus, preparePageAudioInWindows } from '@/audio/pageAudioWindows';
import { usePageAudioFiles, usePageAudioPrefetch } from '@/audio/usePageAudioPrefetch';
import { useHasStayed } from '@/audio/useHasStayed';
import { useSpeechButton } from '@/audio/useSpeechButton';
import { useAsker } from '@/session/asker';
import type { VocabChoiceQuestion } from '../../vocabRecords';

/** Only Russian prompts are heard. */
const findAudioUrl = ({ questionType, word }: VocabChoiceQuestion) =>
  (questionType === 'meaning' && word.audioUrl) || undefined;

const getAudioKey = ({ questionId }: VocabChoiceQuestion) => `choice-audio:${questionId}`;

/** Fetches the words of a round, beginning with the question in focus. */
export function useChoiceAudio(
  questions: VocabChoiceQuestion[],
  focusIndex: number,
): PageAudioPrefetchManager {
  const { accessToken } = useAsker();
  // Questions without audio are left out, but the index still counts them, so the focus is
  // measured on the full list.
  const items = questions.flatMap((question, index): PageAudioItem[] => {
    const sourceUri = findAudioUrl(question);
    const key = getAudioKey(question);
    const focus = getPageAudioFocus(index, focusIndex, questions.length);
    return sourceUri ? [{ requestKey: key, cacheKey: key, sourceUri, ...focus }] : [];
  });
  const manager = usePageAudioPrefetch(items, accessToken);
  useEffect(() => preparePageAudioInWindows(manager, items), [manager, items]);
  return manager;
}

/** Speaks the word of a question when it comes up, and at a press. Use one instance for each question. */
export function useChoiceSpeech(
  manager: PageAudioPrefetchManager,
  question: VocabChoiceQuestion,
  isAnswered: boolean,
) {
  const requestKey = getAudioKey(question);
  const { status, speak } = useSpeechButton({ manager });
  const [file] = usePageAudioFiles(manager, [requestKey]);

  const speakWord = () => speak(question.word.displayWord, { requestKey });
  const hasStayed = useHasStayed(requestKey);
  // An effect event reads the latest isAnswered without being a dependency, so marking the answer
  // doesn't set off speech by itself.
  const speakUnasked = useEffectEvent(() => {
    if (!isAnswered && hasStayed()) speakWord();
  });
  // Waits for the file and runs again when it changes, so the word isn't spoken unasked before its
  // audio is there.
  useEffect(() => {
    if (file) speakUnasked();
  }, [file]);

  // This return has to stay below the hooks, which React needs in the same order on each render.
  if (!findAudioUrl(question)) return undefined;
  const isPlaying = status === 'speaking';
  return {
    isLoading: status === 'loading',
    isPlaying,
    // While the audio is loading, isPlaying is false and a press asks for the word again.
    onPress: () => (isPlaying ? void stopServerTtsAsync() : speakWord()),
  };
}
