import { useQuery } from '@tanstack/react-query';
import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useAppLocalSearchParams, useAppRouter } from '@/platform/router';
import { type SignedInLearner, useAsker } from '@/session/asker';
import { AppButton } from '@/ui/AppButton';
import { colors, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { PageStatus } from '@/ui/status/PageStatus';
import { wideColumn } from '@/ui/pageStyles';
import { QueryContent } from '@/ui/status/QueryContent';
import { TopBar } from '@/ui/TopBar';
import { buildGrammarQuizQuery } from './grammarGuideQueries';
import type { GrammarGuideQuiz } from './grammarGuideRecords';
import { GrammarQuestionCard } from './GrammarQuestionCard';
import { useGrammarAnswers } from './useGrammarAnswers';

/** The exercises of one grammar point, question by question. */
export function GrammarGuideQuizScreen() {
  const { id } = useAppLocalSearchParams();
  const pointId = typeof id === 'string' ? id : '';
  const asker = useAsker();
  const quiz = useQuery(buildGrammarQuizQuery(asker, pointId));

  return (
    <View style={styles.screen}>
      <TopBar variant="dark" title="语法练习" />
      {pointId === '' ? (
        <PageStatus tone="dark" title="缺少知识点" body="没有收到要练习的语法知识点。" />
      ) : asker.accessToken === null ? (
        <NoQuestions />
      ) : (
        <QueryContent
          tone="dark"
          query={quiz}
          waiting={{ title: '正在准备题目', body: '请稍候，正在读取 5 道选择题。' }}
          failure={{ title: '题目加载失败', body: '这个知识点可能尚未发布，或当前网络无法访问。' }}
        >
          {(answer) =>
            asker.accessToken && answer.questions.length > 0 ? (
              <Quiz key={asker.userId} learner={asker} pointId={pointId} quiz={answer} />
            ) : (
              <NoQuestions />
            )
          }
        </QueryContent>
      )}
    </View>
  );
}

function NoQuestions() {
  return <PageStatus tone="dark" title="暂无题目" body="这个知识点还没有可用练习。" />;
}

type QuizProps = { learner: SignedInLearner; pointId: string; quiz: GrammarGuideQuiz };

function Quiz({ learner, pointId, quiz: { point, questions } }: QuizProps) {
  const router = useAppRouter();
  const { bottom } = useSafeAreaInsets();
  const { getResult, submit, isSubmitting } = useGrammarAnswers(learner, pointId);
  const [index, setIndex] = useState(0);
  const [choice, setChoice] = useState<Record<'questionId' | 'optionId', string | number>>();

  const lastIndex = questions.length - 1;
  const question = questions[Math.min(index, lastIndex)]!;
  const { questionId } = question;
  const result = getResult(question);
  const chosenOptionId = choice?.questionId === questionId ? choice.optionId : undefined;
  const goTo = (next: number) => {
    setIndex(next);
    setChoice(undefined);
  };

  return (
    <ScrollView
      key={questionId} // Each question begins at its top.
      contentContainerStyle={[styles.quiz, { paddingBottom: Math.max(bottom + 10, 20) }]}
    >
      <View style={styles.head}>
        <Text style={styles.point}>{[point.code, point.title].filter(Boolean).join(' · ')}</Text>
        <Heading style={styles.number}>{`第 ${index + 1}/${questions.length} 题`}</Heading>
      </View>
      <GrammarQuestionCard
        question={question}
        result={result}
        chosenOptionId={chosenOptionId}
        onChoose={(optionId) => setChoice({ questionId, optionId })}
      />
      <View style={styles.footer}>
        <AppButton
          flex
          tone="light"
          label="上一题"
          leftIcon={<Icon glyph={ChevronLeft} size={18} color={colors.greenHouse} />}
          disabled={index === 0}
          onPress={() => goTo(index - 1)}
        />
        {!result ? (
          <AppButton
            flex
            tone="gold"
            label="提交答案"
            loading={isSubmitting}
            loadingLabel="提交中"
            disabled={!chosenOptionId}
            onPress={() => chosenOptionId && submit({ questionId, selectedOptionId: chosenOptionId })}
          />
        ) : index < lastIndex ? (
          <AppButton
            flex
            tone="gold"
            label="下一题"
            rightIcon={<Icon glyph={ChevronRight} size={18} color={colors.greenHouse} />}
            onPress={() => goTo(index + 1)}
          />
        ) : (
          <AppButton
            flex
            tone="gold"
            label="返回详情"
            onPress={() => router.returnTo({ pathname: '/grammar-guide-detail', params: { id: pointId } })}
          />
        )}
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: colors.greenHouse },
  quiz: {
    flexGrow: 1,
    gap: spacing.page,
    ...wideColumn,
    paddingHorizontal: spacing.page,
    paddingTop: spacing.page,
  },
  head: { gap: spacing.inline },
  point: { ...typography.label, color: colors.whiteSoft },
  number: { fontSize: 22, lineHeight: 30, fontWeight: '700', color: colors.foam },
  footer: { flexDirection: 'row', gap: spacing.card },
});
