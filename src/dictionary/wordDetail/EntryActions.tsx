/*
 * Offers playback, the vocabulary toggle and copying for an entry, plus one action that the caller
 * supplies. Speech and copying keep their state in hooks called here, while the vocabulary state
 * comes in from outside. Each action becomes a DockAction, which pairs a round button with a
 * caption that can be pressed too.
 */
import BookCheck from 'lucide-react-native/icons/book-check';
import BookPlus from 'lucide-react-native/icons/book-plus';
import Copy from 'lucide-react-native/icons/copy';
import CopyCheck from 'lucide-react-native/icons/copy-check';
import Volume2 from 'lucide-react-native/icons/volume-2';
import type { ComponentProps } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import type { PageAudioItem } from '@/audio/pageAudioItems';
import type { PageAudioPrefetchManager } from '@/audio/PageAudioPrefetchManager';
import { colors } from '@/ui/designTokens';
import { FittedText } from '@/ui/text/FittedText';
import { useCopiedMark } from '@/ui/useCopiedMark';
import { useDictionarySpeech } from '../useDictionarySpeech';
import type { VocabToggle } from '../vocabBook/useVocabToggle';
import { RoundIconButton } from './RoundIconButton';

const COPIED_MARK_MS = 1_200;

type EntryActionsProps = {
  text: string;
  /**
   * Kept apart from the text above, which is the one copied, so that what is spoken can differ
   * from it.
   */
  speech: {
    text: string;
    /** Read out in place of the label. */
    accessibilityLabel?: string;
    item?: PageAudioItem;
    audioPrefetch?: PageAudioPrefetchManager;
  };
  vocab: VocabToggle;
  /** What can be done with this kind of entry only. */
  ownAction: DockActionProps;
};

/** What can be done with a word or a phrase: four actions in two rows. */
export function EntryActions({ text, speech, vocab, ownAction }: EntryActionsProps) {
  // One status drives the playback button: 'loading' changes its caption and makes it busy,
  // 'speaking' makes it active.
  const { status, speak } = useDictionarySpeech(speech.audioPrefetch);
  const { isCopied, copy } = useCopiedMark(text, COPIED_MARK_MS);
  // While the vocabulary toggle is busy, its caption says so whatever the mark, but the glyph
  // still follows isSaved. An optimistic change therefore shows in the icon at once. Playback
  // without an item passes an empty object.
  return (
    <View style={styles.grid}>
      <DockAction
        label={status === 'loading' ? '加载中' : '播放发音'}
        accessibilityLabel={speech.accessibilityLabel}
        glyph={Volume2}
        isActive={status === 'speaking'}
        isBusy={status === 'loading'}
        onPress={() => speak(speech.text, speech.item ?? {})}
      />
      <DockAction
        label={vocab.isBusy ? '同步中' : vocab.isSaved ? '已加入' : '加入生词本'}
        glyph={vocab.isSaved ? BookCheck : BookPlus}
        isActive={vocab.isSaved}
        isBusy={vocab.isBusy}
        onPress={vocab.toggle}
      />
      <DockAction label="复制" glyph={isCopied ? CopyCheck : Copy} isActive={isCopied} onPress={copy} />
      <DockAction {...ownAction} />
    </View>
  );
}

type DockActionProps = Omit<ComponentProps<typeof RoundIconButton>, 'iconSize'> & {
  accessibilityLabel?: string;
};

/**
 * The caption repeats the press handler of the button, and is disabled while busy so that it can't
 * start the action a second time. It is hidden from screen readers and left out of the tab order,
 * as the button already stands for the action there.
 */
function DockAction({ label, accessibilityLabel = label, ...button }: DockActionProps) {
  return (
    <View style={styles.cell}>
      <RoundIconButton {...button} label={accessibilityLabel} iconSize={23} />
      {/* Fingers aim at the words as well. */}
      <Pressable aria-hidden tabIndex={-1} disabled={button.isBusy} onPress={button.onPress}>
        <FittedText minimumFontScale={0.5} style={styles.label}>
          {label}
        </FittedText>
      </Pressable>
    </View>
  );
}

/**
 * The width holds two cells and one gap, 58 + 8 + 58, which gives the two rows.
 */
const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, width: 124 },
  cell: { alignItems: 'center', justifyContent: 'center', gap: 4, width: 58, minHeight: 58 },
  label: {
    maxWidth: 58,
    fontSize: 10,
    lineHeight: 14,
    fontWeight: '800',
    textAlign: 'center',
    color: colors.greenHouse,
  },
});
