import AppWindow from 'lucide-react-native/icons/app-window';
import { useSyncExternalStore } from 'react';
import { areDatabasesHeldElsewhere, subscribeDatabasesHeldElsewhere } from '@/platform/storage/databaseClaim';
import { Layer } from '@/ui/layers/LayerHost';
import { PlainNotice } from '../PlainNotice';

/** Covers a second browser tab, whose local data waits until the first one closes. */
export function OpenElsewhereNotice() {
  const isOpenElsewhere = useSyncExternalStore(subscribeDatabasesHeldElsewhere, areDatabasesHeldElsewhere);
  if (!isOpenElsewhere) return null;
  return (
    <Layer kind="dialog">
      <PlainNotice
        glyph={AppWindow}
        title="沐澜语舍已在另一个标签页打开"
        text="关闭那个标签页后，这里会自动继续。"
      />
    </Layer>
  );
}
