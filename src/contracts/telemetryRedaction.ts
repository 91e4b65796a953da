import { isRecord } from './isRecord';

/** Takes out of a text what could open an account or name a person. */

const REDACTED = '[REDACTED]';

const SENSITIVE_KEY_WORDS = [
  'token',
  'authorization',
  'cookie',
  'password',
  'secret',
  'phone',
  'email',
  'query',
  'answertext',
  'signature',
  'credential',
  'accesskey',
  'apikey',
  'privatekey',
];

const BEARER_CREDENTIALS = /\bBearer\s+[\w.~+/=-]+/gi;
const BASIC_CREDENTIALS = /\bBasic\s+[\w.~+/-]+/gi;
/** Keys of two cloud services, and the form that many others give theirs. */
const SERVICE_KEYS =
  /(?<![A-Za-z\d])(?:(?:AKIA|ASIA)[A-Z\d]{16}|LTAI[A-Za-z\d]{12,20}|sk-[\w-]{16,})(?![\w-])/g;
const DOTTED_TEXT = /(?<![\w-])[\w-]+(?:\.[\w-]*){2,}/g;
const CHINESE_MOBILE_NUMBER = /(?<!\d)1\d{10}(?!\d)/g;
/** Begins where a run of its characters begins: else each of them would be tried as a beginning. */
const EMAIL_ADDRESS = /(?<![\w.%+-])([.%+-]*)\w[\w.%+-]*@[a-z\d.-]+\.[a-z]{2,}\b/gi;
const KEY = /(["']?)(?<![\w-])([\w-]+)\1\s*[:=]\s*/g;
const VALUE = /\[REDACTED\]|"(?:\\.|[^"\\\r\n])*"|'(?:\\.|[^'\\\r\n])*'|[^\r\n;,&)\]}]+/y;
const QUERY_PARAMETER = /([?&])([^=?&#\s]+)=[^&#\s]*/g;

/** The order matters: a header is known by its scheme first, then by its name. */
export function sanitizeTelemetryString(text: string): string {
  const withoutSecrets = text
    .replace(BEARER_CREDENTIALS, REDACTED)
    .replace(BASIC_CREDENTIALS, REDACTED)
    .replace(SERVICE_KEYS, REDACTED)
    .replace(DOTTED_TEXT, redactJwts)
    .replace(CHINESE_MOBILE_NUMBER, REDACTED)
    .replace(EMAIL_ADDRESS, `$1${REDACTED}`);
  return redactPairs(withoutSecrets).replace(QUERY_PARAMETER, (parameter, separator: string, key: string) =>
    isSensitiveKey(key) ? `${separator}${key}=${REDACTED}` : parameter,
  );
}

/** Wherever a token stands among dotted names, as in «session.HEADER.PAYLOAD.SIGNATURE». */
function redactJwts(dotted: string): string {
  const parts = dotted.split('.');
  const kept: string[] = [];
  for (let place = 0; place < parts.length; place += 1) {
    const [header = '', payload = '', signature] = parts.slice(place, place + 3);
    const isToken = signature !== undefined && isTelemetryJwt(header, payload, signature);
    kept.push(isToken ? REDACTED : header);
    if (isToken) place += 2;
  }
  return kept.join('.');
}

/** Looks for further pairs inside the value of a harmless key, as in «user: {"password": "…"}». */
function redactPairs(text: string): string {
  let redacted = '';
  let end = 0;
  KEY.lastIndex = 0;
  for (let key = KEY.exec(text); key; key = KEY.exec(text)) {
    if (!isSensitiveKey(key[2] ?? '')) continue;
    VALUE.lastIndex = KEY.lastIndex;
    const value = VALUE.exec(text)?.[0];
    if (!value) continue;
    const quote = /^(["']).*\1$/.exec(value)?.[1] ?? '';
    redacted += text.slice(end, KEY.lastIndex) + quote + REDACTED + quote;
    end = VALUE.lastIndex;
    KEY.lastIndex = end;
  }
  return redacted + text.slice(end);
}

function isSensitiveKey(key: string): boolean {
  const letters = safelyDecodeTelemetryKey(key)
    .toLowerCase()
    .replace(/[^a-z\d]/g, '');
  return SENSITIVE_KEY_WORDS.some((word) => letters.includes(word));
}

export function safelyDecodeTelemetryKey(key: string): string {
  const spaced = key.replaceAll('+', ' ');
  try {
    return decodeURIComponent(spaced);
  } catch {
    return spaced;
  }
}

/** Of «{"alg":"x"}». */
const SHORTEST_HEADER = 15;

/** Tells a JSON web token from a version number or a file's name. */
export function isTelemetryJwt(header: string, payload: string, signature: string): boolean {
  if (header.length < SHORTEST_HEADER) return false;
  const { alg } = decodeRecord(header) ?? {};
  if (typeof alg !== 'string' || alg.trim() === '') return false;
  return decodeRecord(payload) !== undefined && (signature !== '' || alg === 'none');
}

function decodeRecord(part: string): Record<string, unknown> | undefined {
  try {
    const value: unknown = JSON.parse(decodeBase64UrlAscii(part));
    return isRecord(value) ? value : undefined;
  } catch {
    return undefined;
  }
}

/** One character for each byte. */
export function decodeBase64UrlAscii(text: string): string {
  const base64 = text.replaceAll('-', '+').replaceAll('_', '/');
  if (/[^a-z\d+/]/i.test(base64) || base64.length % 4 === 1) throw new Error('invalid base64url');
  return atob(base64);
}
