import * as v from 'valibot';
import { isRecord } from '@/contracts';

/**
 * In place of `parseAnswer`: every answer comes as from a server that leaves out whatever it may. The schemas say what
 * that is, so a new answer takes part by itself.
 *
 * - "missing": optional parts aren't there.
 * - "in another form": the same within those parts, for what a page shows of half of them; and where a text belongs
 *   stands a record, elsewhere a text.
 */
export type Sparing = 'missing' | 'in another form';

type AnswersModule = typeof import('@/session/answers');

export function createSparingParser({ parseAnswer }: AnswersModule, getSparing: () => Sparing) {
  function spare(value: unknown, schema: Schema): unknown {
    if (Array.isArray(value)) {
      const { item } = findSchema(value, schema);
      return item ? value.map((each) => spare(each, item)) : value;
    }
    const { entries } = findSchema(value, schema);
    if (!entries || !isRecord(value)) return value;
    const parts = Object.entries(value).map(([name, part]) => {
      const known = entries[name];
      if (!known) return [name, undefined];
      if (!v.is(known, undefined) || (getSparing() !== 'missing' && hasRecords(known))) {
        return [name, spare(part, known)];
      }
      return [name, getSparing() === 'missing' ? undefined : disfigure(part)];
    });
    return Object.fromEntries(parts);
  }

  return <Answer>(text: string, schema: v.GenericSchema<unknown, Answer>): Answer | undefined => {
    const answer = parseAnswer(text, v.unknown());
    if (answer === undefined) return undefined;
    checkEveryField(answer, schema);
    return parseAnswer(JSON.stringify(spare(answer, schema)), schema);
  };
}

/** What schemas of any kind are made of. */
type Schema = v.GenericSchema & {
  wrapped?: Schema;
  item?: Schema;
  entries?: Record<string, Schema | undefined>;
  options?: Schema[];
};

/** The schema inside of what is optional; of several, the one that the value fits. */
function findSchema(value: unknown, schema: Schema): Schema {
  if (schema.wrapped) return findSchema(value, schema.wrapped);
  const chosen = schema.options?.find((option) => typeof option === 'object' && v.is(option, value));
  return chosen ? findSchema(value, chosen) : schema;
}

function hasRecords({ wrapped, item, entries }: Schema): boolean {
  const inner = wrapped ?? item;
  return inner ? hasRecords(inner) : entries !== undefined;
}

function disfigure(value: unknown): unknown {
  return typeof value === 'string' ? { text: value } : 'another form';
}

/** With any one field in another form, the answer is still what its type promises, or none. */
function checkEveryField(answer: unknown, schema: Schema) {
  for (const changed of disfigureEach(answer)) {
    const { success, output } = v.safeParse(schema, changed);
    if (!success) continue;
    const [read, readAgain] = [output, v.parse(schema, output)].map((value) => JSON.stringify(value));
    if (read !== readAgain) console.error(`Was taken for an answer: ${read}`);
  }
}

/** The value as often as it has fields, each time with another one in another form. Of a list, the first entry stands for all. */
function* disfigureEach(value: unknown): Generator<unknown> {
  yield disfigure(value);
  if (Array.isArray(value)) {
    const [first, ...others] = value;
    if (value.length > 0) for (const changed of disfigureEach(first)) yield [changed, ...others];
  } else if (isRecord(value)) {
    for (const name in value) {
      for (const changed of disfigureEach(value[name])) yield { ...value, [name]: changed };
    }
  }
}
