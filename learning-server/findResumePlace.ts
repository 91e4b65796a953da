/** Where to go on: the first open one from the latest on, else the first at all; -1 when none is open. */
export function findResumePlace<Item>(
  items: readonly Item[],
  latest: number,
  isOpen: (item: Item) => boolean,
): number {
  const next = items.findIndex((item, place) => place >= latest && isOpen(item));
  return next < 0 ? items.findIndex(isOpen) : next;
}
