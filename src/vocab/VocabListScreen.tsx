import BookMarked from 'lucide-react-native/icons/book-marked';

import { useAsker } from '@/session/asker';
import { useAppSelector } from '@/session/sessionStore';
import { TabPage } from '@/ui/TabPage';
import { ActiveWordbookList } from './ActiveWordbookList';
import { GuestWordbookList } from './GuestWordbookList';
import { VocabListLoadingSkeleton } from './VocabListLoadingSkeleton';

/** The wordbooks that a learner studies; for a guest, those that there are. */
export function VocabListScreen() {
  const { accessToken } = useAsker();
  const isHydrated = useAppSelector(({ auth }) => auth.hydrated);
  if (!isHydrated) {
    return (
      <TabPage icon={BookMarked} title="我的词书">
        <VocabListLoadingSkeleton />
      </TabPage>
    );
  }
  return accessToken ? <ActiveWordbookList /> : <GuestWordbookList />;
}
