import Ellipsis from 'lucide-react-native/icons/ellipsis';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { BookCover, type BookCoverProps } from './BookCover';
import { colors, spacing, typography } from '../designTokens';
import { IconButton } from '../IconButton';
import { cardFrame } from '../pageStyles';
import { ProgressBar } from '../ProgressBar';

type StudyBookCardProps = {
  cover: Omit<BookCoverProps, 'title'>;
  title: string;
  /** Beside the title. */
  mark?: ReactNode;
  progressLabel: string;
  progressPercent: number;
  /** Without it the card has no menu. */
  onOpenMenu?: () => void;
  isMenuBusy?: boolean;
  isMenuDisabled?: boolean;
  /** The ways in. */
  children: ReactNode;
};

/** A book that the learner studies: how far, what can be done with it, and the ways in. */
export function StudyBookCard({
  cover,
  title,
  mark,
  progressLabel,
  progressPercent,
  onOpenMenu,
  isMenuBusy = false,
  isMenuDisabled = false,
  children,
}: StudyBookCardProps) {
  return (
    <View style={styles.card}>
      <View style={styles.main}>
        <BookCover title={title} {...cover} />
        <View style={styles.texts}>
          <View style={[styles.titleLine, onOpenMenu && styles.besideMenu]}>
            <Text numberOfLines={2} style={styles.title}>
              {title}
            </Text>
            {mark}
          </View>
          <Text style={styles.progressLabel}>{progressLabel}</Text>
          <ProgressBar percent={progressPercent} />
        </View>
      </View>
      <View style={styles.actions}>{children}</View>
      {onOpenMenu && (
        <IconButton
          look="faint"
          size={MENU_SIZE}
          glyph={Ellipsis}
          label={`打开“${title}”操作菜单`}
          isBusy={isMenuBusy}
          disabled={isMenuDisabled}
          style={styles.menu}
          onPress={onOpenMenu}
        />
      )}
    </View>
  );
}

const MENU_SIZE = 36;

const styles = StyleSheet.create({
  card: { ...cardFrame, gap: spacing.card, padding: spacing.card },
  main: { flexDirection: 'row', alignItems: 'center', gap: spacing.card },
  texts: { flex: 1, gap: spacing.inline },
  titleLine: { flexDirection: 'row', alignItems: 'center', gap: spacing.group },
  besideMenu: { paddingRight: MENU_SIZE - spacing.inline },
  title: { ...typography.cardTitle, flexShrink: 1, color: colors.greenHouse, fontWeight: '700' },
  progressLabel: { ...typography.meta, color: colors.espressoSoft, fontVariant: ['tabular-nums'] },
  actions: { flexDirection: 'row', gap: spacing.group },
  menu: { position: 'absolute', top: spacing.inline, right: spacing.inline },
});
