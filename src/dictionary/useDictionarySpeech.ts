import type { PageAudioPrefetchManager } from '@/audio/PageAudioPrefetchManager';
import { getServerTtsPlaybackToastMessage } from '@/audio/serverTtsErrors';
import { useSpeechButton } from '@/audio/useSpeechButton';
import { useAppToast } from '@/ui/layers/AppToast';

/** A speak button that says why nothing sounds. */
export function useDictionarySpeech(manager?: PageAudioPrefetchManager) {
  const { showToast } = useAppToast();
  return useSpeechButton({
    manager,
    onFailure: (failure) => {
      const message = getServerTtsPlaybackToastMessage(failure);
      if (message) showToast(message, { tone: 'error' });
    },
  });
}
