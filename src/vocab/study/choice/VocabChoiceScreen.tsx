import { useQuery } from '@tanstack/react-query';
import Languages from 'lucide-react-native/icons/languages';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useAsker } from '@/session/asker';
import { AppButton } from '@/ui/AppButton';
import { colors } from '@/ui/designTokens';
import { PageStatus } from '@/ui/PageStatus';
import { QueryContent } from '@/ui/QueryContent';
import { buildChoiceQuestionsQuery } from '../../vocabQueries';
import { StudyTopBar } from '../StudyTopBar';
import { useLessonAddress } from '../useLessonAddress';
import { ChoiceModeSheet } from './ChoiceModeSheet';
import { ChoiceRound } from './ChoiceRound';
import { CHOICE_STUDY_MODE_META, type ChoiceStudyMode } from './choiceRules';

export function VocabChoiceScreen() {
  const address = useLessonAddress();
  const asker = useAsker();
  /** Within one visit, the server asks the same questions. */
  const [visitKey] = useState(() => `choice-${Date.now()}-${Math.random().toString(36).slice(2)}`);
  const query = useQuery(buildChoiceQuestionsQuery(asker, address, visitKey));
  const [mode, setMode] = useState<ChoiceStudyMode>('russian-to-chinese');
  const [isModeSheetOpen, setIsModeSheetOpen] = useState(false);

  const { label, questionType } = CHOICE_STUDY_MODE_META[mode];
  const openModes = () => setIsModeSheetOpen(true);
  const modeAction = { label, icon: Languages, onPress: openModes };
  const topBar = <StudyTopBar title="选项背词" ownAction={modeAction} />;

  return (
    <View style={styles.page}>
      <QueryContent
        query={query}
        topBar={topBar}
        waiting={{ title: '正在读取词书', body: '正在准备选项题。' }}
        failure={{ title: '词书读取失败', body: '请确认网络和 API 服务，稍后可继续学习。' }}
      >
        {(questionSet) => {
          if (questionSet.questions.some((question) => question.questionType === questionType)) {
            return (
              <ChoiceRound
                key={`${asker.userId}:${address.key}:${mode}`}
                address={address}
                mode={mode}
                questionSet={questionSet}
                visitKey={visitKey}
                modeAction={modeAction}
              />
            );
          }
          return (
            <>
              {topBar}
              {questionSet.state === 'generating' ? (
                <PageStatus title="题库生成中" body="选择题题库正在生成，请稍后再来。" />
              ) : (
                <PageStatus
                  title="暂无题目"
                  body={`${label} 模式暂无题目，可切换模式试试。`}
                  action={<AppButton label="切换模式" onPress={openModes} />}
                />
              )}
            </>
          );
        }}
      </QueryContent>
      <ChoiceModeSheet
        visible={isModeSheetOpen}
        currentMode={mode}
        onSelect={(selected) => {
          setMode(selected);
          setIsModeSheetOpen(false);
        }}
        onClose={() => setIsModeSheetOpen(false)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.cream },
});
