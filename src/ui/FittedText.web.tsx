import { useLayoutEffect, useRef } from 'react';
import { Text } from 'react-native';

import type { FittedTextProps } from './FittedText.types';

const SCALE_STEP = 0.02;

/** React Native's `adjustsFontSizeToFit` does nothing in a browser, so the text is measured here. */
export function FittedText({ minimumFontScale, numberOfLines = 1, ...text }: FittedTextProps) {
  const view = useRef<Text>(null);

  useLayoutEffect(() => {
    const element = view.current as unknown as HTMLElement;
    fitFont(element, minimumFontScale);
    const observer = new ResizeObserver(() => fitFont(element, minimumFontScale));
    observer.observe(element);
    return () => observer.disconnect();
  }, [minimumFontScale, numberOfLines, text.children, text.style]);

  return <Text ref={view} numberOfLines={numberOfLines} {...text} />;
}

function fitFont(element: HTMLElement, minimumFontScale: number) {
  element.style.fontSize = '';
  const fullSize = parseFloat(getComputedStyle(element).fontSize);
  for (let scale = 1; isCut(element) && scale > minimumFontScale;) {
    scale = Math.max(scale - SCALE_STEP, minimumFontScale);
    element.style.fontSize = `${fullSize * scale}px`;
  }
}

function isCut(element: HTMLElement): boolean {
  return element.scrollWidth > element.clientWidth || element.scrollHeight > element.clientHeight;
}
