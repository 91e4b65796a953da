import { LETTER_TRACING_BOX_SIZE } from './letterGlyphs';

export type TracingPoint = readonly [x: number, y: number];
export type TracingStroke = TracingPoint[];

/** A shorter move adds nothing; a longer one is divided into steps no longer than the other. */
const MIN_MOVE = 2;
const MAX_STEP = 4;

/** Where on the pad a finger is. Beside the pad, it draws along the edge. */
export function mapTouch(x: number, y: number, padWidth: number): TracingPoint {
  const scale = LETTER_TRACING_BOX_SIZE / Math.max(1, padWidth);
  const clamp = (value: number) => Math.max(0, Math.min(LETTER_TRACING_BOX_SIZE, value * scale));
  return [clamp(x), clamp(y)];
}

/** The stroke up to a new point. Distances count from its last point, so that a slow finger gets on too. */
export function extendStroke(stroke: TracingStroke, [x, y]: TracingPoint): TracingStroke {
  const [lastX, lastY] = stroke.at(-1) ?? [x, y];
  const distance = Math.hypot(x - lastX, y - lastY);
  if (distance < MIN_MOVE) return stroke;
  const steps = Math.ceil(distance / MAX_STEP);
  const added = Array.from({ length: steps }, (_, step): TracingPoint => {
    const part = (step + 1) / steps;
    return [lastX + (x - lastX) * part, lastY + (y - lastY) * part];
  });
  return [...stroke, ...added];
}
