type FontRange = { max: number; min: number; freeWeight: number; shrinkage: number };

/** A long text is set smaller: by `shrinkage` for each letter beyond `freeWeight`. */
export function fitFontSize(text: string, { max, min, freeWeight, shrinkage }: FontRange): number {
  const weight = Array.from(text, weighCharacter).reduce((sum, letter) => sum + letter, 0);
  const excess = Math.max(0, weight - freeWeight);
  return Math.max(min, Math.round(max - shrinkage * excess));
}

function weighCharacter(character: string): number {
  if (/\s/.test(character)) return 0.35;
  if (/\p{Script=Han}/u.test(character)) return 1.15;
  if (/[\p{P}\p{S}]/u.test(character)) return 0.55;
  return 1;
}
