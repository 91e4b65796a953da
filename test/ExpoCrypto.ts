import { createHash, randomUUID } from 'node:crypto';

/** The phone's random source and digests. */
export default {
  randomUUID,
  digestStringAsync: async (algorithm: string, text: string) =>
    createHash(algorithm.replace('-', '')).update(text).digest('hex'),
};
