import Check from 'lucide-react-native/icons/check';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Pin from 'lucide-react-native/icons/pin';
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { VOCAB_PRACTICE_MODES, type VocabPracticeMode } from '@/contracts';
import { DEFAULT_VOCAB_PRACTICE_MODE } from '@/storage/vocabPracticeMode';
import { AppBottomSheet } from '@/ui/layers/AppBottomSheet';
import { AppButton } from '@/ui/AppButton';
import { describeSelection } from '@/ui/describeSelection';
import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { StudyBookCard } from '@/ui/books/StudyBookCard';
import { getLearnedPercent } from './wordbooks';

const MODE_LABELS: Record<VocabPracticeMode, string> = {
  traditional: '传统',
  flashcard: '闪卡',
  choice: '选项',
  dictation: '听写',
  radio: '电台',
};

/** Whatever has words to learn: a wordbook, or a topic of the beginner village. */
export type VocabLearningItem = {
  id: string;
  title: string;
  totalWords: number;
  learnedWords: number;
  coverImageUrl?: string | null;
  pinned?: boolean;
  /** Absent: it can be removed. */
  removable?: boolean;
  startDisabled?: boolean;
};

type VocabLearningListProps<Item extends VocabLearningItem> = {
  items: Item[];
  /** By the item's id; without one it is studied the traditional way. */
  modes: Record<string, VocabPracticeMode>;
  onModeChange: (item: Item, mode: VocabPracticeMode) => void;
  onStart: (item: Item) => void;
  /** Without it no row has a menu. */
  onOpenMenu?: (item: Item) => void;
  removingItemId?: string;
  /** Adds the page's distance at both sides. */
  horizontalInset?: boolean;
};

/** What a learner studies, each with its progress, its way of study and the way in. */
export function VocabLearningList<Item extends VocabLearningItem>({
  items,
  modes,
  onModeChange,
  onStart,
  onOpenMenu,
  removingItemId,
  horizontalInset = false,
}: VocabLearningListProps<Item>) {
  const [chosenItem, setChosenItem] = useState<Item>();
  const getMode = ({ id }: Item) => modes[id] ?? DEFAULT_VOCAB_PRACTICE_MODE;

  return (
    <View style={[styles.list, horizontalInset && styles.inset]}>
      {items.map((item) => (
        <VocabLearningListRow
          key={item.id}
          item={item}
          mode={getMode(item)}
          isRemoving={item.id === removingItemId}
          onOpenMenu={onOpenMenu && item.removable !== false ? () => onOpenMenu(item) : undefined}
          onOpenModes={() => setChosenItem(item)}
          onStart={() => onStart(item)}
        />
      ))}
      <VocabModeSelectSheet
        currentMode={chosenItem && getMode(chosenItem)}
        onClose={() => setChosenItem(undefined)}
        onSelect={(mode) => {
          setChosenItem(undefined);
          if (chosenItem) onModeChange(chosenItem, mode);
        }}
      />
    </View>
  );
}

type RowProps = {
  item: VocabLearningItem;
  mode: VocabPracticeMode;
  isRemoving: boolean;
  onOpenMenu?: () => void;
  onOpenModes: () => void;
  onStart: () => void;
};

function VocabLearningListRow({ item, mode, isRemoving, onOpenMenu, onOpenModes, onStart }: RowProps) {
  const { id, title, totalWords, learnedWords, coverImageUrl, pinned, startDisabled } = item;
  const percent = getLearnedPercent(item);
  return (
    <StudyBookCard
      cover={{
        hideText: true,
        kind: 'wordbook',
        seed: id,
        count: totalWords,
        countUnit: '词',
        imageUri: coverImageUrl,
      }}
      title={title}
      mark={
        pinned && (
          <View style={styles.pin}>
            <Icon glyph={Pin} size={11} color={colors.greenDeep} />
            <Text style={styles.pinLabel}>置顶</Text>
          </View>
        )
      }
      progressLabel={`${learnedWords}/${totalWords} 词 · ${percent}%`}
      progressPercent={percent}
      isMenuBusy={isRemoving}
      onOpenMenu={onOpenMenu}
    >
      <BookModeSelect mode={mode} onPress={onOpenModes} />
      <AppButton
        flex
        size="compact"
        label="开始学习"
        disabled={startDisabled}
        tone={startDisabled ? 'secondary' : 'primary'}
        rightIcon={
          <Icon glyph={ChevronRight} size={17} color={startDisabled ? colors.greenHouse : colors.foam} />
        }
        onPress={onStart}
      />
    </StudyBookCard>
  );
}

