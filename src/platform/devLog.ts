/** Hints for whoever is developing. A release build says nothing. */
export function logDevError(scope: string, cause: unknown, extra?: unknown): void {
  if (__DEV__) console.warn(scope, cause, extra ?? '');
}

export function logDevEvent(name: string, data?: unknown): void {
  if (__DEV__) console.debug(name, data ?? '');
}
