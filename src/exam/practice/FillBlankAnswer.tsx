import { View } from 'react-native';

import { exerciseStyles } from './exerciseStyles';
import { InlineFillBlank } from './InlineFillBlank';
import type { QuestionAnswerProps } from './questionKinds';

/** Texts written into the gaps of the question itself. */
export function FillBlankAnswer({ value, onChange, ...exercise }: QuestionAnswerProps) {
  return (
    <View style={exerciseStyles.card}>
      <InlineFillBlank
        {...exercise}
        hasGivenWords={exercise.correctionContext.contentMode === 'word_formation'}
        value={value?.blanks ?? {}}
        onChange={(blanks) => onChange({ blanks })}
      />
    </View>
  );
}
