import { type PropsWithChildren, useState } from 'react';

import { useScreenChange } from '@/platform/router';
import { loadWhenShown } from '@/ui/loadWhenShown';
import { createDetailRequests, type DetailView } from './detailRequests';
import { DictionaryDetailSheetContext } from './dictionaryDetailSheet';

// The sheet, and all that it can show, runs when the first word is asked for. It comes with the page: fetched by
// itself, it would be missing without a connection, or after an update of the site.
const DictionaryDetailSheets = loadWhenShown(async () => {
  // eslint-disable-next-line @typescript-eslint/no-require-imports -- `import()` would make a file of its own of it.
  const sheets: typeof import('./DictionaryDetailSheets') = require('./DictionaryDetailSheets');
  return sheets.DictionaryDetailSheets;
});

/** Shows words and phrases over whatever screen is open. It stands once, around all screens. */
export function DictionaryDetailSheetProvider({ children }: PropsWithChildren) {
  const [view, setView] = useState<DetailView>({});
  const [requests] = useState(() => createDetailRequests(setView));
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
