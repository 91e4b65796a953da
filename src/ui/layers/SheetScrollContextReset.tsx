import type { ComponentType, Context, PropsWithChildren } from 'react';
import { Modal, ScrollView } from 'react-native';

// React Native resets both for its own Modal and keeps them here, out of its types.
const { Context: ListContextReset } = Modal as unknown as { Context: ComponentType<PropsWithChildren> };
const { Context: ScrollContext } = ScrollView as unknown as { Context: Context<unknown> };

/** Lists inside the sheet scroll by themselves, even when the sheet is written inside another list. */
export function SheetScrollContextReset({ children }: PropsWithChildren) {
  return (
    <ListContextReset>
      <ScrollContext value={null}>{children}</ScrollContext>
    </ListContextReset>
  );
}
