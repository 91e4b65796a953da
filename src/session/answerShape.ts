import { isRecord } from '@/contracts';

/**
 * What an answer must have, written as an example of it: `{ items: [{ title: '' }] }` is a record with a list of
 * records that each have a text `title`. Of a list, entries without the shape are left out. The server may leave out
 * more than it should, so the rest is marked:
 *
 * ```ts
 * type Tea = { id: string; name: string; kinds: string[]; size: Size; price?: number; maker?: { name: string } };
 *
 * const TEA: AnswerShape<Tea> = {
 *   id: '',                         // Without one, it is no tea.
 *   name: orEmpty(''),              // Then it is an empty text, record or list, 0 or false;
 *   kinds: orEmpty(['']),
 *   size: orElse('small'),          // or that.
 *   maker: optional({ name: '' }),  // Then there is none.
 * };
 * ```
 *
 * The compiler asks for everything that the type promises; texts and numbers that it calls optional need no mention.
 * Null counts as left out, everywhere. What is no example decides by itself: a function that gives the value, or
 * undefined.
 */
export type AnswerShape<Value> =
  | ((value: unknown) => Value | undefined)
  | ([Value] extends [string]
      ? string
      : [Value] extends [number]
        ? number
        : [Value] extends [boolean]
          ? boolean
          : [Value] extends [readonly (infer Item)[]]
            ? readonly [AnswerShape<Item>]
            : [Value] extends [object]
              ? RecordShape<Value>
              : never);

/** The shape of a record that others are made of: `{ ...TEA, maker: optional({ name: '' }) }`. */
export type RecordShape<Fields> = {
  readonly [Name in keyof Fields as Presence<Fields, Name, 'promised'>]:
    AnswerShape<Fields[Name]> | OptionalPart<Fields[Name]>;
} & {
  readonly [Name in keyof Fields as Presence<Fields, Name, 'optional record'>]: OptionalPart<
    Exclude<Fields[Name], undefined>
  >;
} & {
  readonly [Name in keyof Fields as Presence<Fields, Name, 'optional value'>]?: OptionalPart<
    Exclude<Fields[Name], undefined>
  >;
};

/** The name, if the field is of that kind. What a record holds under names that nobody knows is not looked at. */
type Presence<Fields, Name extends keyof Fields, Kind> = string extends Name
  ? never
  : Kind extends (
        object extends Pick<Fields, Name>
          ? Exclude<Fields[Name], undefined> extends object
            ? 'optional record'
            : 'optional value'
          : 'promised'
      )
    ? Name
    : never;

/** A part that may be missing, with what stands in its place: another one each time, since answers may be changed. */
export class OptionalPart<Value = unknown> {
  constructor(
    readonly shape: AnswerShape<Value>,
    readonly createSubstitute: () => Value | undefined,
  ) {}
}

export function optional<Value>(shape: NoInfer<AnswerShape<Value>>): OptionalPart<Value> {
  return new OptionalPart<Value>(shape, () => undefined);
}

export function orEmpty<Value>(shape: NoInfer<AnswerShape<Value>>): OptionalPart<Value> {
  const createEmpty = () => getEmpty(shape) as Value | undefined;
  if (createEmpty() === undefined) throw new Error('What has parts that it needs is never empty.');
  return new OptionalPart<Value>(shape, createEmpty);
}

export function orElse<Value extends string | number | boolean>(value: Value): OptionalPart<Value> {
  return new OptionalPart<Value>(value as unknown as AnswerShape<Value>, () => value);
}

/** For lists in which the place means something, such as the cells of a table: a broken entry becomes an empty one. */
export function inPlace<Item>(item: NoInfer<AnswerShape<Item>>): (value: unknown) => Item[] {
  return (value) =>
    Array.isArray(value) ? value.map((entry) => readShape(entry, item) ?? (getEmpty(item) as Item)) : [];
}

/** Some identifiers are numbers. They go back to the server as they came. */
export const identifier = (value: unknown): string | number | undefined =>
  typeof value === 'string' || typeof value === 'number' ? value : undefined;

/** The answer in that shape, if it has it. What is no JSON has none: a hotel's Wi-Fi answers with a page of its own. */
export function parseAnswer<Answer>(text: string, shape: AnswerShape<Answer>): Answer | undefined {
  let answer: unknown;
  try {
    answer = JSON.parse(text);
  } catch {
    return undefined;
  }
  return readShape(dropNulls(answer), shape);
}

/** The same for a value that is no text any more. Its nulls must be gone. */
export function readShape<Value>(value: unknown, shape: AnswerShape<Value>): Value | undefined {
  return readAny(value, shape) as Value | undefined;
}

function readAny(value: unknown, shape: unknown): unknown {
  if (typeof shape === 'function') return shape(value);
  if (Array.isArray(shape)) return readList(value, shape[0]);
  if (isRecord(shape)) return isRecord(value) ? readRecord(value, shape) : undefined;
  return typeof value === typeof shape ? value : undefined;
}

/** A list of which nothing can be read is not an empty one. */
function readList(value: unknown, item: unknown): unknown[] | undefined {
  if (!Array.isArray(value)) return undefined;
  const entries = value.map((entry) => readAny(entry, item)).filter((entry) => entry !== undefined);
  return entries.length > 0 || value.length === 0 ? entries : undefined;
}

function readRecord(record: Record<string, unknown>, shape: Record<string, unknown>): object | undefined {
  const whole = { ...record };
  for (const name in shape) {
    const part: unknown = shape[name];
    const isOptional = part instanceof OptionalPart;
    const value = isOptional
      ? (readAny(record[name], part.shape) ?? part.createSubstitute())
      : readAny(record[name], part);
    if (value !== undefined) whole[name] = value;
    else if (isOptional) delete whole[name];
    else return undefined;
  }
  return whole;
}

function getEmpty(shape: unknown): unknown {
  if (Array.isArray(shape)) return [];
  if (isRecord(shape)) return readRecord({}, shape);
  return { string: '', number: 0, boolean: false }[typeof shape as string];
}

/** In place, and with every entry of a list where it was. */
export function dropNulls(value: unknown): unknown {
  if (Array.isArray(value)) {
    value.forEach((entry, place) => (value[place] = dropNulls(entry)));
  } else if (isRecord(value)) {
    for (const name in value) {
      if (value[name] === null) delete value[name];
      else if (typeof value[name] === 'object') dropNulls(value[name]);
    }
  }
  return value ?? undefined;
}
