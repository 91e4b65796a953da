import type { createDetailRequests, DetailView } from './detailRequests';
import { DictionaryDetailSheetHost } from './DictionaryDetailSheetHost';
import { DictionaryDetailTargetSheet } from './DictionaryDetailTargetSheet';

type DictionaryDetailSheetsProps = Omit<ReturnType<typeof createDetailRequests>, 'openDictionaryDetail'> & {
  view: DetailView | undefined;
};

export function DictionaryDetailSheets({
  view,
  chooseTarget,
  closeDictionaryDetail,
  closeChoice,
}: DictionaryDetailSheetsProps) {
  return (
    <>
      <DictionaryDetailSheetHost
        entry={view?.kind === 'entry' ? view : undefined}
        onClose={closeDictionaryDetail}
      />
      <DictionaryDetailTargetSheet
        targets={view?.kind === 'choice' ? view.targets : undefined}
        onSelectTarget={chooseTarget}
        onClose={closeChoice}
      />
    </>
  );
}
