/** Speaks the word of a card that has come up. A start that fails is tried once more, then left to the learner. */
export async function playFlashcardAutoplaySession({
  isCurrent,
  play,
}: {
  /** Whether that card is still the one on screen. */
  isCurrent: () => boolean;
  play: () => Promise<boolean>;
}): Promise<boolean> {
  for (let attempt = 0; attempt < 2; attempt += 1) {
    if (!isCurrent()) return false;
    if (await play().catch(() => false)) return true;
  }
  return false;
}
