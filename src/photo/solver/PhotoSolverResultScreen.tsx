import CircleAlert from 'lucide-react-native/icons/circle-alert';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import RotateCw from 'lucide-react-native/icons/rotate-cw';
import Sparkles from 'lucide-react-native/icons/sparkles';
import { StyleSheet, Text, View } from 'react-native';

import { readRouteText, useAppLocalSearchParams, useAppRouter } from '@/platform/router';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { cardFrame } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { PinnedButton } from '../PinnedButton';
import { ResultPage } from '../ResultPage';
import { describeSolvedTask, parseSolvedTask, type ResultSectionContent } from './solvedQuestion';

/** One solved question, all of which came with the address. */
export function PhotoSolverResultScreen() {
  const router = useAppRouter();
  const task = parseSolvedTask(readRouteText(useAppLocalSearchParams().result));
  const { status, title, subtitle, sourceText, summary, sections } = describeSolvedTask(task);
  return (
    <ResultPage
      topBar={<TopBar title="做题" />}
      action={
        <PinnedButton
          icon={RotateCw}
          label={task?.inputType === 'text' ? '再解一题' : '再拍一题'}
          onPress={() => router.push('/photo-solver')}
        />
      }
    >
      <View style={styles.introduction}>
        <View style={styles.status}>
          <Icon glyph={Sparkles} size={17} color={colors.gold} />
          <Text style={styles.statusText}>{status}</Text>
        </View>
        <Heading style={styles.title}>{title}</Heading>
        <Text style={styles.subtitle}>{subtitle}</Text>
        <View style={styles.source}>
          <Text selectable style={styles.sourceText}>
            {sourceText}
          </Text>
        </View>
      </View>
      {summary !== '' && (
        <View style={styles.summary}>
          <Icon glyph={task ? CircleCheck : CircleAlert} size={22} color={colors.greenQuiet} />
          <Text style={styles.summaryText}>{summary}</Text>
        </View>
      )}
      {sections.map((section) => (
        <ResultSection key={section.title} section={section} />
      ))}
    </ResultPage>
  );
}

function ResultSection({ section: { title, badge, body } }: { section: ResultSectionContent }) {
  return (
    <View style={styles.section}>
      <View style={styles.sectionHead}>
        <Heading style={styles.sectionTitle}>{title}</Heading>
        {badge && (
          <View style={styles.badge}>
            <Text style={styles.badgeText}>{badge}</Text>
          </View>
        )}
      </View>
      {body.map((paragraph, place) => (
        <View key={place} style={styles.block}>
          <Text selectable style={styles.paragraph}>
            {paragraph}
          </Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  introduction: {
    gap: spacing.inline,
    padding: spacing.section,
    backgroundColor: colors.greenHouse,
    borderRadius: radii.card,
  },
  status: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  statusText: { ...typography.label, color: colors.gold, fontWeight: '700' },
  title: { ...typography.pageTitle, color: colors.foam, fontWeight: '700' },
  subtitle: { ...typography.label, color: colors.whiteSoft },
  source: {
    marginTop: spacing.group,
    padding: spacing.card,
    backgroundColor: 'rgba(255,255,255,0.1)',
    borderRadius: radii.control,
  },
  sourceText: { ...typography.cardTitle, lineHeight: 24, color: colors.foam },
  summary: {
    flexDirection: 'row',
    gap: spacing.card,
    padding: spacing.page,
    backgroundColor: colors.greenSoft,
    borderRadius: radii.card,
  },
  summaryText: { ...typography.topBar, lineHeight: 23, flex: 1, color: colors.greenHouse, fontWeight: '700' },
  section: { ...cardFrame, gap: spacing.card, padding: spacing.page },
  sectionHead: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  sectionTitle: { ...typography.sectionTitle, color: colors.greenHouse, fontWeight: '700' },
  badge: {
    paddingHorizontal: 10,
    paddingVertical: 3,
    backgroundColor: colors.goldLightest,
    borderRadius: radii.full,
  },
  badgeText: { ...typography.meta, color: '#7a5a1c', fontWeight: '700' },
  block: { paddingLeft: spacing.card, borderLeftColor: colors.greenSoft, borderLeftWidth: 3 },
  paragraph: { ...typography.cardTitle, lineHeight: 24, color: colors.espresso },
});
