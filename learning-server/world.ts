import type { Learners } from './learners';
import type { ObjectStore } from './objectStore';
import type { OnceOnlyWrites } from './onceOnlyWrites';

/**
 * Everything the server remembers. Each feature keeps its part in its own folder and adds it here:
 *
 * ```ts
 * declare module '../world' {
 *   interface World {
 *     grammar: ReturnType<typeof createGrammar>;
 *   }
 * }
 * ```
 */
export interface World {
  learners: Learners;
  objects: ObjectStore;
  writes: OnceOnlyWrites;
}
