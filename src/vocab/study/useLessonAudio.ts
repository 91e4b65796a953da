import { getPageAudioFocus } from '@/audio/pageAudioWindows';
import { usePageAudioPrefetch } from '@/audio/usePageAudioPrefetch';
import { useAsker } from '@/session/asker';
import { buildVocabAudioSegments } from '../studyItems';
import type { VocabStudyItem } from '../vocabRecords';

/**
 * What a lesson lets hear: of each word only the word itself, or all that stands beside it. What the learner, going on
 * from `focusIndex`, comes to first is fetched first.
 */
export function useLessonAudio(words: VocabStudyItem[], focusIndex: number, extent: 'words' | 'everything') {
  const { accessToken } = useAsker();
  const items = words.flatMap((word, index) =>
    buildVocabAudioSegments(word)
      .slice(0, extent === 'words' ? 1 : undefined)
      .map(({ id, sourceUri, descriptor }) => ({
        requestKey: id,
        cacheKey: id,
        sourceUri,
        descriptor,
        ...getPageAudioFocus(index, focusIndex, words.length),
      })),
  );
  const manager = usePageAudioPrefetch(
    items,
    accessToken,
    items.filter(({ priority }) => priority !== 'page'),
  );
  return { items, manager };
}
