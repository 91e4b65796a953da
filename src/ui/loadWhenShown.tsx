import { type ComponentType, type ReactNode, useEffect, useState } from 'react';

/**
 * A view whose code runs only once it is shown. React's `lazy` does the same, but in a browser it then holds the
 * content back for 300 ms, and longer where one such view stands in another.
 */
export function loadWhenShown<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  let loaded: ComponentType<Props> | undefined;

  return function LoadedView({ fallback = null, ...props }: Props & { fallback?: ReactNode }) {
    const [View, setView] = useState(() => loaded);
    const [failure, setFailure] = useState<{ reason: unknown }>();

    useEffect(() => {
      if (loaded) return;
      load().then(
        (view) => {
          loaded = view;
          setView(() => view);
        },
        (reason: unknown) => setFailure({ reason }),
      );
    }, []);

    // For the error boundary.
    if (failure) throw failure.reason;
    return View ? <View {...(props as Props)} /> : fallback;
  };
}
