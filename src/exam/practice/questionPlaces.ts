import type { ScrollView, View } from 'react-native';

/** The place of a question that is a gap in a text. */
export const toGapKey = (questionId: string) => `gap:${questionId}`;

/** A view, and how far below the upper edge it shall stand. */
type ScrollTarget = { key: string; distance: number; animated?: boolean };

export type QuestionPlaces = ReturnType<typeof createQuestionPlaces>;

/**
 * Knows where the questions of a page are, and brings them into sight. It measures when it scrolls: a browser doesn't
 * tell of views that others have pushed down.
 */
export function createQuestionPlaces(wanted?: ScrollTarget) {
  const views = new Map<string, View>();
  let scrollView: ScrollView | null = null;
  let content: View | null = null;

  function scrollToWanted() {
    const view = wanted && views.get(wanted.key);
    if (!view || !content) return;
    const { distance, animated = true } = wanted!;
    wanted = undefined;
    view.measureLayout(content, (_left, top) =>
      scrollView?.scrollTo({ y: Math.max(0, top - distance), animated }),
    );
  }

  return {
    scrollRef: (view: ScrollView | null) => void (scrollView = view),
    contentRef: (view: View | null) => void (content = view),
    setView(key: string, view: View | null) {
      if (view) views.set(key, view);
      else views.delete(key);
      if (view && key === wanted?.key) requestAnimationFrame(scrollToWanted);
    },
    /** As soon as the question is there. */
    scrollTo(target: ScrollTarget) {
      wanted = target;
      requestAnimationFrame(scrollToWanted);
    },
  };
}
