import { readRouteText, useAppLocalSearchParams, useAppRouter } from '@/platform/router';
import { AppButton } from '@/ui/AppButton';
import { PageStatus } from '@/ui/status/PageStatus';
import { TopBar } from '@/ui/TopBar';
import type { BeginnerVillageBundle } from '../beginnerVillageApi';
import { BeginnerVillagePage } from '../BeginnerVillagePage';
import { getAlphabetSequence, sortLetters } from './alphabetSequence';
import { LetterLesson } from './LetterLesson';
import { LetterSteps } from './LetterSteps';

const TITLE = '字母详情';

export function BeginnerAlphabetDetailScreen() {
  return (
    <BeginnerVillagePage title={TITLE} subtitle="" waiting={{ title: '正在加载字母内容…' }}>
      {(bundle) => <LetterPage bundle={bundle} />}
    </BeginnerVillagePage>
  );
}

function LetterPage({ bundle: { release, alphabet } }: { bundle: BeginnerVillageBundle }) {
  const router = useAppRouter();
  const id = readRouteText(useAppLocalSearchParams().id);
  const { activeIndex, item, previousItem, nextItem } = getAlphabetSequence(sortLetters(alphabet), id);

  if (!item) {
    return (
      <>
        <TopBar title={TITLE} />
        <PageStatus
          title="没有找到这个字母，它可能已从当前内容版本中移除。"
          action={<AppButton label="返回字母列表" onPress={() => router.replace('/beginner-alphabet')} />}
        />
      </>
    );
  }
  return (
    <>
      <TopBar title={TITLE} subtitle={`${activeIndex + 1} / ${alphabet.length}`} />
      {/* Another letter begins anew: silent, its sheet closed. */}
      <LetterLesson key={item.id} letter={item} releaseId={release.id} />
      <LetterSteps
        previousItem={previousItem}
        nextItem={nextItem}
        onStep={(letter) =>
          router.replace({ pathname: '/beginner-alphabet-detail', params: { id: letter.id } })
        }
      />
    </>
  );
}
