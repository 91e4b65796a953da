import { useState } from 'react';
import type { DailyFollowReadingSentence } from './dailyFollowReadingRecords';

type Sentences = DailyFollowReadingSentence[];

/**
 * The day's sentences; the first lies on the card. `isHeld`: the learner is reading that one aloud, so whatever
 * the server sends meanwhile waits.
 */
export function useDailySentenceOrder(answer: Sentences, isHeld: boolean) {
  const [shown, setShown] = useState({ answer, sentences: answer });
  if (shown.answer !== answer && !isHeld) {
    setShown({ answer, sentences: takeDailySentences(shown.sentences, answer) });
  }
  return {
    sentences: shown.sentences,
    bringToCard: (id: string) =>
      setShown({ ...shown, sentences: swapWithFirstSentence(shown.sentences, id) }),
  };
}

/** The same sentences may come again with fresh addresses: then the learner's order stays. */
export function takeDailySentences(shown: Sentences, answer: Sentences): Sentences {
  const inOrder = shown.flatMap(({ id }) => answer.find((sentence) => sentence.id === id) ?? []);
  return inOrder.length === answer.length ? inOrder : answer;
}

export function swapWithFirstSentence(sentences: Sentences, id: string): Sentences {
  const [first] = sentences;
  const chosen = sentences.find((sentence) => sentence.id === id);
  if (!first || !chosen) return sentences;
  return sentences.map((sentence) => {
    if (sentence === first) return chosen;
    return sentence === chosen ? first : sentence;
  });
}
