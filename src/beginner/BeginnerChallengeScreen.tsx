import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { FittedText } from '@/ui/text/FittedText';
import { Heading } from '@/ui/text/Heading';
import { cardFrame, pageStyles, wideColumn } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';

type LevelStatus = 'completed' | 'active' | 'locked';

const LEVEL_DESCRIPTION = '包含听、读、选、跟读等任务';

const challenge = {
  title: '升级闯关',
  subtitle: '完成模块练习，解锁下一阶段',
  topAction: '排行榜',
  nextLevel: 'Lv.1 新手学员',
  progressText: '3 / 5 关完成',
  /** Of the way to the next level, not of the stages. */
  progressValue: 0.55,
  levels: [
    { order: '第1关', title: '听音选字母', status: 'completed' },
    { order: '第2关', title: '发音规则判断', status: 'completed' },
    { order: '第3关', title: '词汇配对', status: 'active' },
    { order: '第4关', title: '常用句跟读', status: 'locked' },
    { order: '第5关', title: '综合小测', status: 'locked' },
  ] satisfies { order: string; title: string; status: LevelStatus }[],
};

const STATUS_LOOKS = {
  completed: { label: '已完成', color: colors.greenQuiet },
  active: { label: '进行中', color: '#d99528' },
  locked: { label: '未解锁', color: colors.espressoSoft },
};

/** A fixed picture of the way through the village. */
export function BeginnerChallengeScreen() {
  const { bottom } = useSafeAreaInsets();
  const { title, subtitle, topAction, nextLevel, progressText, progressValue, levels } = challenge;
  return (
    <View style={pageStyles.page}>
      <TopBar title="基础入门" />
      <ScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.content, { paddingBottom: bottom + spacing.major }]}
      >
        <View style={styles.header}>
          <View style={styles.texts}>
            <Heading style={styles.title}>{title}</Heading>
            <Text style={styles.soft}>{subtitle}</Text>
          </View>
          <Pressable
            role="button"
            aria-label={topAction}
            style={({ pressed }) => [styles.pill, pressed && styles.pressed]}
          >
            <FittedText minimumFontScale={0.86} style={styles.pillLabel}>
              {topAction}
            </FittedText>
          </Pressable>
        </View>
        <View style={styles.hero}>
          <Text style={styles.heroTitle}>{nextLevel}</Text>
          <Text style={styles.heroText}>通过 5 个关卡后升级为 Lv.2 入门探索者</Text>
          <View style={styles.track}>
            <View style={[styles.progress, { width: `${progressValue * 100}%` }]} />
          </View>
          <Text style={[styles.heroText, styles.progressText]}>{progressText}</Text>
        </View>
        {levels.map(({ order, title: levelTitle, status }) => (
          <View key={order} style={[styles.level, status === 'completed' && styles.completed]}>
            <FittedText minimumFontScale={0.5} style={styles.order}>
              {order}
            </FittedText>
            <View style={styles.texts}>
              <Text style={styles.levelTitle}>{levelTitle}</Text>
              <Text style={styles.soft}>{LEVEL_DESCRIPTION}</Text>
            </View>
            <Text style={[styles.status, { color: STATUS_LOOKS[status].color }]}>
              {STATUS_LOOKS[status].label}
            </Text>
          </View>
        ))}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  content: { ...wideColumn, gap: spacing.card, padding: spacing.page },
  header: { flexDirection: 'row', alignItems: 'center', gap: spacing.card },
  texts: { flex: 1, gap: 2 },
  title: { ...typography.pageTitle, fontWeight: '700', color: colors.greenHouse },
  soft: { ...typography.label, color: colors.espressoSoft },
  pill: {
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: controlSizes.primary,
    paddingHorizontal: spacing.page,
    borderWidth: 1,
    borderColor: colors.greenQuiet,
    borderRadius: radii.full,
  },
  pillLabel: { ...typography.label, fontWeight: '600', color: colors.greenQuiet },
  pressed: pressedLooks.shrunk,
  hero: {
    gap: spacing.group,
    padding: spacing.section,
    borderRadius: radii.card,
    backgroundColor: colors.greenHouse,
  },
  heroTitle: { ...typography.sectionTitle, fontWeight: '700', color: colors.foam },
  heroText: { ...typography.label, color: colors.whiteSoft },
  track: {
    height: 8,
    marginTop: spacing.inline,
    overflow: 'hidden',
    borderRadius: radii.full,
    backgroundColor: 'rgba(255,255,255,0.2)',
  },
  progress: { height: '100%', borderRadius: radii.full, backgroundColor: colors.gold },
  progressText: { textAlign: 'right' },
  level: {
    ...cardFrame,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.card,
    padding: spacing.page,
  },
  completed: { backgroundColor: colors.greenMist },
  order: { ...typography.label, width: 44, fontWeight: '700', color: colors.greenHouse },
  levelTitle: { ...typography.cardTitle, fontWeight: '600', color: colors.greenHouse },
  status: { ...typography.label, fontWeight: '600' },
});
