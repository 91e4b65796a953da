import { isRecord } from '@/contracts';

/**
 * What screens rely on in an answer, written as an example of it: `{ items: [{ title: '' }], 'meta?': {} }` is a
 * record with a list of records that each have a text `title`, and with a record `meta` unless that is left out.
 * `[]` is any list, `{}` any record; a function decides by itself. Name no more than what would crash or mislead:
 * the server may leave out the rest, or add to it.
 */
export type AnswerShape =
  | string
  | number
  | boolean
  | readonly AnswerShape[]
  | { readonly [name: string]: AnswerShape }
  | ((value: unknown) => boolean);

/** The answer, if it has that shape. What is no JSON has none: a hotel's Wi-Fi answers with a page of its own. */
export function parseAnswer<Answer>(text: string, shape: AnswerShape): Answer | undefined {
  let answer: unknown;
  try {
    answer = JSON.parse(text);
  } catch {
    return undefined;
  }
  return hasShape(answer, shape) ? (answer as Answer) : undefined;
}

export function hasShape(value: unknown, shape: AnswerShape): boolean {
  if (typeof shape === 'function') return shape(value);
  if (typeof shape !== 'object') return typeof value === typeof shape;
  if (isList(shape)) {
    const [item] = shape;
    return Array.isArray(value) && (item === undefined || value.every((entry) => hasShape(entry, item)));
  }
  return isRecord(value) && Object.entries(shape).every(([name, part]) => hasPart(value, name, part));
}

function hasPart(record: Record<string, unknown>, name: string, part: AnswerShape): boolean {
  if (!name.endsWith('?')) return hasShape(record[name], part);
  const value = record[name.slice(0, -1)];
  return value === undefined || hasShape(value, part);
}

/** `Array.isArray` doesn't know read-only lists. */
function isList(shape: object): shape is readonly AnswerShape[] {
  return Array.isArray(shape);
}
