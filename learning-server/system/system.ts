import type { FastifyInstance } from 'fastify';
import type { World } from '../server';

export function createSystem() {
  return {
    maintenance: { active: false, message: null as string | null, updatedAt: null as string | null },
  };
}

/** Health and maintenance. */
export function registerSystem(api: FastifyInstance, { system }: World): void {
  api.addHook('preHandler', async (_request, reply) => {
    if (!system.maintenance.active) return;
    const { message } = system.maintenance;
    return reply
      .code(503)
      .send({ statusCode: 503, code: 'system_maintenance', message, maintenance: system.maintenance });
  });
  api.get('/health', async () => ({ status: 'ok' }));
}
