import { isMemberOf } from './isMemberOf';

const STANDARD_ERROR_NAMES = [
  'AggregateError',
  'DOMException',
  'Error',
  'EvalError',
  'RangeError',
  'ReferenceError',
  'SyntaxError',
  'TypeError',
  'URIError',
];
const MAX_STACK_LINES = 20;
/** Compiled, as on phones, or as written. */
const OWN_CODE_FILE = /^[\w.-]+\.(?:jsbundle|bundle|hbc|[cm]?[jt]sx?)$/;

/** Only the kind of an error is told, never its own words. */
export function normalizeTelemetryErrorMessage(name: unknown): string {
  const [kind] = typeof name === 'string' ? name.trim().split(':', 1) : [];
  return `${isMemberOf(STANDARD_ERROR_NAMES, kind) ? kind : 'Error'}: application-error`;
}

/** Of a stack trace only the places in the application's own code. */
export function sanitizeTelemetryStack(stack: unknown): string | undefined {
  if (typeof stack !== 'string') return undefined;
  const places: string[] = [];
  for (const line of stack.split(/\r?\n/)) {
    const place = readCodePlace(line.trim());
    if (place) places.push(`at <frame> (${place})`);
    if (places.length === MAX_STACK_LINES) break;
  }
  return places.length > 0 ? places.join('\n') : undefined;
}

/** Reads "at name (location:line:column)" and "at location:line:column". */
function readCodePlace(line: string): string | undefined {
  const position = /:\d{1,7}:\d{1,7}(?=\)?$)/.exec(line);
  if (!position || !/^at\s/.test(line)) return undefined;

  const frame = line.slice('at'.length, position.index).trim();
  const nameEnd = line.endsWith(')') ? frame.search(/\s\(/) : 0;
  if (nameEnd < 0) return undefined;
  const name = frame.slice(0, nameEnd).trim() || '<anonymous>';
  const location = frame.slice(nameEnd).replace(/^\s\(/, '').trim();
  if (!/^(?:async\s+)?(?:new\s+)?\??[a-z_$<>][\w.$<>-]{0,127}$/i.test(name)) return undefined;
  if (/:\/\/|[?#]/.test(location)) return undefined;

  const path = location.replace(/^address at /, '');
  const fileName = path.split(/[/\\]/).at(-1) ?? '';
  const isOwnCode = path === 'unknown' || OWN_CODE_FILE.test(fileName);
  return isOwnCode ? fileName + position[0] : undefined;
}