function BookModeSelect({ mode, onPress }: { mode: VocabPracticeMode; onPress: () => void }) {
  const label = MODE_LABELS[mode];
  return (
    <Pressable
      role="button"
      aria-label={`选择背词模式，当前为${label}`}
      hitSlop={{ top: 2, bottom: 2 }}
      onPress={onPress}
      style={({ pressed }) => [styles.mode, pressed && styles.pressed]}
    >
      <Text style={styles.modeLabel}>{label}</Text>
      <Icon glyph={ChevronDown} size={16} color={colors.greenHouse} />
    </Pressable>
  );
}

type ModeSheetProps = {
  /** Of the item whose sheet is open; none while it is closed. */
  currentMode: VocabPracticeMode | undefined;
  onClose: () => void;
  onSelect: (mode: VocabPracticeMode) => void;
};

function VocabModeSelectSheet({ currentMode, onClose, onSelect }: ModeSheetProps) {
  return (
    <AppBottomSheet label="学习模式" visible={currentMode !== undefined} scroll={false} onClose={onClose}>
      <Heading numberOfLines={1} style={styles.sheetTitle}>
        {currentMode ? '学习模式' : '选择模式'}
      </Heading>
      <View style={styles.options}>
        {VOCAB_PRACTICE_MODES.map((mode, place) => {
          const isCurrent = mode === currentMode;
          return (
            <Pressable
              key={mode}
              role="button"
              {...describeSelection(isCurrent)}
              onPress={() => onSelect(mode)}
              style={({ pressed }) => [
                styles.option,
                place > 0 && styles.laterOption,
                isCurrent && styles.currentOption,
                pressed && styles.pressed,
              ]}
            >
              <Text style={[styles.optionLabel, isCurrent && styles.currentLabel]}>{MODE_LABELS[mode]}</Text>
              {isCurrent && <Icon glyph={Check} size={20} color={colors.greenQuiet} />}
            </Pressable>
          );
        })}
      </View>
    </AppBottomSheet>
  );
}

const styles = StyleSheet.create({
  list: { gap: spacing.card },
  inset: { paddingHorizontal: spacing.page },
  pin: {
    flexDirection: 'row',
    alignItems: 'center',
    flexShrink: 0,
    gap: 2,
    paddingHorizontal: 6,
    paddingVertical: 2,
    backgroundColor: colors.greenMist,
    borderRadius: radii.full,
  },
  pinLabel: { color: colors.greenDeep, fontSize: 11, fontWeight: '600' },
  mode: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.inline,
    width: 96,
    minHeight: controlSizes.secondary,
    backgroundColor: colors.greenMist,
    borderRadius: radii.control,
  },
  modeLabel: { ...typography.label, color: colors.greenHouse, fontWeight: '600' },
  pressed: pressedLooks.dimmed,
  sheetTitle: {
    ...typography.sectionTitle,
    paddingBottom: spacing.card,
    color: colors.greenHouse,
    fontWeight: '700',
  },
  options: { overflow: 'hidden', backgroundColor: colors.foam, borderRadius: radii.card },
  option: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: 52,
    paddingHorizontal: spacing.page,
  },
  laterOption: { borderTopColor: colors.clayLine, borderTopWidth: StyleSheet.hairlineWidth },
  currentOption: { backgroundColor: colors.greenMist },
  optionLabel: { ...typography.cardTitle, color: colors.espresso },
  currentLabel: { color: colors.greenQuiet, fontWeight: '700' },
});
