import { useEffect, useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';

import { loadOcrHistory, type OcrHistoryEntry } from '@/storage/photoOcrHistory';
import { AppBottomSheet } from '@/ui/layers/AppBottomSheet';
import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { formatHistoryTime, previewText } from '../historyRows';

const PREVIEW_LENGTH = 60;

type OcrHistoryPickerProps = {
  visible: boolean;
  onClose: () => void;
  onSelect: (entry: OcrHistoryEntry) => void;
};

/** Texts that this phone has recognised on photos, to be translated again. */
export function OcrHistoryPicker({ visible, onClose, onSelect }: OcrHistoryPickerProps) {
  return (
    <AppBottomSheet label="识别历史" visible={visible} onClose={onClose}>
      <Heading style={styles.title}>识别历史</Heading>
      <HistoryEntries onSelect={onSelect} />
    </AppBottomSheet>
  );
}

function HistoryEntries({ onSelect }: Pick<OcrHistoryPickerProps, 'onSelect'>) {
  const [entries, setEntries] = useState<OcrHistoryEntry[]>();
  useEffect(() => {
    loadOcrHistory().then(setEntries, () => setEntries([]));
  }, []);

  if (!entries) return <ActivityIndicator color={colors.greenQuiet} style={styles.place} />;
  if (entries.length === 0) return <Text style={[styles.place, styles.empty]}>暂无识别记录</Text>;
  return (
    <View style={styles.entries}>
      {entries.map((entry) => (
        <Pressable
          key={entry.id}
          role="button"
          onPress={() => onSelect(entry)}
          style={({ pressed }) => [styles.entry, pressed && styles.pressed]}
        >
          <Text style={styles.time}>{formatHistoryTime(entry.createdAt)}</Text>
          <Text numberOfLines={2} style={styles.preview}>
            {previewText(entry.recognizedText, PREVIEW_LENGTH)}
          </Text>
        </Pressable>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  title: { ...typography.sectionTitle, color: colors.greenHouse, fontWeight: '700' },
  place: { paddingVertical: 48 },
  empty: { ...typography.body, color: colors.espressoSoft, textAlign: 'center' },
  entries: { gap: spacing.group, marginTop: spacing.page },
  entry: {
    gap: spacing.inline,
    padding: spacing.card,
    backgroundColor: colors.foam,
    borderColor: colors.clayLine,
    borderRadius: radii.card,
    borderWidth: 1,
  },
  pressed: pressedLooks.faded,
  time: { ...typography.meta, color: colors.espressoSoft },
  preview: { ...typography.cardTitle, color: colors.espresso },
});
