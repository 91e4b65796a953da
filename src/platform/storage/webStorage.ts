/** The browser's plain key-value store. There is none on a phone, or where the browser forbids it. */
export function getWebStorage(): Storage | null {
  try {
    return globalThis.localStorage ?? null;
  } catch {
    return null;
  }
}
