import { useState } from 'react';
import { View } from 'react-native';

import { useAsker } from '@/session/asker';
import { pageStyles } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { LessonContent } from '../LessonContent';
import { createVisitKey } from '../createVisitKey';
import type { LessonAddress } from '../lessonAddress';
import { useLesson } from '../useLesson';
import { useLessonAddress } from '../useLessonAddress';
import { DictationRound } from './DictationRound';
import type { DictationAnswerMode } from './dictationRules';

export function VocabDictationScreen() {
  const address = useLessonAddress();
  const { userId } = useAsker();
  const [visitKey] = useState(() => createVisitKey('dictation'));
  const [mode, setMode] = useState<DictationAnswerMode>('spelling');
  return (
    <View style={pageStyles.page}>
      <DictationLesson
        key={`${userId}:${address.key}`}
        address={address}
        visitKey={visitKey}
        mode={mode}
        onModeChange={setMode}
      />
    </View>
  );
}

type DictationLessonProps = {
  address: LessonAddress;
  visitKey: string;
  mode: DictationAnswerMode;
  onModeChange: (mode: DictationAnswerMode) => void;
};

function DictationLesson({ address, ...round }: DictationLessonProps) {
  const lesson = useLesson('dictation', address);
  return (
    <LessonContent
      address={address}
      query={lesson.query}
      topBar={(isWaiting) => (
        <TopBar variant="dark" title="听写模式" awaitedActionCount={isWaiting ? 4 : 0} />
      )}
      waiting={{ title: '正在读取词书', body: '正在准备听写单词。' }}
      failure={{ title: '词书读取失败', body: '请确认网络和 API 服务，稍后可继续听写。' }}
    >
      {() => <DictationRound lesson={lesson} {...round} />}
    </LessonContent>
  );
}
