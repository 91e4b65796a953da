import type { FastifyInstance } from 'fastify';
import type { World } from '../server';

/** Signing in and the learner's own account. */
export function registerAccount(api: FastifyInstance, { learners }: World): void {
  api.get('/auth/me', async (request) => learners.require(request));
}
