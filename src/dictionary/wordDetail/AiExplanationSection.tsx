import BookOpen from 'lucide-react-native/icons/book-open';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { Fragment } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { colors, radii } from '@/ui/designTokens';
import { SelectableBodyText } from '@/ui/StaticSelectableText';
import { AiExplanationBulletRows, AiSectionTitle, SkeletonLines } from './AiExplanationParts';
import type { AiExplanationState } from './aiExplanationState';
import { CardShell, CardSurface, EmptyTabContent, ThinDivider } from './cards';

/** The tab that holds the whole AI explanation, or says why it isn't there. */
export function AiExplanationSection({ state }: { state: AiExplanationState }) {
  switch (state.status) {
    case 'unavailable':
      return <EmptyTabContent text={state.reason} />;
    case 'loading':
      return <AiExplanationLoadingContent text="其他词典内容可继续查看。" />;
    case 'unreadable':
      return <EmptyTabContent text="更多解释暂时无法读取，其他词典内容不受影响。" />;
    case 'processing':
      return <AiExplanationLoadingContent text="加载完成后会自动展示。" />;
    case 'failed':
      return (
        <CardSurface icon={TriangleAlert} title="更多解释">
          <SelectableBodyText text="更多解释加载失败，请稍后再试。" style={styles.text} />
        </CardSurface>
      );
  }

  const { sections = [], senseExamples } = state.content ?? {};
  if (sections.length === 0) return <EmptyTabContent text="当前词条暂无更多解释内容。" />;
  return (
    <CardSurface icon={BookOpen} title="更多解释">
      <View style={styles.sections}>
        {sections.map((section, place) => (
          <Fragment key={place}>
            {place > 0 && <ThinDivider />}
            <View style={styles.section}>
              <AiSectionTitle title={section.title} />
              <AiExplanationBulletRows section={section} senseExamples={senseExamples} wordActions />
            </View>
          </Fragment>
        ))}
      </View>
    </CardSurface>
  );
}

function AiExplanationLoadingContent({ text }: { text: string }) {
  return (
    <CardShell>
      <View aria-live="polite" style={styles.loadingHead}>
        <View style={styles.badge}>
          <ActivityIndicator size="small" color={colors.greenQuiet} />
        </View>
        <View style={styles.loadingTexts}>
          <Text style={styles.loadingTitle}>加载中</Text>
          <Text style={styles.loadingText}>{text}</Text>
        </View>
      </View>
      <SkeletonLines widths={['92%', '78%', '54%']} />
    </CardShell>
  );
}

const styles = StyleSheet.create({
  sections: { gap: 16 },
  section: { gap: 8 },
  text: { fontSize: 15, lineHeight: 23, color: colors.espressoSoft },
  loadingHead: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  badge: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 38,
    height: 38,
    borderRadius: radii.full,
    backgroundColor: colors.greenMist,
  },
  loadingTexts: { flex: 1, gap: 2 },
  loadingTitle: { fontSize: 16, lineHeight: 22, fontWeight: '900', color: colors.greenHouse },
  loadingText: { fontSize: 13, lineHeight: 19, color: colors.espressoSoft },
});
