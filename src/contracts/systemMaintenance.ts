import { isRecord } from './isRecord';
import { refuse, type ValidationResult } from './validationResult';

export const SYSTEM_MAINTENANCE_ERROR_CODE = 'system_maintenance';
/** The server keeps one maintenance setting, under this identifier. */
export const SYSTEM_MAINTENANCE_GLOBAL_ID = 'global';

export type SystemMaintenanceStatus = {
  active: boolean;
  /** The notice for users; null while maintenance is off. */
  message: string | null;
  /** ISO 8601; null until the setting was first changed. */
  updatedAt: string | null;
};

/** The body of the 503 with which every endpoint refuses requests during maintenance. */
export type SystemMaintenanceErrorResponse = {
  statusCode: 503;
  code: typeof SYSTEM_MAINTENANCE_ERROR_CODE;
  message: string;
  maintenance: { active: true; message: string; updatedAt: string };
};

export type SystemMaintenanceUpdate = { enabled: boolean; message: string };

export function isSystemMaintenanceErrorResponse(body: unknown): body is SystemMaintenanceErrorResponse {
  if (!isRecord(body) || !isRecord(body.maintenance)) return false;
  const { active, message, updatedAt } = body.maintenance;
  return (
    body.statusCode === 503 &&
    body.code === SYSTEM_MAINTENANCE_ERROR_CODE &&
    typeof body.message === 'string' &&
    active === true &&
    typeof message === 'string' &&
    typeof updatedAt === 'string'
  );
}

export function normalizeSystemMaintenanceMessage(text: string): string {
  return text.trim();
}

export function validateSystemMaintenanceUpdate(payload: unknown): ValidationResult<SystemMaintenanceUpdate> {
  if (!isRecord(payload) || typeof payload.enabled !== 'boolean' || typeof payload.message !== 'string') {
    return refuse('system_maintenance_invalid_payload', '系统维护配置格式不正确。');
  }
  const message = normalizeSystemMaintenanceMessage(payload.message);
  if (payload.enabled && message === '') {
    return refuse('system_maintenance_message_required', '开启系统维护前请填写维护公告。');
  }
  return { ok: true, value: { enabled: payload.enabled, message } };
}
