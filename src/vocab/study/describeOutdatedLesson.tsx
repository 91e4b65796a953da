import { appRouter } from '@/platform/router';
import { queryClient } from '@/session/queryClient';
import { AppButton } from '@/ui/AppButton';
import type { VocabStudySource } from '../studySources';
import { MobileVocabLearningApiError } from '../vocabLearningApi';
import { BEGINNER_RELEASE_KEY } from '../vocabQueries';

/**
 * A lesson of the beginner village belongs to a release. When another one has taken its place, to ask again leads
 * nowhere: the topics lead on.
 */
export function describeOutdatedLesson({ sourceType }: VocabStudySource, failure: Error | null) {
  const isOutdated =
    sourceType === 'beginnerVillage' &&
    failure instanceof MobileVocabLearningApiError &&
    [404, 409].includes(failure.status);
  if (!isOutdated) return undefined;
  return {
    title: '新手村版本已更新',
    body: '请返回词汇主题，重新选择课次。',
    action: <AppButton label="返回词汇主题" onPress={returnToTopics} />,
  };
}

/** To those of the new release: the old ones would lead here again. */
function returnToTopics() {
  void queryClient.resetQueries({ queryKey: BEGINNER_RELEASE_KEY });
  appRouter.returnTo('/beginner-vocabulary');
}
