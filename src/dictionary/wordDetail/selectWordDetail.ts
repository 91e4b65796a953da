import type { DictionaryDetailResponse, GrammarStructuredDetail } from '../dictionaryRecords';
import {
  buildGrammarResultBlocks,
  findSelectedGrammarResultBlock,
} from '../entryTexts/dictionaryResultBlocks';
import type { DictionaryDetailRouteParams } from '../dictionaryDetailParams';
import { isSameRussianQuery } from '../russianQuery';

/** The headword that was meant, and the form of it that was looked up. */
export type SelectedWordDetail = { detail: GrammarStructuredDetail; inflectedForm?: string };

/** Nothing when the answer has no such word, or belongs to another query. */
export function selectWordDetail(
  answer: DictionaryDetailResponse,
  params: Partial<DictionaryDetailRouteParams>,
): SelectedWordDetail | undefined {
  if (!params.wordStableKey && !isSameRussianQuery(answer.query, params.q)) return undefined;
  const { detail, details = [], lookupMatch } = answer;
  const blocks = buildGrammarResultBlocks([], details.length || !detail ? details : [detail]);
  const selected = findSelectedGrammarResultBlock(blocks, params)?.detail;
  return (
    selected && {
      detail: selected,
      inflectedForm: lookupMatch?.type === 'form' ? lookupMatch.surface : undefined,
    }
  );
}
