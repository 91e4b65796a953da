import Check from 'lucide-react-native/icons/check';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { AppBottomSheet } from '@/ui/AppBottomSheet';
import { describeSelection } from '@/ui/describeSelection';
import { colors, controlSizes, radii, spacing, typography } from '@/ui/designTokens';
import { FittedText } from '@/ui/FittedText';
import { Heading } from '@/ui/Heading';
import { Icon } from '@/ui/Icon';
import type { TranslationLanguage } from '../translationRecords';
import { shortenLanguageName } from './translationStatus';

type LanguageSelectProps = {
  /** For a language that is not among the options. */
  label: string;
  /** A language's code. */
  value: string;
  options: TranslationLanguage[];
  disabled: boolean;
  onChange: (code: string) => void;
};

export function LanguageSelect({ label, value, options, disabled, onChange }: LanguageSelectProps) {
  const [isOpen, setIsOpen] = useState(false);
  const isLocked = disabled || options.length === 0;
  const name = options.find(({ code }) => code === value)?.name ?? label;
  return (
    <>
      <Pressable
        role="button"
        aria-label={`选择${label}`}
        disabled={isLocked}
        onPress={() => setIsOpen(true)}
        style={({ pressed }) => [styles.button, pressed && styles.pressed, isLocked && styles.disabled]}
      >
        <FittedText maxFontSizeMultiplier={1.05} minimumFontScale={0.82} style={styles.name}>
          {shortenLanguageName(name)}
        </FittedText>
        <Icon glyph={ChevronDown} size={17} color={colors.espressoSoft} />
      </Pressable>
      <AppBottomSheet label="选择语种" visible={isOpen} onClose={() => setIsOpen(false)}>
        <Heading style={styles.title}>选择语种</Heading>
        <View style={styles.options}>
          {options.map((option) => {
            const isCurrent = option.code === value;
            return (
              <Pressable
                key={option.code}
                role="button"
                {...describeSelection(isCurrent)}
                onPress={() => {
                  setIsOpen(false);
                  onChange(option.code);
                }}
                style={({ pressed }) => [
                  styles.option,
                  isCurrent && styles.current,
                  pressed && styles.pressed,
                ]}
              >
                <Text style={[styles.optionName, isCurrent && styles.currentName]}>{option.name}</Text>
                {isCurrent && <Icon glyph={Check} size={20} color={colors.greenQuiet} />}
              </Pressable>
            );
          })}
        </View>
      </AppBottomSheet>
    </>
  );
}

const styles = StyleSheet.create({
  button: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.inline,
    minHeight: controlSizes.primary,
    paddingHorizontal: spacing.group,
    borderRadius: radii.control,
  },
  name: { ...typography.topBar, flexShrink: 1, color: colors.greenHouse, fontWeight: '700' },
  pressed: { opacity: 0.6 },
  disabled: { opacity: 0.5 },
  title: { ...typography.sectionTitle, color: colors.greenHouse, fontWeight: '700' },
  options: { gap: spacing.group, marginTop: spacing.page },
  option: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: 52,
    paddingHorizontal: spacing.page,
    backgroundColor: colors.foam,
    borderColor: colors.clayLine,
    borderRadius: radii.card,
    borderWidth: 1,
  },
  current: { backgroundColor: colors.greenMist, borderColor: colors.greenQuiet },
  optionName: { ...typography.cardTitle, color: colors.espresso },
  currentName: { color: colors.greenDeep, fontWeight: '700' },
});
