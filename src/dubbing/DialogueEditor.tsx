/*
 * Draws the dialogue form from the editor's draft: a counter, a card for each line and a button
 * that adds one. It keeps no state itself. An edit goes to the editor with the line's id, and the
 * changed lines come back through the draft.
 */
import Plus from 'lucide-react-native/icons/plus';
import { StyleSheet, View } from 'react-native';

import { AppButton } from '@/ui/AppButton';
import { colors, spacing } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import type { AiDubbingVoice } from './aiDubbingRecords';
import { type CharacterCount, CounterHeader } from './CharacterCounter';
import { DialogueLineCard } from './DialogueLineCard';
import type { DubbingEditor } from './useDubbingEditor';

type DialogueEditorProps = {
  editor: DubbingEditor;
  /**
   * Offered on each card, and also handed to addLine when a line is added.
   */
  voices: readonly AiDubbingVoice[];
  characters: CharacterCount;
};

/** Lines of several people, each with a voice of their own. */
export function DialogueEditor({ editor, voices, characters }: DialogueEditorProps) {
  const { lines } = editor.draft;
  return (
    <View style={styles.editor}>
      <View style={styles.header}>
        <CounterHeader title="台词" characters={characters} />
      </View>
      {lines.map((line, index) => (
        <DialogueLineCard
          key={line.id}
          index={index}
          line={line}
          options={voices}
          removable={lines.length > 1}
          onChangeText={(text) => editor.changeLine(line.id, { text })}
          onChangeVoice={(voice) => editor.changeLine(line.id, { voice })}
          onRemove={() => editor.removeLine(line.id)}
        />
      ))}
      <AppButton
        label="添加台词"
        tone="outline"
        leftIcon={<Icon glyph={Plus} size={18} color={colors.greenQuiet} />}
        onPress={() => editor.addLine(voices)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  editor: { gap: spacing.card },
  header: { paddingHorizontal: spacing.inline },
});
