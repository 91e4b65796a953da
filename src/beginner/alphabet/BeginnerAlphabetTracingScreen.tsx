import { ScrollView, StyleSheet, View } from 'react-native';
import { readRouteText, useAppLocalSearchParams } from '@/platform/router';
import { AppButton } from '@/ui/AppButton';
import { spacing } from '@/ui/designTokens';
import { cardFrame, narrowColumn } from '@/ui/pageStyles';
import { PageStatus } from '@/ui/status/PageStatus';
import { TopBar } from '@/ui/TopBar';
import { useGoBack } from '@/ui/useGoBack';
import type { BeginnerAlphabetLetter } from '../beginnerVillageRecords';
import { BeginnerVillagePage } from '../BeginnerVillagePage';
import { getLetterPair } from './alphabetSequence';
import { LetterAnimation } from './HandwritingAnimation';
import { RUSSIAN_LETTER_GLYPHS } from './letterGlyphs';
import { LetterTracingPractice } from './LetterTracingPractice';

const TITLE = '手写练习';
const ANIMATION_HEIGHT = 128;

export function BeginnerAlphabetTracingScreen() {
  const id = readRouteText(useAppLocalSearchParams().id);
  const goBack = useGoBack();
  return (
    <BeginnerVillagePage title={TITLE} subtitle="" waiting={{ title: '正在加载字母…' }} keepsContent>
      {({ alphabet }) => {
        const letter = alphabet.find((each) => each.id === id);
        const forms = listTraceableForms(letter);
        if (!letter || forms.length === 0) {
          return (
            <>
              <TopBar title={TITLE} />
              <PageStatus
                title="这个字母暂时没有可用的描写模板。"
                action={<AppButton label="返回字母详情" onPress={goBack} />}
              />
            </>
          );
        }
        return (
          <>
            <TopBar title={TITLE} subtitle={letter.displayText} />
            <ScrollView contentContainerStyle={styles.content}>
              <View style={styles.animation}>
                <LetterAnimation key={id} letter={letter} height={ANIMATION_HEIGHT} />
              </View>
              <LetterTracingPractice key={`${id}:forms`} forms={forms} />
            </ScrollView>
          </>
        );
      }}
    </BeginnerVillagePage>
  );
}

/** Capital first. */
function listTraceableForms(letter: BeginnerAlphabetLetter | undefined): string[] {
  const forms = letter ? getLetterPair(letter) : '';
  return [...new Set(forms)].filter((form) => RUSSIAN_LETTER_GLYPHS[form]);
}

const styles = StyleSheet.create({
  content: { ...narrowColumn, gap: spacing.card, padding: spacing.page },
  animation: { ...cardFrame, justifyContent: 'center', height: ANIMATION_HEIGHT, overflow: 'hidden' },
});
