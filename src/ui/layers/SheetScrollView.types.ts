import type { BottomSheetScrollView } from '@gorhom/bottom-sheet';
import type { ComponentProps, ReactNode } from 'react';

export type SheetScrollViewProps = ComponentProps<typeof BottomSheetScrollView> & {
  /** For a sheet with fields: stays below what scrolls. Both stay above the keyboard. */
  footer?: ReactNode;
};
