import Trash2 from 'lucide-react-native/icons/trash-2';
import type { PropsWithChildren, ReactNode } from 'react';
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { colors, pressedLooks, spacing } from '@/ui/designTokens';
import { IconButton } from '@/ui/IconButton';
import { ListPageSkeleton } from '@/ui/lists/ListPageSkeleton';
import { cardFrame, pageStyles, wideColumn } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';

type HistoryListProps<Entry> = {
  title: string;
  waitingLabel: string;
  /** None until they are read. */
  entries: Entry[] | undefined;
  empty: ReactNode;
  renderEntry: (entry: Entry) => ReactNode;
};

/** What this phone has kept, the newest first: fifty at most, so all of them are drawn. */
export function HistoryList<Entry extends { id: string }>({
  title,
  waitingLabel,
  entries,
  empty,
  renderEntry,
}: HistoryListProps<Entry>) {
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={pageStyles.page}>
      <TopBar title={title} />
      <ScrollView
        contentContainerStyle={[
          styles.content,
          // The card in the list's place has a margin of its own.
          entries?.length !== 0 && styles.inset,
          { paddingBottom: bottom + spacing.major },
        ]}
      >
        {!entries && <ListPageSkeleton rows={4} accessibilityLabel={waitingLabel} />}
        {entries?.length === 0 && empty}
        {entries && entries.length > 0 && (
          <View style={styles.card}>
            {entries.map((entry, place) => (
              <View key={entry.id} style={place > 0 && styles.divided}>
                {renderEntry(entry)}
              </View>
            ))}
          </View>
        )}
      </ScrollView>
    </View>
  );
}

type HistoryRowProps = PropsWithChildren<{ deleteLabel: string; onPress: () => void; onDelete: () => void }>;

/** Opens what was kept; the bin at its end forgets it. */
export function HistoryRow({ deleteLabel, onPress, onDelete, children }: HistoryRowProps) {
  return (
    <View style={styles.row}>
      <Pressable
        role="button"
        onPress={onPress}
        style={({ pressed }) => [styles.entry, pressed && styles.pressed]}
      >
        {children}
      </Pressable>
      <IconButton look="faint" glyph={Trash2} icon={{ size: 19 }} label={deleteLabel} onPress={onDelete} />
    </View>
  );
}

const styles = StyleSheet.create({
  content: { ...wideColumn, flexGrow: 1, paddingTop: spacing.page },
  inset: { paddingHorizontal: spacing.page },
  card: { ...cardFrame, overflow: 'hidden' },
  divided: { borderTopColor: colors.clayLine, borderTopWidth: StyleSheet.hairlineWidth },
  row: { flexDirection: 'row', alignItems: 'center', paddingRight: spacing.group },
  entry: { flex: 1, padding: spacing.page, paddingRight: spacing.group },
  pressed: pressedLooks.tinted,
});
