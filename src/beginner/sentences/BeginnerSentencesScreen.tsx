import { readRouteText, useAppLocalSearchParams } from '@/platform/router';
import { BeginnerVillagePage } from '../BeginnerVillagePage';
import { VillageSkeleton } from '../VillageSkeleton';
import { DialogueCatalog } from './DialogueCatalog';
import { DialoguePractice } from './DialoguePractice';
import { FavoriteSentences } from './FavoriteSentences';

/** Everyday dialogues: the list of them, one of them, or the sentences that the learner has saved. */
export function BeginnerSentencesScreen() {
  const params = useAppLocalSearchParams();
  const dialogueId = readRouteText(params.dialogueId);
  const showsFavorites = params.view === 'favorites';
  if (!showsFavorites && !dialogueId) return <DialogueCatalog />;
  return (
    <BeginnerVillagePage title="常用句子" subtitle="" waiting={<VillageSkeleton />}>
      {({ release }) =>
        showsFavorites ? (
          <FavoriteSentences />
        ) : (
          <DialoguePractice releaseId={release.id} dialogueId={dialogueId} />
        )
      }
    </BeginnerVillagePage>
  );
}
