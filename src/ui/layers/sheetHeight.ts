import type { DimensionValue } from 'react-native';

/** In points, or as a share of the window's height. */
export type SheetHeight = number | `${number}%`;

type HeightRequest = {
  /** Only the first one counts. */
  snapPoints?: readonly SheetHeight[];
  frame?: { height?: DimensionValue; maxHeight?: DimensionValue };
  contentFill?: boolean;
  windowHeight: number;
  maxHeight: number;
};

/** How high a sheet stands, in points; undefined when it is as high as its content. */
export function resolveSheetHeight({
  snapPoints,
  frame,
  contentFill,
  windowHeight,
  maxHeight,
}: HeightRequest): { height: number | undefined; isFilled: boolean } {
  const requested = snapPoints?.[0] ?? readHeight(frame?.height) ?? readHeight(frame?.maxHeight);
  const isFilled = contentFill ?? requested !== undefined;
  const chosen = requested ?? (isFilled ? '88%' : undefined);
  if (chosen === undefined) return { isFilled, height: undefined };

  const height = typeof chosen === 'number' ? chosen : (parseFloat(chosen) / 100) * windowHeight;
  // Whole points: the content scrolls only while the sheet stands at exactly its height.
  return { isFilled, height: Math.round(Math.min(Math.max(height, 0), maxHeight)) };
}

function readHeight(value: DimensionValue | undefined): SheetHeight | undefined {
  const isHeight = typeof value === 'number' || (typeof value === 'string' && value.endsWith('%'));
  return isHeight ? (value as SheetHeight) : undefined;
}
