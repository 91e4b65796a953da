import { APP_ROUTES, type AppRouteName } from './appRoutes';
import { isMemberOf } from './isMemberOf';
import { isRecord } from './isRecord';
import { QUESTION_TYPES } from './questionBank';
import { sanitizeTelemetryString } from './telemetryRedaction';
import { VOCAB_PRACTICE_MODES } from './vocabPracticeModes';

/**
 * What the application may tell about itself. Nothing that a person wrote leaves the phone: names come from
 * these lists, and each event carries only the properties that it is allowed, with values of a known kind.
 */

export const TELEMETRY_EVENT_TYPES = [
  'screen_view',
  'screen_leave',
  'ui_action',
  'app_error',
  'app_crash',
  'abnormal_termination',
  'app_lifecycle',
] as const;
export type TelemetryEventType = (typeof TELEMETRY_EVENT_TYPES)[number];

const ERROR_EVENT_TYPES = ['app_error', 'app_crash', 'abnormal_termination'];

export const TELEMETRY_EVENT_PROPERTY_ALLOWLIST: Record<
  TelemetryEventType,
  Record<string, readonly string[]>
> = {
  screen_view: { 'screen.view': [] },
  screen_leave: { 'screen.leave': ['durationMs'] },
  ui_action: {
    'dictionary.result.open': ['resultType', 'source'],
    'question.answer.submit': ['questionType', 'correct', 'durationBucket'],
    'wordbook.study.start': ['mode', 'itemCount'],
  },
  app_error: { 'app.error': ['method', 'status', 'code'] },
  app_crash: { 'app.crash': [] },
  abnormal_termination: { 'app.abnormal_termination': [] },
  app_lifecycle: { 'app.lifecycle': ['state'] },
};

type TelemetryRouteName = (typeof APP_ROUTES)[AppRouteName]['telemetryName'];
/** A page of earlier versions, which some phones still have. */
const FORMER_SCREEN_NAME = 'support-feedback';
export type TelemetryScreenName = TelemetryRouteName | typeof FORMER_SCREEN_NAME;

/** Names of routes; "home" is the first tab, "unknown" every screen that isn't here. */
export const TELEMETRY_SCREEN_NAMES: readonly TelemetryScreenName[] = [
  ...new Set(Object.values(APP_ROUTES).map(({ telemetryName }) => telemetryName)),
  FORMER_SCREEN_NAME,
];

/** What the collector takes in. */
export const TELEMETRY_LIMITS = {
  maxBatchEvents: 50,
  maxProperties: 30,
  maxPropertyKeyLength: 64,
  maxPropertyStringLength: 512,
  maxRequestBodyBytes: 262_144,
  maxDateRangeDays: 90,
};

const DAY_MS = 86_400_000;

const isOneOf =
  (...allowed: string[]) =>
  (value: unknown) =>
    isMemberOf(allowed, value);
const isWholeNumber = (min: number, max: number) => (value: unknown) =>
  Number.isInteger(value) && Number(value) >= min && Number(value) <= max;

const PROPERTY_CHECKS: Record<string, (value: unknown) => boolean> = {
  correct: (value) => typeof value === 'boolean',
  durationMs: isWholeNumber(0, DAY_MS),
  itemCount: isWholeNumber(0, 1_000_000_000),
  status: isWholeNumber(100, 599),
  method: isOneOf('DELETE', 'GET', 'HEAD', 'OPTIONS', 'PATCH', 'POST', 'PUT'),
  state: isOneOf('active', 'background', 'inactive', 'unknown'),
  resultType: isOneOf('word', 'phrase'),
  source: isOneOf('search-results'),
  questionType: isOneOf(...QUESTION_TYPES, 'mixed', 'unknown'),
  mode: isOneOf(...VOCAB_PRACTICE_MODES),
  durationBucket: isOneOf('lt_30s', '30_59s', '1_2m', 'gte_3m'),
  // A text with something to hide in it is left out, not sent with a gap.
  code: (value) =>
    typeof value === 'string' &&
    /^[a-z\d][\w.:-]{0,127}$/i.test(value) &&
    sanitizeTelemetryString(value) === value,
};

/** The properties that may leave the phone with this event. */
export function sanitizeTelemetryProperties(
  eventType: string,
  eventName: string,
  properties: unknown,
): Record<string, unknown> {
  if (!isRecord(properties)) return {};
  return Object.fromEntries(
    listAllowedProperties(eventType, eventName)
      .filter((key) => Object.hasOwn(properties, key))
      .map((key) => [key, trimText(properties[key])] as const)
      .filter(([key, value]) => PROPERTY_CHECKS[key]?.(value)),
  );
}

function trimText(value: unknown): unknown {
  return typeof value === 'string' ? value.trim() : value;
}

function listAllowedProperties(eventType: string, eventName: string): readonly string[] {
  return isAllowedTelemetryEventName(eventType, eventName)
    ? (TELEMETRY_EVENT_PROPERTY_ALLOWLIST[eventType as TelemetryEventType][eventName] ?? [])
    : [];
}

export function isAllowedTelemetryEventName(eventType: string, eventName: string): boolean {
  return (
    isMemberOf(TELEMETRY_EVENT_TYPES, eventType) &&
    Object.hasOwn(TELEMETRY_EVENT_PROPERTY_ALLOWLIST[eventType], eventName)
  );
}

/** An action is named like its event; nothing else has an action name. */
export function isValidTelemetryActionName(
  eventType: string,
  eventName: string,
  actionName: string | null | undefined,
): boolean {
  if (!isAllowedTelemetryEventName(eventType, eventName)) return false;
  return eventType === 'ui_action' ? actionName === eventName : actionName == null;
}

export function isTelemetryErrorEventType(eventType: string): boolean {
  return ERROR_EVENT_TYPES.includes(eventType);
}

/** Whether a text has the form of an event's name, such as "dictionary.result.open". */
export function isTelemetryEventName(text: string): boolean {
  return /^[a-z][a-z\d]*(?:\.[a-z][a-z\d_]*)+$/.test(text);
}

export function isAllowedTelemetryScreenName(value: unknown): value is TelemetryScreenName {
  return isMemberOf(TELEMETRY_SCREEN_NAMES, value);
}

export function normalizeTelemetryScreenName(value: unknown): TelemetryScreenName {
  const name = trimText(value);
  return isAllowedTelemetryScreenName(name) ? name : 'unknown';
}

type DateRange = { from: string; to: string };

/** The days that an administrator asks about. */
export function normalizeTelemetryDateRange<Range extends DateRange>(range: Range): Range {
  const from = readDate(range.from);
  const to = readDate(range.to);
  if (from > to) throw new Error('date range from must not be after to');
  if ((to - from) / DAY_MS > TELEMETRY_LIMITS.maxDateRangeDays) {
    throw new Error('date range must not exceed 90 days');
  }
  return range;
}

function readDate(text: unknown): number {
  const time = typeof text === 'string' && /^\d{4}-\d\d-\d\d$/.test(text) ? Date.parse(text) : NaN;
  // Some engines turn 30 February into a day of March.
  const isRealDate = !Number.isNaN(time) && new Date(time).toISOString().startsWith(String(text));
  if (!isRealDate) throw new Error('date range must contain valid YYYY-MM-DD dates');
  return time;
}
