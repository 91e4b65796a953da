import { isRecord } from '@/contracts';

/**
 * What screens rely on in an answer, written as an example of it: `{ items: [{ title: '' }], meta: {} }` is a
 * record with a list of records that each have a text `title`, and with a record `meta`. `[]` is any list, `{}`
 * any record. Name no more than what would crash a screen: the server may leave out the rest, or add to it.
 */
export type AnswerShape =
  string | number | boolean | readonly AnswerShape[] | { readonly [name: string]: AnswerShape };

export function hasShape(answer: unknown, shape: AnswerShape): boolean {
  if (Array.isArray(shape)) {
    const [item] = shape;
    return Array.isArray(answer) && (item === undefined || answer.every((entry) => hasShape(entry, item)));
  }
  if (!isRecord(shape)) return typeof answer === typeof shape;
  return (
    isRecord(answer) &&
    Object.entries(shape).every(([name, part]) => hasShape(answer[name], part as AnswerShape))
  );
}
