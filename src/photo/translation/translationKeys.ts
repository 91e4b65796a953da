const MAX_CACHED_KEYS = 30;
const SAMPLE_LENGTH = 128;

/** Idempotency keys by what is asked for, the oldest first. The server knows by them what it has done already. */
export type TranslationKeys = Map<string, string>;

type RequestKind = 'text' | 'image-translation';

export function createIdempotencySignature(kind: RequestKind, parts: string[]): string {
  return `${kind}:${JSON.stringify(parts)}`;
}

export function getOrCreateIdempotencyKey(
  cache: TranslationKeys,
  signature: string,
  kind: RequestKind,
): string {
  const known = cache.get(signature);
  if (known) return known;
  const key = [kind, Date.now(), Math.random().toString(36).slice(2)].join('-');
  cache.set(signature, key);
  for (const oldest of cache.keys()) {
    if (cache.size <= MAX_CACHED_KEYS) break;
    cache.delete(oldest);
  }
  return key;
}

/** Addresses bring anything. */
export function isTextKey(text: string): boolean {
  return /^text-\d{1,16}-[\da-z]{1,16}$/.test(text);
}

/** A refused request is over. One without an answer may have been carried out: the next try must be known as the same. */
export function shouldDiscardCachedIdempotencyKey(failure: unknown): boolean {
  const { code } = (failure ?? {}) as { code?: unknown };
  return code !== 'network-error' && code !== 'auth-session-expired';
}

/** Tells pictures apart by their beginning, middle and end: a signature must not hold a whole one. */
export function fingerprintString(text: string): string {
  const middle = Math.max(0, Math.floor(text.length / 2) - SAMPLE_LENGTH / 2);
  const sample = [
    text.slice(0, SAMPLE_LENGTH),
    text.slice(middle, middle + SAMPLE_LENGTH),
    text.slice(-SAMPLE_LENGTH),
  ].join('|');
  let hash = 5381;
  for (let place = 0; place < sample.length; place += 1) {
    hash = (Math.imul(hash, 33) ^ sample.charCodeAt(place)) >>> 0;
  }
  return `${text.length}:${hash}`;
}
