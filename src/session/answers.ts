import * as v from 'valibot';

/*
 * What the server answers is declared once, as a schema, and its type is derived from it:
 *
 *   export type Tea = v.InferOutput<typeof Tea>;
 *   export const Tea = v.object({
 *     id: v.string(), // Without one, it is no tea.
 *     name: textOrEmpty,
 *     kinds: listOrEmpty(v.string()),
 *     size: v.fallback(v.picklist(['small', 'large']), 'small'),
 *     maker: maybe(v.object({ name: v.string() })),
 *   });
 *
 * A field that isn't named here doesn't arrive. The server may leave out more than it should, or send null or another
 * form: what a page can do without has a substitute.
 */

export const textOrEmpty = v.fallback(v.string(), '');
export const numberOrZero = v.fallback(v.number(), 0);
export const orFalse = v.fallback(v.boolean(), false);

/** Some identifiers are numbers. They go back to the server as they came. */
export const identifier = v.union([v.string(), v.number()]);

/** What can't be read isn't there. */
export function maybe<const Schema extends v.GenericSchema>(schema: Schema) {
  return v.fallback(v.optional(schema), undefined as never);
}

/** Entries that can't be read are left out. A list of which nothing can be read is not an empty one. */
export function listOf<Item>(item: v.GenericSchema<unknown, Item>) {
  const isRead = (entry?: Item): entry is Item => entry !== undefined;
  return v.pipe(
    v.array(maybe(item)),
    v.check((entries) => entries.length === 0 || entries.some(isRead)),
    v.transform((entries): Item[] => entries.filter(isRead)),
  );
}

/** Another list each time: answers may be changed. */
export function listOrEmpty<Item>(item: v.GenericSchema<unknown, Item>) {
  return v.fallback(listOf(item), () => []);
}

/** For lists in which the place means something, such as the cells of a table: a broken entry becomes an empty one. */
export const textsInPlace = v.fallback(v.array(textOrEmpty), () => []);

/** Texts under names that only the server knows. */
export const textsByName = v.fallback(
  v.pipe(
    v.record(v.string(), v.unknown()),
    v.transform((texts) =>
      Object.entries(texts).filter((entry): entry is [string, string] => v.is(v.string(), entry[1])),
    ),
    v.transform((entries): Record<string, string> => Object.fromEntries(entries)),
  ),
  () => ({}),
);

/** For a record of which every part has a substitute. */
export function recordOrEmpty<const Schema extends v.GenericSchema>(record: Schema) {
  return v.fallback(record, () => v.parse(record, {}));
}

/** What is no JSON has no answer: a hotel's Wi-Fi answers with a page of its own. */
export function parseAnswer<Answer>(
  text: string,
  schema: v.GenericSchema<unknown, Answer>,
): Answer | undefined {
  let answer: unknown;
  try {
    answer = JSON.parse(text);
  } catch {
    return undefined;
  }
  return readAnswer(answer, schema);
}

/** The same for a value that is no text any more. */
export function readAnswer<Answer>(
  value: unknown,
  schema: v.GenericSchema<unknown, Answer>,
): Answer | undefined {
  const { success, output } = v.safeParse(schema, value);
  return success ? output : undefined;
}
