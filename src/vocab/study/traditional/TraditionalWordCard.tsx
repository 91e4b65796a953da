/*
 * Draws a word as a card with its headword, a meaning that can be opened and a row of buttons. The
 * card keeps no state: whether the meaning is shown, the word is a favourite or it is being spoken
 * comes from the parent. A press hands the word back through a callback, and the card looks
 * different only once new props arrive. Whoever renders it must therefore keep these states for
 * each word.
 */
import BookMarked from 'lucide-react-native/icons/book-marked';
import BookOpen from 'lucide-react-native/icons/book-open';
import BookPlus from 'lucide-react-native/icons/book-plus';
import Check from 'lucide-react-native/icons/check';
import Info from 'lucide-react-native/icons/info';
import Pause from 'lucide-react-native/icons/pause';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import Volume2 from 'lucide-react-native/icons/volume-2';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { SpeechButtonStatus } from '@/audio/useSpeechButton';
import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { FittedText } from '@/ui/text/FittedText';
import { Icon } from '@/ui/Icon';
import { cardFrame } from '@/ui/pageStyles';
import { IconActionButton } from '../../IconActionButton';
import { vocabStudyDisplayWord } from '../../studyItems';
import type { VocabStudyItem } from '../../vocabRecords';
import { countHeadwordLines } from '../countHeadwordLines';
import { findPartOfSpeechLabel } from '../partOfSpeechLabel';

/**
 * Each callback receives the word, so a list can give the same functions to all its cards instead
 * of making new ones for each.
 */
type TraditionalWordCardProps = {
  /**
   * Its learned flag changes the border, the headword's colour and the badge together. A missing
   * or empty definitionPreview is shown as '暂无释义' once the meaning is open.
   */
  word: VocabStudyItem;
  /**
   * Decides the icon, label and look of the favourite button. It comes beside the word because the
   * card doesn't read it from the word.
   */
  isFavorite: boolean;
  /** A favourite is being changed, here or on another card. */
  isFavoriteBusy: boolean;
  /**
   * 'loading' makes the button busy, and 'speaking' gives it the pause icon and the active look.
   * With any other status it is a plain loudspeaker.
   */
  speechStatus: SpeechButtonStatus;
  /**
   * Also sets aria-expanded, so a screen reader learns the same as the eye. A press doesn't change
   * it here; the parent has to answer onToggleMeaning with a new value.
   */
  isRevealed: boolean;
  /** Shows the meaning, or hides it again. */
  onToggleMeaning: (word: VocabStudyItem) => void;
  /**
   * Called from two places, the headword and the info button, which share one label for screen
   * readers.
   */
  onOpenDetail: (word: VocabStudyItem) => void;
  onCorrect: (word: VocabStudyItem) => void;
  /**
   * Called for adding as well as removing. The card doesn't say which is meant, so the receiver
   * has to know the present state.
   */
  onToggleFavorite: (word: VocabStudyItem) => void;
  /**
   * Called in each speech status, also while speaking, when the button shows a pause. The receiver
   * decides between starting and stopping.
   */
  onToggleSpeech: (word: VocabStudyItem) => void;
};

