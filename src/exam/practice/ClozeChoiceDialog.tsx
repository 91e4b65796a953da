import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { AppDialog } from '@/ui/layers/AppDialog';
import { spacing } from '@/ui/designTokens';
import { OptionCard } from '@/ui/OptionCard';
import type { ExamPaperQuestion } from '../examPaperRecords';

const MAX_HEIGHT_SHARE = 0.72;
/** The top bar, the sentence that the page shows below it, and its gap stay in sight above the dialog. */
const ROOM_ABOVE = 210;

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
  const { top, bottom } = useSafeAreaInsets();
  const room = height - top - ROOM_ABOVE - Math.max(bottom, spacing.page);
  return (
    <AppDialog
      visible={question !== undefined}
      placement="bottom"
      title={question?.prompt ?? ''}
      body="选择后会直接填入原文空格"
      cardStyle={{ maxHeight: Math.min(height * MAX_HEIGHT_SHARE, room) }}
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
