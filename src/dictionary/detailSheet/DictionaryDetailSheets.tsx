import type { createDetailRequests, DetailView } from './detailRequests';
import { DictionaryDetailSheetHost } from './DictionaryDetailSheetHost';
import { DictionaryDetailTargetSheet } from './DictionaryDetailTargetSheet';

type DictionaryDetailSheetsProps = Omit<ReturnType<typeof createDetailRequests>, 'openDictionaryDetail'> & {
  view: DetailView;
};

export function DictionaryDetailSheets({
  view,
  chooseTarget,
  closeDictionaryDetail,
  closeChoice,
}: DictionaryDetailSheetsProps) {
  return (
    <>
      <DictionaryDetailSheetHost entry={view.entry} onClose={closeDictionaryDetail} />
      <DictionaryDetailTargetSheet
        targets={view.choice?.targets}
        onSelectTarget={chooseTarget}
        onClose={closeChoice}
      />
    </>
  );
}
