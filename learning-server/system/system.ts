import type { FastifyInstance } from 'fastify';
import {
  nowIso,
  SYSTEM_MAINTENANCE_ERROR_CODE,
  type AppVersionStatus,
  type SystemMaintenanceStatus,
} from '../../src/contracts';
import type { World } from '../world';

declare module '../world' {
  interface World {
    system: ReturnType<typeof createSystem>;
  }
}

const NO_MAINTENANCE: SystemMaintenanceStatus = { active: false, message: null, updatedAt: null };
const NO_NEW_VERSION: AppVersionStatus = {
  enabled: false,
  latestVersion: '1.0.0',
  forceUpdate: false,
  iosDownloadUrl: '',
  androidDownloadUrl: '',
  updatedAt: null,
};

export function createSystem() {
  return {
    maintenance: NO_MAINTENANCE,
    appVersion: NO_NEW_VERSION,
    startMaintenance(message: string) {
      this.maintenance = { active: true, message, updatedAt: nowIso() };
    },
    endMaintenance() {
      this.maintenance = { active: false, message: null, updatedAt: nowIso() };
    },
    releaseVersion(latestVersion: string, { forceUpdate = false } = {}) {
      this.appVersion = {
        enabled: true,
        latestVersion,
        forceUpdate,
        iosDownloadUrl: 'https://apps.example.cn/mulan-yushe/ios',
        androidDownloadUrl: 'https://apps.example.cn/mulan-yushe/android',
        updatedAt: nowIso(),
      };
    },
  };
}

const MAINTENANCE_STATUS_PATH = '/system-maintenance/status';

/** Health, maintenance and released versions. */
export function registerSystem(api: FastifyInstance, { system }: World): void {
  api.addHook('preHandler', async (request, reply) => {
    // Whoever waits for the end of maintenance must be able to ask for it.
    if (!system.maintenance.active || request.routeOptions.url?.endsWith(MAINTENANCE_STATUS_PATH)) return;
    const { message } = system.maintenance;
    return reply.code(503).send({
      statusCode: 503,
      code: SYSTEM_MAINTENANCE_ERROR_CODE,
      message,
      maintenance: system.maintenance,
    });
  });
  api.get('/health', async () => ({ status: 'ok' }));
  api.get(MAINTENANCE_STATUS_PATH, async () => ({ maintenance: system.maintenance }));
  api.get('/app-version/status', async () => ({ version: system.appVersion }));
}
