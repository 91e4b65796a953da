import AudioLines from 'lucide-react-native/icons/audio-lines';
import Bookmark from 'lucide-react-native/icons/bookmark';
import Mic from 'lucide-react-native/icons/mic';
import Pause from 'lucide-react-native/icons/pause';
import Volume2 from 'lucide-react-native/icons/volume-2';
import type { LucideIcon } from 'lucide-react-native';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { stripRussianStressMarks } from '@/contracts';
import { TappableRussianText, useDictionaryDetailSheet } from '@/dictionary';
import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { FittedText } from '@/ui/text/FittedText';
import { Icon } from '@/ui/Icon';
import { IconButton } from '@/ui/IconButton';
import { cardFrame } from '@/ui/pageStyles';
import { StaticSelectableText } from '@/ui/text/StaticSelectableText';
import type { BeginnerUtterance } from '../beginnerVillageRecords';

type FavoriteButtonProps = {
  isFavorite: boolean;
  /** The favourites have been read. */
  isKnown: boolean;
  isChanging: boolean;
  onPress: () => void;
};

type SentenceCardProps = {
  sentence: BeginnerUtterance;
  /** Of the dialogue, where the sentence stands outside of it. */
  topic?: string | null;
  favorite: FavoriteButtonProps;
  isPlaying: boolean;
  isLoading: boolean;
  onTogglePlayback: () => void;
  onFollowRead: () => void;
  ownRecording: { isPlaying: boolean; isSought: boolean; isLocked: boolean; onPress: () => void };
};

/** What somebody says, with all that a learner can do with it. */
export function SentenceCard({
  sentence: { role, russianText, chineseText, audioUrl },
  topic,
  favorite,
  isPlaying,
  isLoading,
  onTogglePlayback,
  onFollowRead,
  ownRecording,
}: SentenceCardProps) {
  const { openDictionaryDetail } = useDictionaryDetailSheet();
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <Text style={styles.role}>{role}</Text>
        <View style={styles.texts}>
          <TappableRussianText
            text={russianText}
            describePress={(word) => `查看单词 ${word}`}
            onWordPress={(word) => openDictionaryDetail({ q: stripRussianStressMarks(word) })}
            wordColor={colors.greenHouse}
            style={styles.russian}
          />
          <StaticSelectableText text={chineseText} style={styles.chinese} />
          {topic ? <Text style={styles.topic}>{topic}</Text> : null}
        </View>
        <FavoriteButton {...favorite} russianText={russianText} />
      </View>
      <View style={styles.actions}>
        <IconButton
          look="filled"
          glyph={isPlaying ? Pause : Volume2}
          label={isPlaying ? '暂停' : '播放'}
          isBusy={isLoading}
          isPressableWhileBusy
          disabled={!audioUrl}
          onPress={onTogglePlayback}
        />
        <SmallButton label="跟读" glyph={Mic} onPress={onFollowRead} />
        <SmallButton
          label={ownRecording.isPlaying ? '暂停录音' : '我的录音'}
          glyph={ownRecording.isPlaying ? Pause : AudioLines}
          isBusy={ownRecording.isSought}
          disabled={ownRecording.isLocked}
          onPress={ownRecording.onPress}
        />
      </View>
    </View>
  );
}

function FavoriteButton({
  russianText,
  isFavorite,
  isKnown,
  isChanging,
  onPress,
}: FavoriteButtonProps & { russianText: string }) {
  return (
    <IconButton
      look={isFavorite ? 'marked' : 'bare'}
      glyph={Bookmark}
      icon={{ size: 21 }}
      label={`${isFavorite ? '取消收藏' : '收藏'} ${russianText}`}
      isBusy={isChanging}
      disabled={!isKnown}
      style={styles.favorite}
      onPress={onPress}
    />
  );
}

type SmallButtonProps = {
  label: string;
  glyph: LucideIcon;
  isBusy?: boolean;
  disabled?: boolean;
  onPress: () => void;
};

function SmallButton({ label, glyph, isBusy = false, disabled = false, onPress }: SmallButtonProps) {
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-busy={isBusy}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.small, pressed && styles.pressed]}
    >
      {isBusy ? (
        <ActivityIndicator size="small" color={colors.greenHouse} />
      ) : (
        <Icon glyph={glyph} size={17} color={colors.greenHouse} />
      )}
      <FittedText minimumFontScale={0.8} style={styles.smallLabel}>
        {label}
      </FittedText>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: {
    ...cardFrame,
    gap: spacing.card,
    marginHorizontal: spacing.page,
    marginBottom: spacing.card,
    padding: spacing.page,
  },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.card },
  role: {
    ...typography.meta,
    minWidth: 40,
    paddingHorizontal: 6,
    paddingVertical: 4,
    overflow: 'hidden',
    borderRadius: radii.small,
    fontWeight: '600',
    color: colors.greenQuiet,
    textAlign: 'center',
    backgroundColor: colors.greenMist,
  },
  texts: { flex: 1, gap: spacing.inline },
  russian: { fontSize: 19, lineHeight: 28, fontWeight: '600', color: colors.greenHouse },
  chinese: { ...typography.body, color: colors.espressoSoft },
  topic: { ...typography.meta, color: colors.greenQuiet },
  // The glyph ends where the card's content ends, beside the first line.
  favorite: { marginTop: -8, marginRight: -11 },
  actions: { flexDirection: 'row', alignItems: 'center', gap: spacing.group },
  small: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minHeight: controlSizes.primary,
    paddingHorizontal: spacing.group,
    borderRadius: radii.full,
    backgroundColor: colors.greenMist,
  },
  smallLabel: { ...typography.label, flexShrink: 1, fontWeight: '600', color: colors.greenHouse },
  pressed: pressedLooks.shrunk,
});
