import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import { Pressable, StyleSheet, View } from 'react-native';

import { colors, controlSizes, radii, spacing } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { cardFrame } from '@/ui/pageStyles';
import { LanguageSelect } from './LanguageSelect';
import type { Translation } from './useTranslation';

/** Until the server has named its languages. */
const USUAL_NAMES: Record<string, string> = { ru: '俄语', zh: '中文' };

/** From which language into which. */
export function LanguageBar({ translation }: { translation: Translation }) {
  const { languages, isTranslating, setSource, setTarget, swapLanguages } = translation;
  const disabled = languages.names.length === 0 || isTranslating;
  const nameLanguage = (code: string) =>
    languages.names.find((known) => known.code === code)?.name ?? USUAL_NAMES[code] ?? code;
  return (
    <View style={styles.bar}>
      <LanguageSelect
        label={nameLanguage(languages.sourceLanguage)}
        value={languages.sourceLanguage}
        options={languages.sources}
        disabled={disabled}
        onChange={setSource}
      />
      <Pressable
        role="button"
        aria-label="交换翻译语种"
        onPress={swapLanguages}
        style={({ pressed }) => [styles.swap, pressed && styles.pressed]}
      >
        <Icon glyph={ArrowLeftRight} size={20} color={colors.greenQuiet} />
      </Pressable>
      <LanguageSelect
        label={nameLanguage(languages.targetLanguage)}
        value={languages.targetLanguage}
        options={languages.targets}
        disabled={disabled}
        onChange={setTarget}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { ...cardFrame, flexDirection: 'row', alignItems: 'center', padding: spacing.inline },
  swap: {
    alignItems: 'center',
    justifyContent: 'center',
    width: controlSizes.primary,
    height: controlSizes.primary,
    backgroundColor: colors.greenMist,
    borderRadius: radii.full,
  },
  pressed: { opacity: 0.6, transform: [{ scale: 0.96 }] },
});
