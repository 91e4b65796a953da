import { View } from 'react-native';
import { spacing } from '@/ui/designTokens';
import { ListPageSkeleton } from '@/ui/lists/ListPageSkeleton';
import { wideColumn } from '@/ui/pageStyles';

/** Stands where a page's list will be. */
export function VillageSkeleton() {
  return (
    <View style={{ ...wideColumn, padding: spacing.page }}>
      <ListPageSkeleton accessibilityLabel="正在加载新手村内容…" />
    </View>
  );
}
