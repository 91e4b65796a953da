import { useEffect, useRef } from 'react';
import type { ScrollView } from 'react-native';

/** For a page whose notice stands far above its button: on a small phone nothing would seem to happen. */
export function useNoticeInSight(text: string, occasion: unknown = text): (page: ScrollView | null) => void {
  const page = useRef<ScrollView>(null);
  useEffect(() => {
    if (text) page.current?.scrollTo({ y: 0 });
  }, [text, occasion]);
  return (view) => void (page.current = view);
}
