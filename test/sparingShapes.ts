import { isRecord } from '@/contracts';
import type { AnswerShape } from '@/session/answerShape';

/**
 * In place of `parseAnswer`: every answer comes as from a server that leaves out whatever it may. The shapes say what
 * that is, so a new answer takes part by itself.
 *
 * - "missing": optional parts aren't there, nor is anything that no shape names.
 * - "null": the same within those parts, for what a page shows of half of them; and there is a null in every place.
 */
import type { Sparing } from './sparingServer';

type ShapeModule = typeof import('@/session/answerShape');

export function createSparingShapeParser(
  { OptionalPart, parseAnswer }: ShapeModule,
  getSparing: () => Sparing,
) {
  const mayBeMissing = (shape: unknown) =>
    shape === undefined ||
    shape instanceof OptionalPart ||
    (typeof shape === 'function' && shape(undefined) !== undefined);

  function spare(value: unknown, shape: unknown): unknown {
    if (Array.isArray(shape))
      return Array.isArray(value) ? value.map((each) => spare(each, shape[0])) : value;
    if (typeof shape !== 'object' || !isRecord(value)) return value;
    const parts = Object.entries(value).map(([name, part]) => {
      const known = (shape as Record<string, unknown>)[name];
      if (!mayBeMissing(known)) return [name, spare(part, known)];
      if (getSparing() === 'missing') return [name, undefined];
      const inner = known instanceof OptionalPart ? known.shape : undefined;
      return [name, hasRecords(inner) ? spare(part, inner) : null];
    });
    return Object.fromEntries(parts);
  }

  return <Answer>(text: string, shape: AnswerShape<Answer>): Answer | undefined => {
    try {
      return parseAnswer(JSON.stringify(spare(JSON.parse(text), shape)), shape);
    } catch {
      return parseAnswer(text, shape);
    }
  };
}

function hasRecords(shape: unknown): boolean {
  return Array.isArray(shape) ? hasRecords(shape[0]) : typeof shape === 'object';
}
