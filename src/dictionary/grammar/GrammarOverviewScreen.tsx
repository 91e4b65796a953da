import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { colors, radii, shadows, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { pageStyles, wideColumn } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { GRAMMAR_OVERVIEW_SECTIONS, type GrammarOverviewSection } from './grammarOverviewSections';

/** What the guide covers, chapter by chapter. It needs no server. */
export function GrammarOverviewScreen() {
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={pageStyles.page}>
      <TopBar title="语法宝典" />
      <ScrollView
        tabIndex={0}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.content, { paddingBottom: bottom + spacing.major }]}
      >
        <View style={styles.intro}>
          <View style={styles.fill}>
            <Heading style={styles.introTitle}>语法宝典</Heading>
            <Text style={styles.introText}>系统覆盖俄语词法与句法核心知识</Text>
          </View>
          <Text style={styles.introBadge}>概览</Text>
        </View>
        <HeroCard />
        <View style={styles.summaries}>
          {GRAMMAR_OVERVIEW_SECTIONS.map((section) => (
            <SummaryCard key={section.title} section={section} />
          ))}
        </View>
        {GRAMMAR_OVERVIEW_SECTIONS.map((section) => (
          <GrammarOverviewSectionCard key={section.title} section={section} />
        ))}
        <Text style={styles.note}>每个知识点均可展开为：完整讲解 · 例句解析 · 选择题练习 · 收藏复习</Text>
      </ScrollView>
    </View>
  );
}

function HeroCard() {
  return (
    <View style={styles.hero}>
      <View aria-hidden style={styles.monogram}>
        <Text style={styles.monogramLatin}>A</Text>
        <Text style={styles.monogramCyrillic}>Я</Text>
      </View>
      <Text style={styles.heroTitle}>俄语语法知识库</Text>
      <Text style={styles.heroText}>从规则理解到句子应用</Text>
      <View accessible aria-label="199 个知识点" style={styles.total}>
        <Text style={styles.totalFigure}>199</Text>
        <Text style={styles.totalUnit}>个知识点</Text>
      </View>
      <View style={styles.heroPills}>
        {['讲解', '例句', '练习'].map((label) => (
          <Text key={label} style={styles.heroPill}>
            {label}
          </Text>
        ))}
      </View>
    </View>
  );
}

function SummaryCard({ section }: { section: GrammarOverviewSection }) {
  const { summaryFill, line, strong } = ACCENTS[section.accent];
  return (
    <View style={[styles.summary, { backgroundColor: summaryFill, borderColor: line }]}>
      <Text style={[styles.summaryTitle, { color: strong }]}>{section.title}</Text>
      <Text style={styles.summaryPoints}>{`${section.pointCount} 点`}</Text>
      <Text style={styles.summaryChapters}>{`${section.chapterCount} 章`}</Text>
    </View>
  );
}

function GrammarOverviewSectionCard({ section }: { section: GrammarOverviewSection }) {
  const { fill, line, badgeFill, strong } = ACCENTS[section.accent];
  return (
    <View style={[styles.section, { backgroundColor: fill, borderColor: line }]}>
      <View style={styles.sectionHead}>
        <Heading style={[styles.sectionTitle, { color: strong }]}>{section.partTitle}</Heading>
        <Text style={[styles.sectionBadge, { backgroundColor: badgeFill, color: strong }]}>
          {`${section.pointCount} 点`}
        </Text>
      </View>
      <View style={styles.chapters}>
        {section.chapters.map(({ code, title, pointCount }) => (
          <View key={code} style={styles.chapter}>
            <View style={[styles.codeBadge, { backgroundColor: badgeFill }]}>
              <Text style={[styles.code, { color: strong }]}>{code}</Text>
            </View>
            <View style={styles.fill}>
              <Text numberOfLines={2} style={styles.chapterTitle}>
                {title}
              </Text>
              <Text style={styles.chapterSize}>{`${pointCount} 个知识点`}</Text>
            </View>
          </View>
        ))}
      </View>
    </View>
  );
}

const ACCENTS = {
  green: {
    fill: colors.greenWash,
    summaryFill: colors.greenMist,
    line: colors.greenSoft,
    badgeFill: colors.greenSoft,
    strong: colors.greenDeep,
  },
  gold: {
    fill: colors.goldLightest,
    summaryFill: '#fff6e5',
    line: '#eadfcf',
    badgeFill: '#fbe9c9',
    strong: '#b47717',
  },
} as const;

