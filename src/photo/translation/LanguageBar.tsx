import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import { StyleSheet, View } from 'react-native';

import { colors, spacing } from '@/ui/designTokens';
import { IconButton } from '@/ui/IconButton';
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
      <IconButton
        look="soft"
        glyph={ArrowLeftRight}
        icon={{ color: colors.greenQuiet }}
        label="交换翻译语种"
        onPress={swapLanguages}
      />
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
});
