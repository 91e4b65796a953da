/*
 * Looks a word up by query text, stable key or both, picks the entry that is meant from the
 * answer, and shows it with its AI explanation, vocabulary toggle and correction dialog. The key
 * of the picked entry feeds those three; until there is one, the requested key stands in. The
 * frame then shows a loading card, a failure, the word, or a notice that it wasn't found or wasn't
 * asked for.
 */
import { useQuery } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';

import { useOnceSessionKnown } from '@/session/useOnceSessionKnown';
import { colors, radii } from '@/ui/designTokens';
import { PageStatus } from '@/ui/status/PageStatus';
import { QueryContent } from '@/ui/status/QueryContent';
import { ContentCorrectionDialog } from '../correction/ContentCorrectionDialog';
import { useContentCorrection } from '../correction/useContentCorrection';
import { DetailColumn, DetailFrame, type DetailScrollMode } from '../DetailFrame';
import type { DictionaryDetailRouteParams } from '../dictionaryDetailParams';
import { getPartOfSpeechLabel } from '../entryTexts/grammarLabels';
import { useVocabToggle } from '../vocabBook/useVocabToggle';
import { GrammarResultBlock } from './GrammarResultBlock';
import { LoadingCard } from './LoadingCard';
import { selectWordDetail } from './selectWordDetail';
import { useAiExplanation } from './useAiExplanation';
import { buildWordDetailQuery } from './wordDetailQueries';

type DictionaryDetailContentProps = {
  /**
   * Any of the parameters may be missing; the page asks for at least a query or a stable key.
   */
  params: Partial<DictionaryDetailRouteParams>;
  enableAiExplanation?: boolean;
  scrollMode?: DetailScrollMode;
  /** Stands above the word. */
  banner?: ReactNode;
};

/** Finds the word that is meant and shows it. */
export function DictionaryDetailContent({
  params,
  enableAiExplanation = true,
  scrollMode = 'page',
  banner,
}: DictionaryDetailContentProps) {
  // Trimming turns a parameter of blanks into an empty string, which counts as missing below.
  const q = params.q?.trim() ?? '';
  const requestedKey = params.wordStableKey?.trim() ?? '';
  // Hooks must run in the same order on each render, so this is called even when both values are
  // empty.
  const answer = useQuery(buildWordDetailQuery(q, requestedKey));
  // The trimmed values come after the spread so that they replace the raw ones.
  const selected =
    answer.data && selectWordDetail(answer.data, { ...params, q, wordStableKey: requestedKey });
  const detail = selected?.detail;
  // This can change once the answer arrives: a search by text alone starts with '' and moves to
  // the key of the entry found. The hooks below follow it.
  const selectedKey = detail?.wordStableKey ?? requestedKey;

  const aiExplanation = useAiExplanation({
    isEnabled: enableAiExplanation,
    wordStableKey: selectedKey,
    q,
    requestedKey,
  });
  const vocab = useVocabToggle('word', selectedKey);
  const correction = useContentCorrection();

  // With no key there is no target for a correction, so nothing opens. If the entry isn't at hand,
  // the key itself serves as the preview.
  const reportCorrection = useOnceSessionKnown(() => {
    if (!selectedKey) return;
    correction.open({
      target: { type: 'dictionaryWord', wordStableKey: selectedKey },
      entryMode: 'dictionaryDetail',
      preview: detail ? [detail.lemma, getPartOfSpeechLabel(detail.partOfSpeech)].join(' · ') : selectedKey,
    });
  });

  // Shown only if the selection reports an inflected form, to explain why the headline differs
  // from what was looked up.
  const notice = detail && selected.inflectedForm && (
    <InflectedFormNotice form={selected.inflectedForm} lemma={detail.lemma} />
  );
  // The key on GrammarResultBlock remounts it for another word, so no local state carries over. A
  // blank lookupForm falls back to the query, and word actions are on in 'page' mode only. The
  // dialog sits outside the frame and stays mounted whatever the frame shows.
  return (
    <>
      <DetailFrame scrollMode={scrollMode} notice={notice}>
        {q || requestedKey ? (
          <QueryContent
            query={answer}
            waiting={
              <DetailColumn scrollMode={scrollMode}>
                <LoadingCard title="正在加载词条" text="正在读取基础信息和结构化词形表。" />
              </DetailColumn>
            }
            failure={{
              title: 'API 查询失败',
              body: '请确认 API 服务已启动，并且构建设置中的 API 地址指向 /api/v1。',
            }}
          >
            {() =>
              detail ? (
                <DetailColumn scrollMode={scrollMode}>
                  {banner}
                  <GrammarResultBlock
                    key={selectedKey}
                    detail={detail}
                    lookupForm={params.lookupForm?.trim() || q}
                    enableWordActions={scrollMode === 'page'}
                    aiExplanation={aiExplanation}
                    vocab={vocab}
                    onReportCorrection={reportCorrection}
                  />
                </DetailColumn>
              ) : (
                <PageStatus title="未找到词条详情" body="词库没有返回这个词条的详情。" />
              )
            }
          </QueryContent>
        ) : (
          <PageStatus title="缺少查询词" body="没有收到要查看的词条。" />
        )}
      </DetailFrame>
      <ContentCorrectionDialog {...correction.dialogProps} />
    </>
  );
}

function InflectedFormNotice({ form, lemma }: { form: string; lemma: string }) {
  return <Text style={styles.notice}>{`「${form}」的原形是「${lemma}」`}</Text>;
}

const styles = StyleSheet.create({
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
