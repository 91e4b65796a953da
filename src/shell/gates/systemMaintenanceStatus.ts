import { isRecord, type SystemMaintenanceStatus } from '@/contracts';
import { buildMobileApiUrl } from '@/platform/network/apiBaseUrl';
import { mobileApiFetch } from '@/session/mobileApiFetch';

const messages = {
  'system-maintenance-check-failed': '系统维护状态检测失败，请稍后重试。',
  'system-maintenance-invalid-response': '系统维护状态返回异常，请稍后重试。',
};

export class SystemMaintenanceStatusError extends Error {
  readonly name = 'SystemMaintenanceStatusError';

  constructor(
    readonly code: keyof typeof messages,
    readonly status: number,
  ) {
    super(messages[code]);
  }
}

export async function fetchSystemMaintenanceStatus(signal?: AbortSignal): Promise<SystemMaintenanceStatus> {
  const response = await mobileApiFetch(buildMobileApiUrl('/system-maintenance/status'), { signal });
  if (!response.ok)
    throw new SystemMaintenanceStatusError('system-maintenance-check-failed', response.status);
  const body: unknown = await response.json().catch(() => null);
  if (!isRecord(body) || !isSystemMaintenanceStatus(body.maintenance)) {
    throw new SystemMaintenanceStatusError('system-maintenance-invalid-response', response.status);
  }
  const { active, message = null, updatedAt = null } = body.maintenance;
  return { active, message, updatedAt };
}

function isSystemMaintenanceStatus(
  value: unknown,
): value is Pick<SystemMaintenanceStatus, 'active'> & Partial<SystemMaintenanceStatus> {
  if (!isRecord(value)) return false;
  const { active, message, updatedAt } = value;
  const hasMessage = typeof message === 'string' && message.trim() !== '';
  return (
    (active === true ? hasMessage : active === false && message == null) &&
    (updatedAt == null || typeof updatedAt === 'string')
  );
}
