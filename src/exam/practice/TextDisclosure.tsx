import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { type ReactNode, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { StaticSelectableText } from '@/ui/text/StaticSelectableText';
import { exerciseStyles } from './exerciseStyles';
import { indentExerciseParagraphs } from './inlineTemplate';

/** A translation that learners look at when they want to. */
export function TranslationDisclosure({ text }: { text: string }) {
  return <TextDisclosure openLabel="翻译" closeLabel="收起翻译" text={indentExerciseParagraphs(text)} />;
}

type ListeningMaterialDisclosureProps = {
  transcript: string;
  translation?: string | null;
  indentFirstLine: boolean;
};

/** What was heard, and with it what that means. */
export function ListeningMaterialDisclosure({
  transcript,
  translation,
  indentFirstLine,
}: ListeningMaterialDisclosureProps) {
  return (
    <TextDisclosure
      openLabel="查看原文"
      closeLabel="收起原文"
      text={indentFirstLine ? indentExerciseParagraphs(transcript) : transcript}
    >
      {translation ? (
        <TextDisclosure
          openLabel="查看翻译"
          closeLabel="收起翻译"
          text={indentExerciseParagraphs(translation)}
        />
      ) : null}
    </TextDisclosure>
  );
}

type TextDisclosureProps = { openLabel: string; closeLabel: string; text: string; children?: ReactNode };

/** What is below the text begins anew whenever the text is opened. */
function TextDisclosure({ openLabel, closeLabel, text, children }: TextDisclosureProps) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <View style={styles.disclosure}>
      <Pressable
        role="button"
        aria-expanded={isOpen}
        onPress={() => setIsOpen(!isOpen)}
        style={({ pressed }) => [styles.toggle, pressed && styles.pressed]}
      >
        <Text style={styles.label}>{isOpen ? closeLabel : openLabel}</Text>
        <Icon glyph={isOpen ? ChevronUp : ChevronDown} size={18} color={colors.greenQuiet} />
      </Pressable>
      {isOpen && (
        <>
          <StaticSelectableText text={text} style={exerciseStyles.text} />
          {children}
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  disclosure: { gap: spacing.card },
  toggle: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.inline,
    minHeight: controlSizes.primary,
    backgroundColor: colors.greenMist,
    borderRadius: radii.control,
  },
  label: { ...typography.label, color: colors.greenQuiet, fontWeight: '700' },
  pressed: pressedLooks.faded,
});
