/*
 * Turns the state of the AI explanation into the content of one tab. The states without content
 * each return a notice or a loading card early; what remains is drawn as a card of titled sections
 * with dividers between them.
 */
import BookOpen from 'lucide-react-native/icons/book-open';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';

import { colors } from '@/ui/designTokens';
import { SelectableBodyText } from '@/ui/text/StaticSelectableText';
import { AiExplanationBulletRows, AiSectionTitle } from './AiExplanationParts';
import type { AiExplanationState } from './aiExplanation';
import { CardSurface, EmptyTabContent, ThinDivider } from './cards';
import { LoadingCard } from './LoadingCard';

/** The tab that holds the whole AI explanation, or says why it isn't there. */
export function AiExplanationSection({ state }: { state: AiExplanationState }) {
  // Each case returns, so the code after the switch runs just for the remaining status, whose
  // state carries the content. A new status without a case here would fall through to that code.
  switch (state.status) {
    case 'unavailable':
      return <EmptyTabContent text={state.reason} />;
    case 'loading':
      return <LoadingCard title="加载中" text="其他词典内容可继续查看。" />;
    case 'unreadable':
      return <EmptyTabContent text="更多解释暂时无法读取，其他词典内容不受影响。" />;
    case 'processing':
      return <LoadingCard title="加载中" text="加载完成后会自动展示。" />;
    case 'failed':
      return (
        <CardSurface icon={TriangleAlert} title="更多解释">
          <SelectableBodyText text="更多解释加载失败，请稍后再试。" style={styles.text} />
        </CardSurface>
      );
  }

  // Missing content becomes an empty object and so an empty list, which ends in the same notice as
  // an explanation without sections.
  const { sections = [], senseExamples } = state.content ?? {};
  if (sections.length === 0) return <EmptyTabContent text="当前词条暂无更多解释内容。" />;
  // The divider comes before each section but the first, so three sections get two dividers and
  // none trails at the end.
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

const styles = StyleSheet.create({
  sections: { gap: 16 },
  section: { gap: 8 },
  text: { fontSize: 15, lineHeight: 23, color: colors.espressoSoft },
});
