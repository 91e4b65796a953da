import Keyboard from 'lucide-react-native/icons/keyboard';
import { type RefObject, useState } from 'react';
import { Pressable, StyleSheet, Text, TextInput, View } from 'react-native';

import { focusTextInput } from '@/platform/focusTextInput';
import { colors, typography } from '@/ui/designTokens';
import type { VocabStudyItem } from '../../vocabRecords';
import { AnswerSlots } from './AnswerSlots';
import { DictationDefinitionReveal } from './DictationDefinitionReveal';
import { StudyPanel } from './StudyPanel';

type SpellingPanelProps = {
  word: VocabStudyItem;
  value: string;
  /** The slot that refused a letter. */
  rejectedIndex: number | null;
  isComplete: boolean;
  field: RefObject<TextInput | null>;
  onFocus: () => void;
  onChangeText: (text: string) => void;
  /** The keyboard's own key for going on. */
  onSubmit: () => void;
};

/** The word is typed into slots. What takes the keys is a field that nobody sees. */
export function SpellingPanel({
  word,
  value,
  rejectedIndex,
  isComplete,
  field,
  onFocus,
  onChangeText,
  onSubmit,
}: SpellingPanelProps) {
  const [isFocused, setIsFocused] = useState(false);
  const letters = [...value];

  return (
    <StudyPanel icon={Keyboard} title="拼写输入">
      <View>
        <Pressable
          role="button"
          aria-label="键盘输入拼写"
          disabled={isComplete}
          onPress={() => field.current && focusTextInput(field.current)}
          style={styles.slots}
        >
          <AnswerSlots
            word={word}
            letters={letters}
            getLook={(index) => {
              if (isComplete) return 'correct';
              if (index === rejectedIndex) return 'rejected';
              return isFocused && index === letters.length ? 'active' : undefined;
            }}
          />
        </Pressable>
        {/* It stays editable when the word is complete: a phone would put its keyboard away after each word. */}
        <TextInput
          ref={field}
          aria-label="已输入的拼写"
          value={value}
          selection={{ start: value.length, end: value.length }}
          onChangeText={onChangeText}
          onSubmitEditing={onSubmit}
          onFocus={() => {
            setIsFocused(true);
            onFocus();
          }}
          onBlur={() => setIsFocused(false)}
          autoCapitalize="none"
          autoComplete="off"
          autoCorrect={false}
          spellCheck={false}
          caretHidden
          returnKeyType="next"
          submitBehavior="submit"
          blurOnSubmit={false}
          style={styles.field}
        />
      </View>
      {rejectedIndex !== null && (
        <Text aria-live="polite" style={styles.rejection}>
          当前字母不正确，请输入正确字母
        </Text>
      )}
      {isComplete && <DictationDefinitionReveal word={word} />}
    </StudyPanel>
  );
}

const styles = StyleSheet.create({
  slots: { justifyContent: 'center', minHeight: 48 },
  field: {
    ...StyleSheet.absoluteFill,
    pointerEvents: 'none',
    color: 'transparent',
    // Safari zooms into fields with smaller letters.
    fontSize: 16,
    // Screen readers pass over what can't be seen at all.
    opacity: 0.02,
  },
  rejection: { ...typography.label, color: colors.danger, fontWeight: '600', textAlign: 'center' },
});
