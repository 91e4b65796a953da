import { Image } from 'expo-image';
import Camera from 'lucide-react-native/icons/camera';
import { StyleSheet, Text, View } from 'react-native';

import { useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { PageStatus } from '@/ui/status/PageStatus';
import { HistoryList, HistoryRow } from '../HistoryList';
import { formatHistoryTime } from '../historyRows';
import { getQuestionTypeLabel } from './solvedQuestion';
import { usePhotoSolverHistory } from './usePhotoSolverHistory';

/** The photographed questions of the learner who is signed in. */
export function PhotoSolverHistoryScreen() {
  const router = useAppRouter();
  const { records, forget } = usePhotoSolverHistory(useAsker());
  return (
    <HistoryList
      title="解题历史"
      waitingLabel="正在加载拍照解题历史"
      entries={records}
      empty={<PageStatus icon={Camera} title="暂无拍照解题记录" body="拍照或选择图片解题后会保存在这里。" />}
      renderEntry={(record) => {
        const { imageUri, createdAt, task } = record;
        return (
          <HistoryRow
            deleteLabel="删除解题记录"
            onDelete={() => forget(record)}
            onPress={() =>
              router.push({
                pathname: '/photo-solver-result',
                params: { jobId: task.jobId, result: JSON.stringify(task), historyImageUri: imageUri },
              })
            }
          >
            <View style={styles.entry}>
              <Image
                source={{ uri: imageUri }}
                accessibilityLabel="题目图片"
                contentFit="cover"
                // The cache's copy would outlive the record.
                cachePolicy="none"
                style={styles.picture}
              />
              <View style={styles.texts}>
                <View style={styles.top}>
                  <Text style={styles.type}>{getQuestionTypeLabel(task.result.questionType)}</Text>
                  <Text style={styles.time}>{formatHistoryTime(createdAt)}</Text>
                </View>
                <Text numberOfLines={2} style={styles.answer}>
                  {task.result.answerSummary}
                </Text>
                <Text numberOfLines={1} style={styles.source}>
                  {task.result.recognizedText}
                </Text>
              </View>
            </View>
          </HistoryRow>
        );
      }}
    />
  );
}

const styles = StyleSheet.create({
  entry: { flexDirection: 'row', gap: spacing.card },
  picture: { width: 68, height: 68, backgroundColor: colors.ceramic, borderRadius: radii.control },
  texts: { flex: 1, gap: 2 },
  top: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: spacing.group },
  type: { ...typography.label, color: colors.greenQuiet, fontWeight: '700' },
  time: { ...typography.meta, color: colors.espressoSoft },
  answer: { ...typography.body, color: colors.espresso, fontWeight: '600' },
  source: { ...typography.meta, color: colors.espressoSoft },
});
