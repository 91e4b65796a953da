import type { ComponentType, ReactElement } from 'react';

/** Shows an outside page and fills its parent. The page can neither open windows nor leave the frame. */
export type PlatformWebViewComponent = ComponentType<{
  url: string;
  /** Names the page to a screen reader. */
  title: string;
  /** Stands over the page while it loads. */
  loadingView: ReactElement;
  /** Phones only: a browser asks in its own name. */
  headers?: Record<string, string>;
  userAgent?: string;
}>;
