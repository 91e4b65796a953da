import { useLayoutEffect, useRef } from 'react';
import { StyleSheet, Text } from 'react-native';

import { typography } from '../designTokens';
import type { FittedTextProps } from './FittedText.types';

const SCALE_STEP = 0.02;

/** React Native's `adjustsFontSizeToFit` does nothing in a browser, so the text is measured here. */
export function FittedText({ minimumFontScale, numberOfLines = 1, ...text }: FittedTextProps) {
  const view = useRef<Text>(null);
  const { fontSize = typography.body.fontSize } = StyleSheet.flatten(text.style) ?? {};

  useLayoutEffect(() => {
    const element = view.current as unknown as HTMLElement;
    const fit = () => fitFont(element, fontSize, minimumFontScale);
    fit();
    const observer = new ResizeObserver(fit);
    observer.observe(element);
    return () => observer.disconnect();
  }, [fontSize, minimumFontScale, numberOfLines, text.children]);

  return <Text ref={view} numberOfLines={numberOfLines} {...text} />;
}

function fitFont(element: HTMLElement, fontSize: number, minimumFontScale: number) {
  let scale = 1;
  element.style.fontSize = `${fontSize}px`;
  while (isCut(element) && scale > minimumFontScale) {
    scale = Math.max(scale - SCALE_STEP, minimumFontScale);
    element.style.fontSize = `${fontSize * scale}px`;
  }
}

function isCut(element: HTMLElement): boolean {
  // `scrollWidth` is rounded, and a fraction of a pixel too much already costs the text its end.
  const content = document.createRange();
  content.selectNodeContents(element);
  const excessWidth = content.getBoundingClientRect().width - element.getBoundingClientRect().width;
  return excessWidth > 0.01 || element.scrollHeight > element.clientHeight;
}
