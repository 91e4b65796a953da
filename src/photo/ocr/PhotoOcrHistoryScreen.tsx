import ScanText from 'lucide-react-native/icons/scan-text';
import { useEffect, useState } from 'react';
import { StyleSheet, Text } from 'react-native';

import { useAppRouter } from '@/platform/router';
import { deleteOcrHistoryEntry, loadOcrHistory, type OcrHistoryEntry } from '@/storage/photoOcrHistory';
import { colors, spacing, typography } from '@/ui/designTokens';
import { PageStatus } from '@/ui/status/PageStatus';
import { HistoryList, HistoryRow } from '../HistoryList';
import { formatHistoryTime, previewText } from '../historyRows';

const PREVIEW_LENGTH = 80;

/** The texts that this phone has recognised, whoever was signed in. */
export function PhotoOcrHistoryScreen() {
  const router = useAppRouter();
  const [entries, setEntries] = useState<OcrHistoryEntry[]>();
  useEffect(() => {
    loadOcrHistory().then(setEntries, () => setEntries([]));
  }, []);

  async function forget({ id }: OcrHistoryEntry) {
    await deleteOcrHistoryEntry(id);
    setEntries((present) => present?.filter((entry) => entry.id !== id));
  }

  return (
    <HistoryList
      title="识别历史"
      waitingLabel="正在加载识别历史"
      entries={entries}
      empty={<PageStatus icon={ScanText} title="暂无识别记录" />}
      renderEntry={(entry) => (
        <HistoryRow
          deleteLabel="删除"
          // An entry that can't be deleted stays in the list.
          onDelete={() => void forget(entry).catch(() => {})}
          onPress={() =>
            router.push({
              pathname: '/photo-ocr-result',
              params: {
                text: entry.recognizedText,
                sourceLanguage: entry.sourceLanguage,
                skipHistorySave: '1',
              },
            })
          }
        >
          <Text style={styles.time}>{formatHistoryTime(entry.createdAt)}</Text>
          <Text numberOfLines={2} style={styles.preview}>
            {previewText(entry.recognizedText, PREVIEW_LENGTH)}
          </Text>
        </HistoryRow>
      )}
    />
  );
}

const styles = StyleSheet.create({
  time: { ...typography.meta, color: colors.espressoSoft },
  preview: { ...typography.cardTitle, marginTop: spacing.inline, color: colors.espresso },
});
