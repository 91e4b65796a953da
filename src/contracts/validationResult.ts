/** What a validator of an administrator's input answers: the cleaned value, or the first failure. */
export type ValidationResult<Value> =
  { ok: true; value: Value } | { ok: false; code: string; message: string };

export function refuse(code: string, message: string): { ok: false; code: string; message: string } {
  return { ok: false, code, message };
}
