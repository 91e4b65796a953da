import type { ReactNode } from 'react';

import { readLearnerMessage } from '@/session/requestErrors';
import { type ContentQuery, QueryContent } from '@/ui/QueryContent';
import { TopBar } from '@/ui/TopBar';
import type { ExamPaperPracticeGroupView } from '../examPaperRecords';

type PracticeContentProps = {
  query: ContentQuery<ExamPaperPracticeGroupView>;
  failureHidesContent?: boolean;
  children: (view: ExamPaperPracticeGroupView) => ReactNode;
};

/** A group of questions, or why there is none. */
export function PracticeContent({ children, ...read }: PracticeContentProps) {
  return (
    <QueryContent
      {...read}
      topBar={<TopBar title="做题" />}
      waiting={{ title: '正在加载题目…' }}
      failure={(error) => ({ title: readLearnerMessage(error) || '题目加载失败。' })}
    >
      {children}
    </QueryContent>
  );
}
