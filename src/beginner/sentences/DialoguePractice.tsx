import { useQuery } from '@tanstack/react-query';
import Lightbulb from 'lucide-react-native/icons/lightbulb';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useAsker } from '@/session/asker';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { wideColumn } from '@/ui/pageStyles';
import { QueryContent } from '@/ui/status/QueryContent';
import { TopBar } from '@/ui/TopBar';
import type { BeginnerDialogueDetail } from '../beginnerVillageRecords';
import { VillageSkeleton } from '../VillageSkeleton';
import { buildSavedSentencesQuery, useDialogueQueries } from './sentenceQueries';
import { SentencePractice } from './SentencePractice';

type DialoguePracticeProps = { releaseId: string; dialogueId: string };

export function DialoguePractice({ releaseId, dialogueId }: DialoguePracticeProps) {
  const dialogue = useQuery(useDialogueQueries(releaseId)(dialogueId));
  return (
    <>
      <TopBar title="常用句子" subtitle={dialogue.data?.topic ?? (dialogue.isError ? undefined : '')} />
      <QueryContent
        query={dialogue}
        waiting={<VillageSkeleton />}
        failure={(error) => ({ title: '对话加载失败', body: error.message, retryLabel: '重新加载' })}
      >
        {(detail) => <DialogueSentences dialogue={detail} onRefresh={dialogue.refetch} />}
      </QueryContent>
    </>
  );
}

type DialogueSentencesProps = { dialogue: BeginnerDialogueDetail; onRefresh: () => Promise<unknown> };

function DialogueSentences({ dialogue: { id, utterances }, onRefresh }: DialogueSentencesProps) {
  const sentenceIds = utterances.map((sentence) => sentence.id);
  const saved = useQuery(buildSavedSentencesQuery(useAsker(), sentenceIds));
  return (
    <SentencePractice
      listId={id}
      sentences={utterances}
      favoriteIds={saved.data}
      gateMode="all"
      onRefresh={onRefresh}
    >
      {(renderSentence) => (
        <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.content}>
          {utterances.map((sentence) => renderSentence(sentence))}
          <View style={styles.tip}>
            <Icon glyph={Lightbulb} size={20} color={colors.gold} />
            <View style={styles.tipTexts}>
              <Heading style={styles.tipTitle}>学习建议</Heading>
              <Text style={styles.tipBody}>
                先听原声，再对照中文跟读，最后录下自己的声音。熟悉表达后，尝试替换关键词进行练习。
              </Text>
            </View>
          </View>
        </ScrollView>
      )}
    </SentencePractice>
  );
}

const styles = StyleSheet.create({
  content: { ...wideColumn, paddingTop: spacing.page, paddingBottom: 48 },
  tip: {
    flexDirection: 'row',
    gap: spacing.card,
    marginHorizontal: spacing.page,
    padding: spacing.page,
    borderRadius: radii.card,
    backgroundColor: colors.goldLightest,
  },
  tipTexts: { flex: 1, gap: spacing.inline },
  tipTitle: { ...typography.cardTitle, fontWeight: '700', color: colors.greenHouse },
  tipBody: { ...typography.label, color: colors.espressoSoft },
});
