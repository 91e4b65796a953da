/** A mouse's drag also selects text, and ends in a click on what it began on. Call this when the drag begins. */
export function suppressMouseDragEffects(): void {
  const over = new AbortController();
  const { signal } = over;
  const deselect = () => getSelection()?.removeAllRanges();
  deselect();
  document.addEventListener('selectionchange', deselect, { signal });
  addEventListener('click', (event) => event.stopPropagation(), { capture: true, signal });
  for (const end of ['pointerup', 'pointercancel']) {
    // The click follows the release.
    addEventListener(end, () => setTimeout(() => over.abort()), { signal });
  }
}
