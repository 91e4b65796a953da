import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppButton } from '@/ui/AppButton';
import { colors, spacing } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { wideColumn } from '@/ui/pageStyles';
import type { BeginnerAlphabetLetter } from '../beginnerVillageRecords';

type LetterStepsProps = {
  previousItem: BeginnerAlphabetLetter | undefined;
  nextItem: BeginnerAlphabetLetter | undefined;
  onStep: (letter: BeginnerAlphabetLetter) => void;
};

/** At the bottom of the page: to the letters before and after. */
export function LetterSteps({ previousItem, nextItem, onStep }: LetterStepsProps) {
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={[styles.bar, { paddingBottom: spacing.card + bottom }]}>
      <View style={styles.buttons}>
        <AppButton
          flex
          label="上一个"
          tone="secondary"
          disabled={!previousItem}
          leftIcon={<Icon glyph={ChevronLeft} size={18} color={colors.greenHouse} />}
          onPress={() => previousItem && onStep(previousItem)}
        />
        <AppButton
          flex
          label="下一个"
          disabled={!nextItem}
          rightIcon={<Icon glyph={ChevronRight} size={18} color={colors.foam} />}
          onPress={() => nextItem && onStep(nextItem)}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    paddingTop: spacing.card,
    paddingHorizontal: spacing.page,
    borderTopWidth: 1,
    borderTopColor: colors.clayLine,
    backgroundColor: colors.foam,
  },
  buttons: { ...wideColumn, flexDirection: 'row', gap: spacing.card },
});
