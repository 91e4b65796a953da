import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';

import { ChoiceSheet } from '@/ui/layers/ChoiceSheet';
import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { FittedText } from '@/ui/text/FittedText';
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
      <ChoiceSheet
        title="选择语种"
        visible={isOpen}
        onClose={() => setIsOpen(false)}
        options={options.map(({ code, name: optionName }) => ({ value: code, label: optionName }))}
        value={value}
        onChange={onChange}
      />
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
  pressed: pressedLooks.faded,
  disabled: { opacity: 0.5 },
});
