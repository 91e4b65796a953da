import { BottomSheetScrollView } from '@gorhom/bottom-sheet';

import type { SheetScrollViewProps } from './SheetScrollView.types';

export function SheetScrollView({ footer, ...page }: SheetScrollViewProps) {
  return (
    <>
      <BottomSheetScrollView {...page} />
      {footer}
    </>
  );
}
