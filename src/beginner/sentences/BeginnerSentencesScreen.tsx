import { readRouteText, useAppLocalSearchParams } from '@/platform/router';
import { BeginnerVillagePage } from '../BeginnerVillagePage';
import { VillageSkeleton } from '../VillageSkeleton';
import { DialogueList } from './DialogueList';
import { DialoguePractice } from './DialoguePractice';
import { FavoriteSentences } from './FavoriteSentences';

/** Everyday dialogues: the list of them, one of them, or the sentences that the learner has saved. */
export function BeginnerSentencesScreen() {
  const params = useAppLocalSearchParams();
  const dialogueId = readRouteText(params.dialogueId);
  return (
    <BeginnerVillagePage title="常用句子" waiting={<VillageSkeleton />}>
      {({ release }) => {
        if (params.view === 'favorites') return <FavoriteSentences />;
        if (dialogueId) return <DialoguePractice releaseId={release.id} dialogueId={dialogueId} />;
        return <DialogueList releaseId={release.id} />;
      }}
    </BeginnerVillagePage>
  );
}
