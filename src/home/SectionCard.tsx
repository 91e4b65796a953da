import { Image, Pressable, StyleSheet, Text, View, type ViewProps } from 'react-native';
import { colors, pressedLooks, radii, shadows, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import type { HomeToolEntry } from '@/ui/toolCatalogue';
import { toolPictures } from './toolPictures';
import type { SelectTool } from './useToolSelection';

type SectionCardProps = {
  title: string;
  items: readonly HomeToolEntry[];
  onSelect: SelectTool;
  onLayout?: ViewProps['onLayout'];
};

/** A group of tools, four in a row. */
export function SectionCard({ title, items, onSelect, onLayout }: SectionCardProps) {
  return (
    <View onLayout={onLayout} style={styles.card}>
      <Heading style={styles.title}>{title}</Heading>
      <View style={styles.grid}>
        {items.map((entry) => (
          <Pressable
            key={entry.title}
            role="button"
            aria-label={entry.title}
            onPress={() => onSelect(entry)}
            style={({ pressed }) => [styles.tile, pressed && styles.pressed]}
          >
            <Image source={toolPictures[entry.picture]} style={styles.picture} />
            <Text numberOfLines={2} style={styles.label}>
              {entry.title}
            </Text>
          </Pressable>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: spacing.card,
    paddingVertical: spacing.page,
    backgroundColor: colors.foam,
    borderRadius: radii.sheet,
    ...shadows.card,
  },
  title: {
    ...typography.sectionTitle,
    paddingHorizontal: spacing.page,
    color: colors.greenHouse,
    fontWeight: 'bold',
  },
  grid: { flexDirection: 'row', flexWrap: 'wrap', rowGap: spacing.page },
  tile: { alignItems: 'center', gap: spacing.group, width: '25%', paddingHorizontal: 2 },
  pressed: pressedLooks.shrunk,
  picture: { width: 56, height: 56 },
  label: { ...typography.label, color: colors.espresso, fontWeight: '500', textAlign: 'center' },
});
