import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { AppDialog } from '@/ui/AppDialog';
import { spacing } from '@/ui/designTokens';
import { OptionCard } from '@/ui/OptionCard';
import type { ExamPaperQuestion } from '../examPaperRecords';

/** Of the screen's height, so that the gap stays in sight above it. */
const MAX_HEIGHT_SHARE = 0.72;

type ClozeChoiceDialogProps = {
  /** Shown while there is one. */
  question: ExamPaperQuestion | undefined;
  selectedOptionId: string | undefined;
  onChoose: (questionId: string, optionId: string) => void;
  onClose: () => void;
};

/** The options for one gap of a text. */
export function ClozeChoiceDialog({ question, selectedOptionId, onChoose, onClose }: ClozeChoiceDialogProps) {
  const { height } = useWindowDimensions();
  return (
    <AppDialog
      visible={question !== undefined}
      placement="bottom"
      title={question?.prompt ?? ''}
      body="选择后会直接填入原文空格"
      cardStyle={{ maxHeight: height * MAX_HEIGHT_SHARE }}
      onClose={onClose}
    >
      <View style={styles.options}>
        {question?.options?.map(({ id, optionKey, text }) => (
          <OptionCard
            key={id}
            optionKey={optionKey}
            primaryText={text}
            isSelected={id === selectedOptionId}
            feedback="neutral"
            disabled={false}
            onPress={() => onChoose(question.id, id)}
          />
        ))}
      </View>
    </AppDialog>
  );
}

const styles = StyleSheet.create({ options: { gap: spacing.group, paddingVertical: spacing.group } });
