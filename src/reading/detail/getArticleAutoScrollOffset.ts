type AutoScrollInput = {
  /** The spoken text, within the content. */
  anchorY: number;
  anchorHeight: number;
  scrollY: number;
  viewportHeight: number;
  /** What must stay free above, and below, where the player lies over the text. */
  topInset: number;
  bottomInset: number;
};

/** How far to scroll for the spoken text to stand below the top; null while all of it is in sight. */
export function getArticleAutoScrollOffset({
  anchorY,
  anchorHeight,
  scrollY,
  viewportHeight,
  topInset,
  bottomInset,
}: AutoScrollInput): number | null {
  const bandTop = scrollY + topInset;
  const bandBottom = scrollY + Math.max(topInset, viewportHeight - bottomInset);
  const isInSight = anchorY >= bandTop && anchorY + anchorHeight <= bandBottom;
  return isInSight ? null : Math.max(0, anchorY - topInset);
}
