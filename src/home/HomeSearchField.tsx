import { useState } from 'react';
import { Keyboard } from 'react-native';
import {
  DictionarySearchInput,
  mayHoldUnfinishedPinyin,
  resolveDictionarySearchDestination,
} from '@/dictionary';
import { type AppRouteTarget, useAppFocusEffect, useAppRouter } from '@/platform/router';

/** The way into the dictionary: a touch opens the search screen, where the typing happens. */
export function HomeSearchField({ onCameraPress }: { onCameraPress: () => void }) {
  const router = useAppRouter();
  const [text, setText] = useState('');
  // A field that kept the focus would open the search again on coming back.
  useAppFocusEffect(() => () => Keyboard.dismiss());

  const openSearch = (target: AppRouteTarget) => {
    setText('');
    router.push(target);
  };
  // Speech input fills a field without touching it, and the keyboard's focus comes without a touch too.
  const takeText = (typed: string) => {
    setText(typed);
    // Leaving now would end the input of a Chinese character.
    if (typed.trim() && !mayHoldUnfinishedPinyin(typed))
      openSearch(resolveDictionarySearchDestination(typed));
  };

  return (
    <DictionarySearchInput
      variant="hero"
      ariaLabel="单词查询"
      placeholder="输入俄语单词、短语或中文"
      value={text}
      onPress={() => openSearch('/dictionary-search')}
      onInput={takeText}
      onSubmit={() => openSearch(resolveDictionarySearchDestination(text))}
      onLeadingPress={onCameraPress}
    />
  );
}
