/** How many letters must be put in, taken out or changed to make one word of the other. */
export function measureEditDistance(a: string, b: string): number {
  let distances = Array.from({ length: b.length + 1 }, (_, place) => place);
  for (let i = 1; i <= a.length; i += 1) {
    const next = [i];
    for (let j = 1; j <= b.length; j += 1) {
      const changed = distances[j - 1]! + (a[i - 1] === b[j - 1] ? 0 : 1);
      next.push(Math.min(changed, distances[j]! + 1, next[j - 1]! + 1));
    }
    distances = next;
  }
  return distances[b.length]!;
}
