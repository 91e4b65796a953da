import { useQuery } from '@tanstack/react-query';
import Bookmark from 'lucide-react-native/icons/bookmark';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { useAppLocalSearchParams, useAppRouter } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { AppButton } from '@/ui/AppButton';
import { colors, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { PageStatus } from '@/ui/status/PageStatus';
import { pageStyles, wideColumn } from '@/ui/pageStyles';
import { QueryContent } from '@/ui/status/QueryContent';
import { useServerSilence } from '@/ui/status/useServerSilence';
import { SelectableBodyText } from '@/ui/text/StaticSelectableText';
import { TopBar } from '@/ui/TopBar';
import { CardShell } from '../wordDetail/cards';
import { GrammarExamples } from './GrammarExamples';
import { buildGrammarPointQuery, buildNextGrammarPointQuery } from './grammarGuideQueries';
import type { GrammarGuidePoint } from './grammarGuideRecords';
import { holdEndings } from './holdEndings';
import { listCoreRules } from './listCoreRules';
import { useGrammarFavorite } from './useGrammarFavorite';

/** One grammar point: its rules, what matters most, and examples to hear. */
export function GrammarGuideDetailScreen() {
  const { id } = useAppLocalSearchParams();
  const pointId = typeof id === 'string' ? id : '';
  const answer = useQuery(buildGrammarPointQuery(useAsker(), pointId));
  const point = answer.data?.point;
  const favorite = useGrammarFavorite();
  const serverSilence = useServerSilence();
  const isOnItsWay = answer.isPending && pointId !== '' && !serverSilence;

  return (
    <View style={pageStyles.page}>
      <TopBar
        title={point?.title ?? '语法讲解'}
        subtitle={[point?.code, point?.chapter].filter(Boolean).join(' · ') || (isOnItsWay ? '' : undefined)}
        actions={
          point && [
            {
              key: 'favorite',
              label: point.isFavorite ? '取消收藏' : '收藏本节',
              icon: <FavoriteMark isSet={point.isFavorite} isChanging={favorite.isChanging} />,
              onPress: () => favorite.toggle(point),
            },
          ]
        }
      />
      {pointId === '' ? (
        <PageStatus title="缺少知识点" body="没有收到要查看的语法知识点。" />
      ) : (
        <QueryContent
          query={answer}
          // Its mark may be wrong by now.
          failureCoversContent
          waiting={{ title: '正在加载讲解', body: '请稍候，正在读取知识点详情。' }}
          failure={{ title: '讲解加载失败', body: '这个知识点可能尚未发布，或当前网络无法访问。' }}
        >
          {(loaded) => (
            <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.content}>
              <GrammarPoint point={loaded.point} />
            </ScrollView>
          )}
        </QueryContent>
      )}
    </View>
  );
}

function FavoriteMark({ isSet, isChanging }: { isSet: boolean; isChanging: boolean }) {
  return (
    <View style={isChanging && styles.changing}>
      <Icon
        glyph={Bookmark}
        size={21}
        color={isSet ? colors.gold : colors.greenHouse}
        fill={isSet ? colors.gold : 'none'}
      />
    </View>
  );
}

function GrammarPoint({ point }: { point: GrammarGuidePoint }) {
  return (
    <View style={styles.blocks}>
      <CardShell>
        <Heading style={styles.label}>核心规则</Heading>
        {listCoreRules(point.coreRules).map((rule, place) => (
          <View key={place} style={styles.rule}>
            <Text style={styles.number}>{`${place + 1}.`}</Text>
            <SelectableBodyText text={holdEndings(rule)} style={styles.ruleText} />
          </View>
        ))}
      </CardShell>
      <CardShell>
        <Heading style={styles.label}>讲解重点</Heading>
        <SelectableBodyText text={holdEndings(point.explanation)} style={styles.explanation} />
      </CardShell>
      <GrammarExamples point={point} />
      <WaysOn pointId={point.id} />
    </View>
  );
}

function WaysOn({ pointId }: { pointId: string }) {
  const router = useAppRouter();
  const { data: next } = useQuery(buildNextGrammarPointQuery(useAsker(), pointId));
  return (
    <View style={styles.waysOn}>
      <AppButton
        flex
        tone="gold"
        label="练习"
        onPress={() => router.push({ pathname: '/grammar-guide-quiz', params: { id: pointId } })}
      />
      <AppButton
        flex
        tone="gold"
        label={next === null ? '最后一节' : '下一节'}
        disabled={!next}
        onPress={() => next && router.push({ pathname: '/grammar-guide-detail', params: { id: next.id } })}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  content: { ...wideColumn, flexGrow: 1, paddingBottom: 40 },
  changing: { opacity: 0.4 },
  blocks: { gap: spacing.card, padding: spacing.page },
  label: { ...typography.label, fontWeight: '700', color: colors.greenQuiet },
  rule: { flexDirection: 'row', gap: spacing.group },
  number: { minWidth: 20, fontSize: 15, lineHeight: 24, fontWeight: '700', color: colors.gold },
  ruleText: { flex: 1, fontSize: 15, lineHeight: 24, color: colors.espresso },
  explanation: { fontSize: 15, lineHeight: 25, color: colors.espresso },
  waysOn: { flexDirection: 'row', gap: spacing.card, marginTop: spacing.inline },
});
