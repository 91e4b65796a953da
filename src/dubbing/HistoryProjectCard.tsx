/*
 * Draws one history record with its title, kind, saving state and three buttons. Two facts steer
 * it: the record's own downloadStatus says whether the audio is on the phone, and isRestoring from
 * the parent says whether work on it is under way. Playing needs a ready record, the middle button
 * either downloads or retries, and the bookmark works in any state. Each press hands the whole
 * record back to the parent.
 */
import type { LucideIcon } from 'lucide-react-native';
import Bookmark from 'lucide-react-native/icons/bookmark';
import Download from 'lucide-react-native/icons/download';
import Play from 'lucide-react-native/icons/play';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';

import type { AiDubbingLocalHistoryRecord } from '@/storage/aiDubbingLocalHistory';
import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { IconButton } from '@/ui/IconButton';
import { cardFrame } from '@/ui/pageStyles';

/**
 * Takes the record, so that a parent can share one function among all cards.
 */
type RecordAction = (record: AiDubbingLocalHistoryRecord) => void;

export type HistoryRecordActions = {
  onPlay: RecordAction;
  onDownload: RecordAction;
  onFavorite: RecordAction;
  /** For audio that has not reached the phone. */
  onRetry: RecordAction;
};

type HistoryProjectCardProps = HistoryRecordActions & {
  project: AiDubbingLocalHistoryRecord;
  /**
   * Matters most while the record isn't ready: it then blocks a second retry. On a ready record it
   * merely turns the emblem into a spinner.
   */
  isRestoring: boolean;
};

export function HistoryProjectCard({
  project,
  isRestoring,
  onPlay,
  onDownload,
  onFavorite,
  onRetry,
}: HistoryProjectCardProps) {
  const { title, mode, favorite } = project;
  const isDialogue = mode === 'dialogue';
  // Any status other than "ready" counts as not saved. Such a record can't be played; its middle
  // button reads 重试保存 and calls onRetry, and stays disabled while isRestoring is true. Once ready,
  // the same button reads 下载 and calls onDownload.
  const isReady = project.downloadStatus === 'ready';
  // Has to stand out from the emblem's background, which is dark for a dialogue and pale for a
  // single voice. Change it together with dialogueEmblem.
  const emblemColor = isDialogue ? colors.foam : colors.greenQuiet;
  return (
    <View role="group" aria-label={title} style={styles.card}>
      {/* It looks like a button, so it is one; a screen reader has the button at the end. */}
      <Pressable
        aria-hidden
        tabIndex={-1}
        disabled={!isReady}
        onPress={() => onPlay(project)}
        style={({ pressed }) => [
          styles.emblem,
          isDialogue && styles.dialogueEmblem,
          pressed && styles.pressed,
        ]}
      >
        {isRestoring ? (
          <ActivityIndicator size="small" color={emblemColor} />
        ) : (
          <Icon glyph={Play} size={20} color={emblemColor} />
        )}
      </Pressable>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.title}>
          {title}
        </Text>
        <Text style={styles.status}>
          {`${isDialogue ? '对话配音' : '单人朗读'} · ${describeAudio(isReady, isRestoring)}`}
        </Text>
      </View>
      <View style={styles.actions}>
        <IconActionButton icon={Play} label="播放" disabled={!isReady} onPress={() => onPlay(project)} />
        <IconActionButton
          icon={Download}
          label={isReady ? '下载' : '重试保存'}
          disabled={!isReady && isRestoring}
          onPress={() => (isReady ? onDownload(project) : onRetry(project))}
        />
        <IconActionButton
          icon={Bookmark}
          label={favorite ? '取消收藏' : '收藏'}
          isMarked={favorite}
          onPress={() => onFavorite(project)}
        />
      </View>
    </View>
  );
}

/**
 * Ready is checked first, so a saved record reads as saved even while isOnItsWay is true. Not
 * ready gives 处理中 during the work and an invitation to retry otherwise.
 */
function describeAudio(isReady: boolean, isOnItsWay: boolean): string {
  if (isReady) return '已保存到本机';
  return isOnItsWay ? '处理中' : '等待保存，可重试';
}

type IconActionButtonProps = {
  icon: LucideIcon;
  label: string;
  /**
   * Left out for buttons that have no on and off; they look the same as an unmarked one.
   */
  isMarked?: boolean;
  disabled?: boolean;
  onPress: () => void;
};

/**
 * Gives the card's buttons one icon size and turns isMarked into a look.
 */
function IconActionButton({ icon, label, isMarked, disabled, onPress }: IconActionButtonProps) {
  return (
    <IconButton
      look={isMarked ? 'marked' : 'bare'}
      glyph={icon}
      icon={{ size: 19 }}
      label={label}
      disabled={disabled}
      onPress={onPress}
    />
  );
}

/**
 * The texts start from a width of 120 and take what is left. Where the row is too narrow, the
 * buttons wrap below, and flex-end keeps them on the right.
 */
const styles = StyleSheet.create({
  card: {
    ...cardFrame,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'flex-end',
    paddingVertical: spacing.card,
    // The buttons bring room of their own.
    paddingRight: spacing.inline,
    paddingLeft: spacing.card,
  },
  emblem: {
    alignItems: 'center',
    justifyContent: 'center',
    width: controlSizes.secondary,
    height: controlSizes.secondary,
    backgroundColor: colors.greenMist,
    borderRadius: radii.card,
  },
  dialogueEmblem: { backgroundColor: colors.greenHouse },
  pressed: pressedLooks.faded,
  texts: { flexBasis: 120, flexGrow: 1, flexShrink: 1, marginLeft: spacing.group },
  title: { ...typography.cardTitle, color: colors.greenHouse, fontWeight: '700' },
  status: { ...typography.meta, color: colors.espressoSoft },
  actions: { flexDirection: 'row' },
});
