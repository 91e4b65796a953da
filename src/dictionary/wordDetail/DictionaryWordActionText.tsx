import { createContext, use } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native';

import { tokenizeStressedRussianText } from '@/contracts';
import { setClipboardString } from '@/platform/clipboard';
import { showAlert } from '@/platform/showAlert';
import { colors } from '@/ui/designTokens';
import { SelectableBodyText } from '@/ui/StaticSelectableText';
import { useDictionaryDetailSheet } from '../dictionaryDetailSheet';
import { removeStressMarks } from '../stressMarks';

/** Whether the Russian words of a word's texts can be tapped. */
export const WordActionsContext = createContext(false);

type DictionaryWordActionTextProps = { text: string; style?: StyleProp<TextStyle> };

/** Russian text whose words can be copied or looked up; plain selectable text where that is off. */
export function DictionaryWordActionText({ text, style }: DictionaryWordActionTextProps) {
  const { openDictionaryDetail } = useDictionaryDetailSheet();
  if (!use(WordActionsContext)) return <SelectableBodyText text={text} style={style} />;

  const offerActions = (word: string) =>
    showAlert(word, undefined, [
      { text: '复制', onPress: () => void setClipboardString(word).catch(() => {}) },
      { text: '查词', onPress: () => openDictionaryDetail({ q: removeStressMarks(word) }) },
      { text: '取消', style: 'cancel' },
    ]);

  return (
    <Text style={style}>
      {tokenizeStressedRussianText(text).map((token, place) =>
        token.kind === 'text' ? (
          token.text
        ) : (
          <Text
            key={place}
            role="button"
            aria-label={`操作单词 ${token.text}`}
            onPress={() => offerActions(token.text)}
            style={styles.word}
          >
            {token.text}
          </Text>
        ),
      )}
    </Text>
  );
}

const styles = StyleSheet.create({ word: { color: colors.greenQuiet } });
