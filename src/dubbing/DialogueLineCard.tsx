/*
 * Draws one line of a dialogue: its number, voice, delete button and text field. Text and voice
 * are controlled from outside, so a change shows once the parent has passed the new line back. The
 * callbacks carry no id; the parent binds them to the line.
 */
import Trash2 from 'lucide-react-native/icons/trash-2';
import { StyleSheet, Text, TextInput, View } from 'react-native';

import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { IconButton } from '@/ui/IconButton';
import { cardFrame } from '@/ui/pageStyles';
import type { AiDubbingDialogueLine, AiDubbingVoice } from './aiDubbingRecords';
import { VoiceSelect } from './VoiceSelect';

type DialogueLineCardProps = {
  /**
   * Counted from 0, as in the array.
   */
  index: number;
  line: AiDubbingDialogueLine;
  options: readonly AiDubbingVoice[];
  /**
   * False disables the delete button but leaves it in place, so the row keeps its layout.
   */
  removable: boolean;
  onChangeText: (text: string) => void;
  onChangeVoice: (voice: string) => void;
  onRemove: () => void;
};

export function DialogueLineCard({
  index,
  line,
  options,
  removable,
  onChangeText,
  onChangeVoice,
  onRemove,
}: DialogueLineCardProps) {
  // Index 0 gives 1. The group, the voice button and the text field all carry the number in their
  // labels, so that a screen reader can tell the cards apart.
  const number = index + 1;
  return (
    <View role="group" aria-label={`第 ${number} 句`} style={styles.card}>
      <View style={styles.head}>
        <View style={styles.badge}>
          <Text maxFontSizeMultiplier={1.3} style={styles.number}>
            {number}
          </Text>
        </View>
        <VoiceSelect
          compact
          accessibilityLabel={`第 ${number} 句音色`}
          value={line.voice}
          options={options}
          onChange={onChangeVoice}
        />
        <IconButton
          glyph={Trash2}
          icon={{ size: 19, color: colors.danger }}
          label="删除台词"
          disabled={!removable}
          onPress={onRemove}
        />
      </View>
      <TextInput
        multiline
        aria-label={`第 ${number} 句台词`}
        placeholder="俄语台词"
        placeholderTextColor={colors.muted}
        value={line.text}
        onChangeText={onChangeText}
        style={styles.input}
      />
    </View>
  );
}

/**
 * The input has a minimum height, not a fixed one, which leaves it room to grow with a long line.
 */
const styles = StyleSheet.create({
  card: { ...cardFrame, gap: spacing.group, padding: spacing.card },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.group },
  badge: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 28,
    height: 28,
    backgroundColor: colors.greenQuiet,
    borderRadius: radii.full,
  },
  number: { ...typography.label, color: colors.foam, fontWeight: '700' },
  input: {
    minHeight: 74,
    padding: spacing.inline,
    color: colors.espresso,
    fontSize: 17,
    lineHeight: 25,
    outlineWidth: 0,
    textAlignVertical: 'top',
  },
});
