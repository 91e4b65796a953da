import type { MoveFocusInto, TakeFocus } from './layerInput.types';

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
