/*
 * Checks how a maintenance refusal is recognized in an arbitrary response body, and when a changed
 * setting is accepted. Starting from one complete refusal, the rows spoil one member at a time, so
 * a rejected body can be traced to that member.
 */
import { isSystemMaintenanceErrorResponse, validateSystemMaintenanceUpdate } from '@/contracts';

/**
 * `requestId` is not part of the refusal's type and shows that extra members do no harm.
 */
const refusal = {
  statusCode: 503,
  code: 'system_maintenance',
  message: '系统维护中',
  maintenance: { active: true, message: '今晚升级', updatedAt: '2026-01-02T03:04:05.000Z' },
  requestId: 'r-1',
};

test.each([
  { because: 'further members are ignored', body: refusal, expected: true },
  { because: 'the status must be a number', body: { ...refusal, statusCode: '503' }, expected: false },
  { because: 'another refusal', body: { ...refusal, code: 'overloaded' }, expected: false },
  {
    because: 'a text is not the boolean true',
    body: { ...refusal, maintenance: { ...refusal.maintenance, active: 'true' } },
    expected: false,
  },
  {
    because: 'an active maintenance has a time',
    body: { ...refusal, maintenance: { ...refusal.maintenance, updatedAt: null } },
    expected: false,
  },
  { because: 'a proxy may answer with nothing', body: null, expected: false },
])('maintenance refusal $expected: $because', ({ body, expected }) => {
  expect(isSystemMaintenanceErrorResponse(body)).toBe(expected);
});

test('switching maintenance on needs a notice, switching it off does not', () => {
  expect(validateSystemMaintenanceUpdate({ enabled: false, message: '' })).toMatchObject({ ok: true });
  // The ideographic space U+3000 counts as white space for `trim`, so this notice is empty. With
  // `enabled: false` the same text would pass.
  expect(validateSystemMaintenanceUpdate({ enabled: true, message: ' \u3000\n' })).toMatchObject({
    code: 'system_maintenance_message_required',
  });
});
