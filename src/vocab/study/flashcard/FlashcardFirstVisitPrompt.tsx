import { useEffect, useState } from 'react';

import { AppDialog } from '@/ui/layers/AppDialog';
import { flashcardPromptDismissed } from './flashcardPreferences';

/** Tells how to turn a card, at each visit until the learner has had enough of it. */
export function FlashcardFirstVisitPrompt() {
  const [isShown, setIsShown] = useState(false);
  useEffect(() => {
    let isOpen = true;
    const read = flashcardPromptDismissed.read({}).catch(() => undefined);
    void read.then((isDismissed) => isOpen && setIsShown(!isDismissed));
    return () => {
      isOpen = false;
    };
  }, []);

  const hide = () => setIsShown(false);
  return (
    <AppDialog
      visible={isShown}
      onClose={hide}
      title="点击单词查看释义哦！"
      secondaryAction={{
        label: '不再提示',
        tone: 'outline',
        onPress() {
          hide();
          flashcardPromptDismissed.save({}, true).catch(() => {});
        },
      }}
      primaryAction={{ label: 'OK', onPress: hide }}
    />
  );
}
