import { PlatformStatusBar } from '@/platform/statusBar';
import { useAsker } from '@/session/asker';
import { useAppSelector } from '@/session/sessionStore';
import { ActiveWordbookList } from './ActiveWordbookList';
import { GuestWordbookList } from './GuestWordbookList';
import { VocabListLoadingSkeleton } from './VocabListLoadingSkeleton';
import { WordbookTabPage } from './WordbookTabPage';

/** The wordbooks that a learner studies; for a guest, those that there are. */
export function VocabListScreen() {
  const { accessToken } = useAsker();
  const isHydrated = useAppSelector(({ auth }) => auth.hydrated);
  return (
    <>
      <PlatformStatusBar style="dark" />
      {!isHydrated ? (
        <WordbookTabPage title="我的词书">
          <VocabListLoadingSkeleton />
        </WordbookTabPage>
      ) : accessToken ? (
        <ActiveWordbookList />
      ) : (
        <GuestWordbookList />
      )}
    </>
  );
}
