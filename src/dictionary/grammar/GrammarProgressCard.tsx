import BookOpen from 'lucide-react-native/icons/book-open';
import LayoutGrid from 'lucide-react-native/icons/layout-grid';
import List from 'lucide-react-native/icons/list';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { IconButton } from '@/ui/IconButton';
import { SkeletonBlock } from '@/ui/lists/SkeletonBlock';
import { cardFrame } from '@/ui/pageStyles';
import type { GrammarGuideProgress } from './grammarGuideRecords';
import type { GrammarDisplayMode } from './grammarLists';

type GrammarProgressCardProps = {
  isLoading: boolean;
  isGuest: boolean;
  /** Guests have none. */
  progress: GrammarGuideProgress | undefined;
  displayMode: GrammarDisplayMode;
  onDisplayModeChange: (mode: GrammarDisplayMode) => void;
  onOpenOverview: () => void;
};

/** How far the learner has come, with the way to the overview and the choice between cards and grid. */
export function GrammarProgressCard({
  isLoading,
  isGuest,
  progress,
  displayMode,
  onDisplayModeChange,
  onOpenOverview,
}: GrammarProgressCardProps) {
  return (
    <View style={styles.card}>
      <GrammarOverviewEntry onPress={onOpenOverview} />
      {isLoading ? (
        <>
          <View accessible role="progressbar" aria-label="正在加载学习进度" style={styles.texts}>
            <SkeletonBlock width={132} height={22} style={styles.bar} />
            <SkeletonBlock width={196} height={15} style={styles.bar} />
          </View>
          <SkeletonBlock width={36} height={36} rounded={radii.full} />
        </>
      ) : (
        <>
          <View style={styles.texts}>
            {isGuest && <SignInHint />}
            {progress && <Progress {...progress} />}
          </View>
          <DisplayModeButton displayMode={displayMode} onChange={onDisplayModeChange} />
        </>
      )}
    </View>
  );
}

function Progress({
  learnedPoints,
  totalPoints,
  completedQuestionCount,
  totalQuestionCount,
  favoritePoints,
}: GrammarGuideProgress) {
  const percent = totalPoints > 0 ? Math.min(100, (learnedPoints / totalPoints) * 100) : 0;
  return (
    <>
      <Text style={styles.title}>{`俄语语法体系 · 已学习 ${learnedPoints}/${totalPoints}`}</Text>
      <Text style={styles.line}>
        {`已答 ${completedQuestionCount}/${totalQuestionCount} 题 · 收藏 ${favoritePoints}`}
      </Text>
      <View style={styles.track}>
        <View style={[styles.filled, { width: `${percent}%` }]} />
      </View>
    </>
  );
}

function SignInHint() {
  return (
    <>
      <Text style={styles.title}>登录后同步学习进度</Text>
      <Text style={styles.line}>登录后可同步收藏、答题记录和已学状态。</Text>
    </>
  );
}

function GrammarOverviewEntry({ onPress }: { onPress: () => void }) {
  return (
    <Pressable
      role="button"
      aria-label="查看语法宝典概览"
      onPress={onPress}
      style={({ pressed }) => [styles.overview, pressed && styles.pressed]}
    >
      <View style={styles.overviewTile}>
        <Icon glyph={BookOpen} size={22} color={colors.greenQuiet} />
      </View>
      <Text style={styles.overviewLabel}>概览</Text>
    </Pressable>
  );
}

type DisplayModeButtonProps = {
  displayMode: GrammarDisplayMode;
  onChange: (mode: GrammarDisplayMode) => void;
};

/** Shows the mode that it leads to. */
function DisplayModeButton({ displayMode, onChange }: DisplayModeButtonProps) {
  const isList = displayMode === 'list';
  return (
    <IconButton
      look="outlined"
      size={controlSizes.secondary}
      glyph={isList ? LayoutGrid : List}
      icon={{ size: 19, color: colors.greenHouse }}
      label={isList ? '切换到缩略显示' : '切换到列表显示'}
      style={styles.modeButton}
      pressedLook={pressedLooks.dimmed}
      onPress={() => onChange(isList ? 'compact' : 'list')}
    />
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.card,
    padding: spacing.card,
    ...cardFrame,
  },
  // As high as the progress, which comes later.
  texts: { flex: 1, justifyContent: 'center', gap: spacing.inline, minHeight: 56 },
  bar: { maxWidth: '100%' },
  title: { ...typography.body, fontWeight: '700', color: colors.greenHouse },
  line: { ...typography.meta, color: colors.espressoSoft },
  track: {
    overflow: 'hidden',
    height: 6,
    marginTop: spacing.inline,
    borderRadius: radii.full,
    backgroundColor: colors.ceramic,
  },
  filled: { height: 6, borderRadius: radii.full, backgroundColor: colors.greenQuiet },
  overview: { alignItems: 'center', justifyContent: 'center', gap: 2, width: 48, minHeight: 64 },
  overviewTile: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 44,
    height: 44,
    borderRadius: radii.card,
    backgroundColor: colors.greenMist,
  },
  overviewLabel: { ...typography.micro, fontWeight: '600', color: colors.greenHouse },
  modeButton: { borderRadius: radii.control },
  pressed: pressedLooks.dimmed,
});
