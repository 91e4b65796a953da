import { useLayoutEffect, useRef } from 'react';
import { StyleSheet, Text } from 'react-native';

import { typography } from '../designTokens';
import type { FittedTextProps } from './FittedText.types';

const SCALE_PRECISION = 0.02;

/** React Native's `adjustsFontSizeToFit` does nothing in a browser, so the text is measured here. */
export function FittedText({ minimumFontScale, numberOfLines = 1, ...text }: FittedTextProps) {
  const view = useRef<Text>(null);
  const { fontSize = typography.body.fontSize } = StyleSheet.flatten(text.style) ?? {};

  useLayoutEffect(() => {
    const element = view.current as unknown as HTMLElement;
    let fittedSize = '';
    const fit = () => {
      // Whoever begins to observe it is told of its size at once.
      if (readSize(element) === fittedSize) return;
      fitFont(element, fontSize, minimumFontScale);
      fittedSize = readSize(element);
    };
    fit();
    const observer = new ResizeObserver(fit);
    observer.observe(element);
    return () => observer.disconnect();
  }, [fontSize, minimumFontScale, numberOfLines, text.children]);

  return <Text ref={view} numberOfLines={numberOfLines} {...text} />;
}

function fitFont(element: HTMLElement, fontSize: number, minimumFontScale: number) {
  const fitsAt = (scale: number) => {
    element.style.fontSize = `${fontSize * scale}px`;
    return !isCut(element);
  };
  if (fitsAt(1)) return;
  // Each try lays the whole page out anew: so the rest is halved, not walked through.
  let [small, large] = [minimumFontScale, 1];
  while (large - small > SCALE_PRECISION) {
    const middle = (small + large) / 2;
    if (fitsAt(middle)) small = middle;
    else large = middle;
  }
  fitsAt(small);
}

const readSize = ({ clientWidth, clientHeight }: HTMLElement) => `${clientWidth} × ${clientHeight}`;

function isCut(element: HTMLElement): boolean {
  // `scrollWidth` is rounded, and a fraction of a pixel too much already costs the text its end.
  const content = document.createRange();
  content.selectNodeContents(element);
  const excessWidth = content.getBoundingClientRect().width - element.getBoundingClientRect().width;
  return excessWidth > 0.01 || element.scrollHeight > element.clientHeight;
}
