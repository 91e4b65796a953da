import type { MoveFocusInto, SubscribeToBackAction, TakeFocus } from './layerInput.types';

export const subscribeToBackAction: SubscribeToBackAction = (handler) => {
  const handleKey = (event: KeyboardEvent) => {
    // While Chinese is being composed, Escape belongs to the input method.
    if (event.key !== 'Escape' || event.isComposing || event.defaultPrevented) return;
    event.preventDefault();
    handler();
  };
  document.addEventListener('keydown', handleKey);
  // The browser's own way back, a phone's gesture included. Where the application itself goes back, it means the page.
  const { navigation } = globalThis as { navigation?: EventTarget & { currentEntry: { index: number } } };
  const handleTravel = (event: Event) => {
    const { navigationType, destination, userInitiated } = event as Event & {
      navigationType: string;
      destination: { index: number };
      userInitiated: boolean;
    };
    const isBack = navigationType === 'traverse' && destination.index < navigation!.currentEntry.index;
    if (!isBack || !userInitiated || !event.cancelable || event.defaultPrevented) return;
    event.preventDefault();
    handler();
  };
  navigation?.addEventListener('navigate', handleTravel);
  return () => {
    document.removeEventListener('keydown', handleKey);
    navigation?.removeEventListener('navigate', handleTravel);
  };
};

export const takeFocus: TakeFocus = () => {
  const holder = document.activeElement;
  return () => {
    // What held the focus can take it again only once nothing covers it.
    queueMicrotask(() => {
      if (holder instanceof HTMLElement && holder.isConnected) holder.focus({ preventScroll: true });
    });
  };
};

export const moveFocusInto: MoveFocusInto = (layer) => {
  const element = layer as unknown as HTMLElement;
  if (element.contains(document.activeElement)) return;
  const target = element.querySelector<HTMLElement>('[aria-modal="true"]') ?? element;
  target.tabIndex = -1;
  target.style.outline = 'none';
  target.focus({ preventScroll: true });
};
