import { useQuery } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { colors, radii } from '@/ui/designTokens';
import { ListStatusCard, RetryButton } from '@/ui/ListStatusCard';
import { ContentCorrectionDialog } from '../correction/ContentCorrectionDialog';
import { useContentCorrection } from '../correction/useContentCorrection';
import type { DictionaryDetailRouteParams } from '../dictionarySearchSelections';
import { getPartOfSpeechLabel } from '../grammarLabels';
import { useVocabToggle } from '../useVocabToggle';
import { GrammarResultBlock } from './GrammarResultBlock';
import { selectWordDetail } from './selectWordDetail';
import { useAiExplanation } from './useAiExplanation';
import { buildWordDetailQuery } from './wordDetailQueries';

type DictionaryDetailContentProps = {
  params: Partial<DictionaryDetailRouteParams>;
  enableAiExplanation?: boolean;
  contentBottomPadding?: number;
  /** False inside a sheet, which scrolls. */
  scroll?: boolean;
  /** A sheet has margins of its own and a close button at its upper right. */
  scrollMode?: 'page' | 'sheet';
};

/** Finds the word that is meant and shows it. */
export function DictionaryDetailContent({
  params,
  enableAiExplanation = true,
  contentBottomPadding = 48,
  scroll = true,
  scrollMode = 'page',
}: DictionaryDetailContentProps) {
  const q = params.q?.trim() ?? '';
  const requestedKey = params.wordStableKey?.trim() ?? '';
  const answer = useQuery(buildWordDetailQuery(q, requestedKey));
  const selected =
    answer.data && selectWordDetail(answer.data, { ...params, q, wordStableKey: requestedKey });
  const detail = selected?.detail;
  const selectedKey = detail?.wordStableKey ?? requestedKey;

  const aiExplanation = useAiExplanation({
    isEnabled: enableAiExplanation,
    wordStableKey: selectedKey,
    q,
    requestedKey,
  });
  const vocab = useVocabToggle('word', selectedKey);
  const correction = useContentCorrection();

  const isSheet = scrollMode === 'sheet';
  const notice =
    detail && selected.inflectedForm ? `「${selected.inflectedForm}」的原形是「${detail.lemma}」` : '';

  function reportCorrection() {
    if (!selectedKey) return;
    correction.open({
      target: { type: 'dictionaryWord', wordStableKey: selectedKey },
      entryMode: 'dictionaryDetail',
      preview: detail ? [detail.lemma, getPartOfSpeechLabel(detail.partOfSpeech)].join(' · ') : selectedKey,
    });
  }

  return (
    <>
      <Frame scroll={scroll} isSheet={isSheet} paddingBottom={contentBottomPadding}>
        {isSheet && notice ? (
          <View style={styles.sheetHead}>
            <InflectedFormNotice text={notice} />
          </View>
        ) : null}
        {detail ? (
          <>
            {!isSheet && notice ? <InflectedFormNotice text={notice} /> : null}
            <GrammarResultBlock
              key={selectedKey}
              detail={detail}
              lookupForm={params.lookupForm?.trim() || q}
              enableWordActions={!isSheet}
              aiExplanation={aiExplanation}
              vocab={vocab}
              onReportCorrection={reportCorrection}
            />
          </>
        ) : (
          <ListStatusCard
            {...describeAbsence({ isAsked: Boolean(q || requestedKey), ...answer })}
            action={answer.isError && <RetryButton onPress={() => void answer.refetch()} />}
          />
        )}
      </Frame>
      <ContentCorrectionDialog {...correction.dialogProps} />
    </>
  );
}

type Absence = { isAsked: boolean; isPending: boolean; isPaused: boolean; isError: boolean };

/** Why there is no word to show. */
function describeAbsence({ isAsked, isPending, isPaused, isError }: Absence) {
  if (!isAsked) return { title: '缺少查询词', body: '没有收到要查看的词条。' };
  // A server that can't be reached keeps the question waiting.
  if (isError || isPaused) {
    return {
      title: 'API 查询失败',
      body: '请确认 API 服务已启动，并且 EXPO_PUBLIC_API_BASE_URL 指向 /api/v1。',
    };
  }
  if (isPending) return { title: '正在加载词条', body: '正在读取基础信息和结构化词形表。' };
  return { title: '未找到词条详情', body: '词库没有返回这个词条的详情。' };
}

type FrameProps = { scroll: boolean; isSheet: boolean; paddingBottom: number; children: ReactNode };

function Frame({ scroll, isSheet, paddingBottom, children }: FrameProps) {
  const layout = [isSheet ? styles.sheet : styles.page, { paddingBottom }];
  if (!scroll) return <View style={layout}>{children}</View>;
  return (
    <ScrollView
      bounces={false}
      keyboardShouldPersistTaps="handled"
      nestedScrollEnabled
      contentContainerStyle={layout}
    >
      {children}
    </ScrollView>
  );
}

function InflectedFormNotice({ text }: { text: string }) {
  return <Text style={styles.notice}>{text}</Text>;
}

const styles = StyleSheet.create({
  page: { gap: 14, paddingHorizontal: 18, paddingTop: 14 },
  sheet: { gap: 8, paddingHorizontal: 4, paddingTop: 2 },
  /** Leaves room for the sheet's close button. */
  sheetHead: { justifyContent: 'center', minHeight: 50, paddingRight: 56 },
  notice: {
    paddingHorizontal: 12,
    paddingVertical: 10,
    borderRadius: radii.control,
    backgroundColor: colors.greenSoft,
    fontSize: 13,
    lineHeight: 19,
    fontWeight: '800',
    color: colors.greenHouse,
  },
});
