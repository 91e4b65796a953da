/*
 * Loads a lesson's choice questions and keeps the mode of study above them. The asker, the address
 * and a visit key make up the query; `LessonContent` gets it and hands the question set to
 * `ChoiceLesson`, which is keyed by user and address and so starts afresh when either changes. The
 * mode lives here and survives that. The sheet that changes it stands beside the content, so it
 * doesn't depend on loaded questions.
 */
import { useQuery } from '@tanstack/react-query';
import Languages from 'lucide-react-native/icons/languages';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useAsker } from '@/session/asker';
import { colors } from '@/ui/designTokens';
import { LessonContent } from '../LessonContent';
import { buildChoiceQuestionsQuery } from '../../vocabQueries';
import { createVisitKey } from '../createVisitKey';
import { StudyTopBar } from '../StudyTopBar';
import { useLessonAddress } from '../useLessonAddress';
import { ChoiceLesson } from './ChoiceLesson';
import { ChoiceModeSheet } from './ChoiceModeSheet';

import { CHOICE_STUDY_MODE_META, type ChoiceStudyMode } from './choiceRules';

export function VocabChoiceScreen() {
  const address = useLessonAddress();
  const asker = useAsker();
  /** Within one visit, the server asks the same questions. */
  const [visitKey] = useState(() => createVisitKey('choice'));
  const query = useQuery(buildChoiceQuestionsQuery(asker, address, visitKey));
  const [mode, setMode] = useState<ChoiceStudyMode>('russian-to-chinese');
  const [isModeSheetOpen, setIsModeSheetOpen] = useState(false);

  // Shared by the bar given to `LessonContent` and by the lesson itself, so both open the same
  // sheet.
  const modeAction = {
    label: CHOICE_STUDY_MODE_META[mode].label,
    icon: Languages,
    onPress: () => setIsModeSheetOpen(true),
  };

  return (
    <View style={styles.page}>
      <LessonContent
        address={address}
        query={query}
        topBar={<StudyTopBar title="选项背词" ownAction={modeAction} />}
        waiting={{ title: '正在读取词书', body: '正在准备选项题。' }}
        failure={{ title: '词书读取失败', body: '请确认网络和 API 服务，稍后可继续学习。' }}
      >
        {(questionSet) => (
          <ChoiceLesson
            key={`${asker.userId}:${address.key}`}
            address={address}
            mode={mode}
            questionSet={questionSet}
            visitKey={visitKey}
            modeAction={modeAction}
          />
        )}
      </LessonContent>
      <ChoiceModeSheet
        visible={isModeSheetOpen}
        currentMode={mode}
        onSelect={(selected) => {
          // `ChoiceModeSheet` doesn't close on a choice, so that happens here, also when the
          // current mode is chosen again.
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
