import { type PropsWithChildren, useState } from 'react';

import { useScreenChange } from '@/platform/router';
import { createDetailRequests, type DetailView } from './detailRequests';
import { DictionaryDetailSheetContext } from './dictionaryDetailSheet';
import { DictionaryDetailSheets } from './DictionaryDetailSheets';

/** Shows words and phrases over whatever screen is open. It stands once, around all screens. */
export function DictionaryDetailSheetProvider({ children }: PropsWithChildren) {
  const [view, setView] = useState<DetailView>({});
  const [requests] = useState(() => createDetailRequests(setView));
  // The sheets, and all that they can show, run when the first word is asked for.
  const [isNeeded, setIsNeeded] = useState(false);
  if ((view.entry || view.choice) && !isNeeded) setIsNeeded(true);

  // The sheet would cover a page that was opened from inside it, such as that of signing in.
  useScreenChange(() => {
    requests.closeDictionaryDetail();
    requests.closeChoice();
  });

  return (
    <DictionaryDetailSheetContext value={requests}>
      {children}
      {isNeeded && <DictionaryDetailSheets view={view} {...requests} />}
    </DictionaryDetailSheetContext>
  );
}
