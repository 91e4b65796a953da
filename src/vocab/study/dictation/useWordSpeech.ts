import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { hideSpeechProviderDetails } from '@/audio/hideSpeechProviderDetails';
import type { PageAudioPrefetchManager } from '@/audio/PageAudioPrefetchManager';
import { stopServerTtsAsync } from '@/audio/playServerTtsText';
import { useSpeechButton } from '@/audio/useSpeechButton';
import { readLearnerMessage } from '@/session/requestErrors';
import { buildVocabAudioSegments } from '../../studyItems';
import type { VocabStudyItem } from '../../vocabRecords';

/** Speaks each word when it comes up, and again at a press. */
export function useWordSpeech(
  manager: PageAudioPrefetchManager,
  word: VocabStudyItem,
  mayBegin: () => boolean,
) {
  const itemId = word.collectionItemId;
  const [segment] = buildVocabAudioSegments(word);
  const [failure, setFailure] = useState({ itemId, message: '' });
  const { status, speak } = useSpeechButton({
    manager,
    onFailure(cause) {
      const message = hideSpeechProviderDetails(readLearnerMessage(cause), '播放失败，请稍后重试。');
      setFailure({ itemId, message });
    },
  });

  const speakWord = () => segment && speak(segment.text, { requestKey: segment.id });
  const isFirst = useRef(true);
  const speakUnasked = useEffectEvent(() => {
    // The others come up at a press.
    if (!isFirst.current || mayBegin()) speakWord();
    isFirst.current = false;
  });
  useEffect(() => speakUnasked(), [itemId]);

  const stop = () => void stopServerTtsAsync();
  const forgetFailure = () => setFailure({ itemId, message: '' });
  return {
    status,
    /** Silent, as if the word had just come up. */
    reset() {
      stop();
      forgetFailure();
    },
    toggle() {
      if (status === 'speaking') return stop();
      forgetFailure();
      speakWord();
    },
    /** Why the word isn't heard. */
    failure: !segment ? '当前词条没有可播放内容。' : failure.itemId === itemId ? failure.message : '',
  };
}
