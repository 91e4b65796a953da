import { LETTER_TRACING_BOX_SIZE } from './letterGlyphs';

export type TracingPoint = readonly [x: number, y: number];
export type TracingStroke = { points: TracingPoint[]; fingerId: number };

/** Where a finger is, counted from the pad's corner. */
type Touch = { id: number; x: number; y: number };

/** A shorter move adds nothing; a longer one is divided into steps no longer than the other. */
const MIN_MOVE = 2;
const MAX_STEP = 4;

/** Where on the pad a finger is. Beside the pad, it draws along the edge. */
export function mapTouch(x: number, y: number, padWidth: number): TracingPoint {
  const scale = LETTER_TRACING_BOX_SIZE / Math.max(1, padWidth);
  const clamp = (value: number) => Math.max(0, Math.min(LETTER_TRACING_BOX_SIZE, value * scale));
  return [clamp(x), clamp(y)];
}

export function beginStrokes(strokes: TracingStroke[], touches: Touch[], padWidth: number): TracingStroke[] {
  return [
    ...strokes,
    ...touches.map(({ id, x, y }) => ({ points: [mapTouch(x, y, padWidth)], fingerId: id })),
  ];
}

/** Each finger goes on with its last stroke. One that was cleared under the finger stays cleared. */
export function extendStrokes(strokes: TracingStroke[], touches: Touch[], padWidth: number): TracingStroke[] {
  return touches.reduce((all, { id, x, y }) => {
    const current = all.findLast(({ fingerId }) => fingerId === id);
    return all.map((stroke) =>
      stroke === current
        ? { ...stroke, points: extendLine(stroke.points, mapTouch(x, y, padWidth)) }
        : stroke,
    );
  }, strokes);
}

/** The line up to a new point. Distances count from its last point, so that a slow finger gets on too. */
export function extendLine(line: TracingPoint[], [x, y]: TracingPoint): TracingPoint[] {
  const [lastX, lastY] = line.at(-1) ?? [x, y];
  const distance = Math.hypot(x - lastX, y - lastY);
  if (distance < MIN_MOVE) return line;
  const steps = Math.ceil(distance / MAX_STEP);
  const added = Array.from({ length: steps }, (_, step): TracingPoint => {
    const part = (step + 1) / steps;
    return [lastX + (x - lastX) * part, lastY + (y - lastY) * part];
  });
  return [...line, ...added];
}
