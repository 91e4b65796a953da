import BookOpen from 'lucide-react-native/icons/book-open';
import Bookmark from 'lucide-react-native/icons/bookmark';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import { StyleSheet, Text, View } from 'react-native';

import { AppButton } from '@/ui/AppButton';
import { colors, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { cardFrame } from '@/ui/pageStyles';
import type { GrammarGuidePointEntry } from './grammarGuideRecords';

type GrammarPointCardProps = {
  point: GrammarGuidePointEntry;
  onOpenDetail: (point: GrammarGuidePointEntry) => void;
  onOpenQuiz: (point: GrammarGuidePointEntry) => void;
};

export function GrammarPointCard({ point, onOpenDetail, onOpenQuiz }: GrammarPointCardProps) {
  const { code, chapter, title, learnedAt, isFavorite } = point;
  return (
    <View style={styles.card}>
      <View style={styles.top}>
        <View style={styles.texts}>
          <Text numberOfLines={1} style={styles.chapter}>
            {[code, chapter].filter(Boolean).join(' · ')}
          </Text>
          <Heading level={3} style={styles.title}>
            {title}
          </Heading>
        </View>
        {learnedAt ? (
          <View role="img" aria-label="已学习">
            <Icon glyph={CircleCheck} size={20} color={colors.greenQuiet} />
          </View>
        ) : null}
        <View role="img" aria-label={isFavorite ? '已收藏' : '未收藏'}>
          <Icon
            glyph={Bookmark}
            size={20}
            color={isFavorite ? colors.gold : colors.espressoSoft}
            fill={isFavorite ? colors.gold : 'none'}
          />
        </View>
      </View>
      <View style={styles.buttons}>
        <AppButton
          flex
          size="compact"
          tone="secondary"
          label="开始讲解"
          leftIcon={<Icon glyph={BookOpen} size={16} color={colors.greenHouse} />}
          onPress={() => onOpenDetail(point)}
        />
        <AppButton flex size="compact" tone="gold" label="练习" onPress={() => onOpenQuiz(point)} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: spacing.card,
    marginHorizontal: spacing.page,
    marginBottom: spacing.card,
    padding: spacing.card,
    ...cardFrame,
  },
  top: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.group },
  texts: { flex: 1, gap: 2 },
  chapter: { ...typography.meta, fontWeight: '600', color: colors.greenQuiet },
  title: { ...typography.topBar, fontWeight: '700', color: colors.greenHouse },
  buttons: { flexDirection: 'row', gap: spacing.group },
});
