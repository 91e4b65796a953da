import { randomUUID } from 'node:crypto';

/** The phone's random source. */
export default { randomUUID };
