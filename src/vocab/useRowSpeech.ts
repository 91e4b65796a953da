import { useState } from 'react';

import type { PageAudioPrefetchManager } from '@/audio/PageAudioPrefetchManager';
import { stopServerTtsAsync } from '@/audio/playServerTtsText';
import { type SpeechButtonStatus, useSpeechButton } from '@/audio/useSpeechButton';
import type { OnDemandTtsDescriptor } from '@/contracts';

type RowSpeech = {
  /** Names the row, and the page's own audio for it. */
  requestKey: string;
  text: string;
  descriptor?: OnDemandTtsDescriptor;
};

/** The speak buttons of a list, of which one speaks at a time. */
export function useRowSpeech(manager: PageAudioPrefetchManager, onFailure?: (failure: Error) => void) {
  const { status, speak } = useSpeechButton({ manager, onFailure });
  const [activeKey, setActiveKey] = useState<string>();

  return {
    getStatus: (requestKey: string): SpeechButtonStatus => (requestKey === activeKey ? status : 'idle'),
    speak({ requestKey, text, descriptor }: RowSpeech) {
      setActiveKey(requestKey);
      speak(text, { descriptor, requestKey });
    },
    stop: () => void stopServerTtsAsync(),
  };
}
