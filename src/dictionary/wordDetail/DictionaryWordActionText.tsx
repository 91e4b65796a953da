import { createContext, use } from 'react';
import type { StyleProp, TextStyle } from 'react-native';

import { setClipboardString } from '@/platform/clipboard';
import { showAlert } from '@/platform/showAlert';
import { SelectableBodyText } from '@/ui/text/StaticSelectableText';
import { useDictionaryDetailSheet } from '../detailSheet/dictionaryDetailSheet';
import { removeStressMarks } from '../entryTexts/stressMarks';
import { TappableRussianText } from '../TappableRussianText';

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
    <TappableRussianText
      text={text}
      describePress={(word) => `操作单词 ${word}`}
      onWordPress={offerActions}
      style={style}
    />
  );
}
