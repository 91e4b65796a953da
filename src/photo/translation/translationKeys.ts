import { isAnswered } from '@/session/requestErrors';

const MAX_CACHED_KEYS = 30;
const SAMPLE_LENGTH = 128;

/**
 * Sends requests for translations under idempotency keys, by which the server knows what it has done already. A
 * signature names what is asked for: the same request repeats its key, after a success too, until many others have come.
 */
export function createTranslationKeys() {
  // The oldest first.
  const keys = new Map<string, string>();
  const keep = (signature: string, key: string) => {
    keys.set(signature, key);
    for (const oldest of keys.keys()) {
      if (keys.size <= MAX_CACHED_KEYS) break;
      keys.delete(oldest);
    }
    return key;
  };
  /** `kind` begins the key. */
  const getOrCreate = (kind: string, signature: string): string =>
    keys.get(signature) ?? keep(signature, [kind, Date.now(), Math.random().toString(36).slice(2)].join('-'));

  return {
    keep,
    getOrCreate,
    send: async <Answer>(
      kind: string,
      signature: string,
      request: (idempotencyKey: string) => Promise<Answer>,
    ): Promise<Answer> => {
      try {
        return await request(getOrCreate(kind, signature));
      } catch (failure) {
        if (isAnswered(failure)) keys.delete(signature);
        throw failure;
      }
    },
  };
}

export function createTranslationSignature(kind: string, parts: string[]): string {
  return `${kind}:${JSON.stringify(parts)}`;
}

/** Addresses bring anything. */
export function isTextKey(text: string): boolean {
  return /^text-\d{1,16}-[\da-z]{1,16}$/.test(text);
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