const pill = { ...typography.meta, overflow: 'hidden', borderRadius: radii.full } as const;

const styles = StyleSheet.create({
  content: {
    gap: spacing.card,
    ...wideColumn,
    padding: spacing.page,
  },
  fill: { flex: 1 },
  intro: { flexDirection: 'row', alignItems: 'center', gap: spacing.card },
  introTitle: { ...typography.pageTitle, fontWeight: '700', color: colors.greenHouse },
  introText: { ...typography.label, color: colors.espressoSoft },
  introBadge: {
    ...pill,
    paddingHorizontal: spacing.card,
    paddingVertical: 5,
    fontWeight: '700',
    color: colors.greenQuiet,
    backgroundColor: colors.greenSoft,
  },
  hero: {
    overflow: 'hidden',
    padding: spacing.section,
    borderRadius: radii.sheet,
    backgroundColor: colors.greenHouse,
    ...shadows.card,
  },
  monogram: {
    position: 'absolute',
    top: 20,
    right: 12,
    alignItems: 'center',
    justifyContent: 'center',
    width: 112,
    height: 112,
    borderWidth: 2,
    borderColor: colors.gold,
    borderRadius: radii.full,
    opacity: 0.55,
  },
  monogramLatin: {
    position: 'absolute',
    top: 14,
    left: 26,
    fontSize: 38,
    lineHeight: 46,
    fontWeight: '700',
    color: colors.whiteSoft,
  },
  monogramCyrillic: {
    position: 'absolute',
    right: 24,
    bottom: 14,
    fontSize: 38,
    lineHeight: 46,
    fontWeight: '700',
    color: colors.gold,
  },
  heroTitle: { ...typography.pageTitle, fontWeight: '700', color: colors.foam },
  heroText: { ...typography.label, color: colors.whiteSoft },
  total: { flexDirection: 'row', alignItems: 'baseline', gap: spacing.group, marginTop: spacing.card },
  totalFigure: { fontSize: 52, lineHeight: 60, fontWeight: '800', color: colors.foam },
  totalUnit: { ...typography.body, fontWeight: '600', color: colors.whiteSoft },
  heroPills: { flexDirection: 'row', gap: spacing.group, marginTop: spacing.card },
  heroPill: {
    ...pill,
    paddingHorizontal: spacing.card,
    paddingVertical: 4,
    fontWeight: '600',
    color: colors.foam,
    backgroundColor: 'rgba(255,255,255,0.14)',
  },
  summaries: { flexDirection: 'row', gap: spacing.card },
  summary: { flex: 1, padding: spacing.card, borderWidth: 1, borderRadius: radii.card },
  summaryTitle: { ...typography.label, fontWeight: '700' },
  summaryPoints: { fontSize: 24, lineHeight: 32, fontWeight: '800', color: colors.greenHouse },
  summaryChapters: { ...typography.meta, color: colors.espressoSoft },
  section: {
    gap: spacing.card,
    padding: spacing.card,
    borderWidth: 1,
    borderRadius: radii.card,
  },
  sectionHead: { flexDirection: 'row', alignItems: 'center' },
  sectionTitle: { ...typography.sectionTitle, flex: 1, fontWeight: '700' },
  sectionBadge: { ...pill, paddingHorizontal: 10, paddingVertical: 3, fontWeight: '700' },
  chapters: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    rowGap: spacing.group,
  },
  chapter: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    width: '48.8%',
    padding: spacing.group,
    borderRadius: radii.control,
    backgroundColor: colors.foam,
  },
  codeBadge: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 30,
    height: 30,
    borderRadius: radii.small,
  },
  code: { ...typography.meta, fontWeight: '700', fontVariant: ['tabular-nums'] },
  chapterTitle: { ...typography.label, fontWeight: '600', color: colors.greenHouse },
  chapterSize: { ...typography.micro, color: colors.espressoSoft },
  note: {
    ...typography.meta,
    color: colors.espressoSoft,
    paddingHorizontal: spacing.major,
    textAlign: 'center',
  },
});
