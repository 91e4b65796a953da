/*
 * Draws the form for a single voice: a voice picker, a counter and one text field. Both values are
 * read from the editor's draft and written back through its setters, so no copy of the text is
 * kept here.
 */
import { StyleSheet, TextInput, View } from 'react-native';

import { colors, radii, spacing } from '@/ui/designTokens';
import { cardFrame } from '@/ui/pageStyles';
import type { AiDubbingVoice } from './aiDubbingRecords';
import { type CharacterCount, CounterHeader } from './CharacterCounter';
import type { DubbingEditor } from './useDubbingEditor';
import { VoiceSelect } from './VoiceSelect';

type EditorProps = {
  /**
   * The setters setVoice and setText are passed on as bare functions, so they have to work without
   * being called on the editor.
   */
  editor: DubbingEditor;
  voices: readonly AiDubbingVoice[];
  /**
   * Being over the limit turns the field's border red; the text isn't cut and can still be edited.
   */
  characters: CharacterCount;
};

/** A text, and the voice that reads it. */
export function SingleEditor({ editor, voices, characters }: EditorProps) {
  return (
    <View style={styles.card}>
      <VoiceSelect
        label="音色"
        accessibilityLabel="音色"
        value={editor.draft.voice}
        options={voices}
        onChange={editor.setVoice}
      />
      <CounterHeader title="文本" characters={characters} />
      <TextInput
        multiline
        aria-label="俄语文本"
        placeholder="输入俄语文本"
        placeholderTextColor={colors.muted}
        value={editor.draft.text}
        onChangeText={editor.setText}
        style={[styles.input, characters.isOver && styles.over]}
      />
    </View>
  );
}

/**
 * The input's height is fixed, so a long text scrolls inside it and the card keeps its size.
 */
const styles = StyleSheet.create({
  card: { ...cardFrame, gap: spacing.card, padding: spacing.card },
  input: {
    height: 150,
    padding: spacing.card,
    borderColor: colors.clayLine,
    borderRadius: radii.control,
    borderWidth: 1,
    color: colors.espresso,
    fontSize: 17,
    lineHeight: 25,
    outlineWidth: 0,
    textAlignVertical: 'top',
  },
  over: { borderColor: colors.danger },
});
