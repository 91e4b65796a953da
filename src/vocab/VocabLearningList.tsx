import Check from 'lucide-react-native/icons/check';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Ellipsis from 'lucide-react-native/icons/ellipsis';
import Pin from 'lucide-react-native/icons/pin';
import { useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';

import {
  DEFAULT_VOCAB_PRACTICE_MODE,
  VOCAB_PRACTICE_MODES,
  type VocabPracticeMode,
} from '@/storage/vocabPracticeMode';
import { AppBottomSheet } from '@/ui/AppBottomSheet';
import { AppButton } from '@/ui/AppButton';
import { BookCover } from '@/ui/BookCover';
import { describeSelection } from '@/ui/describeSelection';
import { colors, controlSizes, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { cardFrame } from '@/ui/pageStyles';
import { ProgressBar } from '@/ui/ProgressBar';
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
    <View style={styles.row}>
      <View style={styles.main}>
        <BookCover
          hideText
          kind="wordbook"
          seed={id}
          title={title}
          count={totalWords}
          countUnit="词"
          imageUri={coverImageUrl}
        />
        <View style={styles.texts}>
          <View style={[styles.titleLine, onOpenMenu && styles.besideMenu]}>
            <Text numberOfLines={2} style={styles.title}>
              {title}
            </Text>
            {pinned && (
              <View style={styles.pin}>
                <Icon glyph={Pin} size={11} color={colors.greenDeep} />
                <Text style={styles.pinLabel}>置顶</Text>
              </View>
            )}
          </View>
          <Text style={styles.progressLine}>{`${learnedWords}/${totalWords} 词 · ${percent}%`}</Text>
          <ProgressBar percent={percent} />
        </View>
      </View>
      <View style={styles.actions}>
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
      </View>
      {onOpenMenu && <MenuButton title={title} isBusy={isRemoving} onPress={onOpenMenu} />}
    </View>
  );
}

function MenuButton({ title, isBusy, onPress }: { title: string; isBusy: boolean; onPress: () => void }) {
  return (
    <Pressable
      role="button"
      aria-label={`打开“${title}”操作菜单`}
      aria-busy={isBusy}
      disabled={isBusy}
      hitSlop={4}
      onPress={onPress}
      style={({ pressed }) => [styles.menu, isBusy && styles.busy, pressed && styles.pressed]}
    >
      {isBusy ? (
        <ActivityIndicator size="small" color={colors.greenQuiet} />
      ) : (
        <Icon glyph={Ellipsis} size={20} color={colors.espressoSoft} />
      )}
    </Pressable>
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
    <AppBottomSheet visible={currentMode !== undefined} scroll={false} onClose={onClose}>
      <Text role="heading" numberOfLines={1} style={styles.sheetTitle}>
        {currentMode ? '学习模式' : '选择模式'}
      </Text>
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

const MENU_SIZE = 36;

const styles = StyleSheet.create({
  list: { gap: spacing.card },
  inset: { paddingHorizontal: spacing.page },
  row: {
    gap: spacing.card,
    padding: spacing.card,
    ...cardFrame,
  },
  main: { flexDirection: 'row', alignItems: 'center', gap: spacing.card },
  texts: { flex: 1, gap: spacing.inline },
  titleLine: { flexDirection: 'row', alignItems: 'center', gap: spacing.group },
  besideMenu: { paddingRight: MENU_SIZE - spacing.inline },
  title: { ...typography.cardTitle, flexShrink: 1, color: colors.greenHouse, fontWeight: '700' },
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
  progressLine: { ...typography.meta, color: colors.espressoSoft, fontVariant: ['tabular-nums'] },
  actions: { flexDirection: 'row', gap: spacing.group },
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
  menu: {
    position: 'absolute',
    top: spacing.inline,
    right: spacing.inline,
    alignItems: 'center',
    justifyContent: 'center',
    width: MENU_SIZE,
    height: MENU_SIZE,
    borderRadius: radii.full,
  },
  busy: { opacity: 0.58 },
  pressed: { opacity: 0.78, transform: [{ scale: 0.98 }] },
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