/** One word of the list. Its meaning waits for a press. */
export function TraditionalWordCard({
  word,
  isFavorite,
  isFavoriteBusy,
  speechStatus,
  isRevealed,
  onToggleMeaning,
  onOpenDetail,
  onCorrect,
  onToggleFavorite,
  onToggleSpeech,
}: TraditionalWordCardProps) {
  // The displayed form serves the title, the count of its lines and the spoken labels, so that
  // what is read aloud matches what is seen.
  const headword = vocabStudyDisplayWord(word);
  // Without a label no text is rendered, and the header leaves no gap for it.
  const partOfSpeech = findPartOfSpeechLabel(word);
  // Loading doesn't count as speaking: the loudspeaker stays until sound is reported, and isBusy
  // shows the wait.
  const isSpeaking = speechStatus === 'speaking';

  // In each style list the later entry wins, so the learned, shown and pressed looks have to
  // follow their base style. The meaning is cut at two lines, which bounds how far a card grows
  // when it is opened.
  return (
    <View style={[styles.card, word.learned && styles.learnedCard]}>
      <View style={styles.header}>
        <Pressable
          role="button"
          aria-label={`查看${headword}的词典详情`}
          hitSlop={{ top: 8, bottom: 4, left: 16, right: 16 }}
          onPress={() => onOpenDetail(word)}
          style={({ pressed }) => [styles.title, pressed && styles.pressed]}
        >
          <FittedText
            numberOfLines={countHeadwordLines(headword)}
            minimumFontScale={0.7}
            style={[styles.headword, word.learned && styles.learnedHeadword]}
          >
            {headword}
          </FittedText>
        </Pressable>
        {partOfSpeech && (
          <Text numberOfLines={1} style={styles.partOfSpeech}>
            {partOfSpeech}
          </Text>
        )}
        <View style={styles.learnedRoom}>
          {word.learned && (
            <View style={styles.learned}>
              <Icon glyph={Check} size={12} color={colors.greenQuiet} strokeWidth={3} />
              <Text style={styles.learnedLabel}>已学习</Text>
            </View>
          )}
        </View>
      </View>
      <Pressable
        role="button"
        aria-expanded={isRevealed}
        onPress={() => onToggleMeaning(word)}
        style={({ pressed }) => [
          styles.meaning,
          isRevealed && styles.shownMeaning,
          pressed && styles.pressed,
        ]}
      >
        <Icon glyph={BookOpen} size={17} color={colors.greenQuiet} />
        <Text numberOfLines={2} style={[styles.meaningText, isRevealed && styles.shownMeaningText]}>
          {isRevealed ? word.definitionPreview || '暂无释义' : '点击查看词义'}
        </Text>
      </Pressable>
      <View style={styles.actions}>
        <IconActionButton
          size={44}
          icon={Info}
          label={`查看${headword}的词典详情`}
          onPress={() => onOpenDetail(word)}
        />
        <IconActionButton
          size={44}
          icon={TriangleAlert}
          label={`纠正${headword}的内容`}
          onPress={() => onCorrect(word)}
        />
        <IconActionButton
          size={44}
          icon={isFavorite ? BookMarked : BookPlus}
          label={isFavorite ? '移出生词本' : '加入生词本'}
          look={isFavorite ? 'active' : 'plain'}
          isBusy={isFavoriteBusy}
          onPress={() => onToggleFavorite(word)}
        />
        <IconActionButton
          size={44}
          icon={isSpeaking ? Pause : Volume2}
          label="播放发音"
          look={isSpeaking ? 'active' : 'plain'}
          isBusy={speechStatus === 'loading'}
          onPress={() => onToggleSpeech(word)}
        />
      </View>
    </View>
  );
}

/**
 * Styles for a state hold only what differs from their base. The opened meaning turns the dashed
 * border solid but keeps its width of 1 and the minimum height of 48, so the frame itself doesn't
 * jump. In the card, cardFrame is spread last and would override an earlier field of the same
 * name. The automatic left margin of learnedRoom pushes the badge to the right edge, whatever the
 * headword's length.
 */
const styles = StyleSheet.create({
  card: {
    gap: spacing.card,
    marginHorizontal: spacing.page,
    marginBottom: spacing.card,
    padding: spacing.page,
    ...cardFrame,
  },
  learnedCard: { borderColor: colors.greenQuiet },
  // Phrases and long words have a line to themselves.
  header: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.group },
  title: { maxWidth: '100%' },
  headword: { fontSize: 24, lineHeight: 32, color: colors.greenHouse, fontWeight: '700' },
  learnedHeadword: { color: colors.espressoSoft },
  partOfSpeech: { ...typography.label, flexShrink: 0, color: colors.espressoSoft },
  // Kept free from the start, or the header would move once the word is learned.
  learnedRoom: { alignItems: 'flex-end', minWidth: 68, minHeight: 22, marginLeft: 'auto' },
  learned: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 3,
    paddingHorizontal: spacing.group,
    paddingVertical: 3,
    backgroundColor: colors.greenMist,
    borderRadius: radii.full,
  },
  learnedLabel: { ...typography.micro, color: colors.greenQuiet, fontWeight: '600' },
  meaning: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    minHeight: 48,
    paddingHorizontal: spacing.card,
    paddingVertical: spacing.group,
    backgroundColor: colors.neutralCool,
    borderColor: colors.clayLine,
    borderRadius: radii.control,
    borderStyle: 'dashed',
    borderWidth: 1,
  },
  shownMeaning: { backgroundColor: colors.greenWash, borderColor: colors.greenSoft, borderStyle: 'solid' },
  meaningText: { ...typography.body, flex: 1, color: colors.espressoSoft },
  shownMeaningText: { ...typography.cardTitle, color: colors.espresso, fontWeight: '600' },
  actions: { flexDirection: 'row', justifyContent: 'space-between' },
  pressed: pressedLooks.faded,
});
