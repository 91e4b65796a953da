import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';

import { readLearnerMessage } from '@/session/requestErrors';
import { PageStatus } from '@/ui/status/PageStatus';
import { type ContentQuery, QueryContent } from '@/ui/status/QueryContent';
import { TopBar } from '@/ui/TopBar';
import type { ExamPaperPracticeGroupView } from '../examPaperRecords';

type PracticeContentProps = {
  query: ContentQuery<ExamPaperPracticeGroupView>;
  failureCoversContent?: boolean;
  children: (view: ExamPaperPracticeGroupView) => ReactNode;
};

/** Between two questions a short wait would only flicker. */
export const WAIT_SHOWN_AFTER_MS = 250;

/** A group of questions, or why there is none. */
export function PracticeContent({ children, ...read }: PracticeContentProps) {
  return (
    <QueryContent
      {...read}
      topBar={(isWaiting) => <TopBar title="做题" subtitle={isWaiting ? '' : undefined} />}
      waiting={
        <Animated.View entering={FadeIn.delay(WAIT_SHOWN_AFTER_MS)} style={styles.wait}>
          <PageStatus isLoading title="正在加载题目…" />
        </Animated.View>
      }
      failure={(error) => ({ title: readLearnerMessage(error) || '题目加载失败。' })}
    >
      {children}
    </QueryContent>
  );
}

const styles = StyleSheet.create({ wait: { flexGrow: 1 } });
