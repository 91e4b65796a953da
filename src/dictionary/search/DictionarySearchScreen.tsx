import { useEffect, useEffectEvent, useState } from 'react';
import { readRouteText, useAppLocalSearchParams, useAppRouter } from '@/platform/router';
import {
  buildDictionaryPhraseSearchHistoryItem,
  buildDictionarySearchHistoryItem,
  type DictionarySearchHistoryItem,
} from '@/storage/dictionarySearchHistory';
import { trackAction } from '@/telemetry/telemetry';
import { getChineseHeadwordSelection } from './chineseHeadwordSelection';
import { getChineseLookupRoute, getPhraseDetailRoute } from './dictionaryDestinations';
import { buildDictionaryDetailParams } from '../dictionaryDetailParams';
import { limitDictionarySearchQuery, type TranslationDirection } from './dictionaryQuery';
import type { DictionaryPhraseMatch } from '../dictionaryRecords';
import {
  resultBlockLemma,
  resultBlockPartOfSpeech,
  resultBlockSubtitle,
  type DictionaryResultBlock,
} from '../entryTexts/dictionaryResultBlocks';
import { DictionarySearchPage } from './DictionarySearchPage';
import { DictionarySearchResults } from './DictionarySearchResults';
import type { ExternalLookupAction } from './missingRussianWord';
import { useDictionarySearch } from './useDictionarySearch';
import { useDictionarySearchHistory } from './useDictionarySearchHistory';
import { useSettledQuery } from './useSettledQuery';

const SCREEN_NAME = 'dictionary-search';

export function DictionarySearchScreen() {
  const { text, setText, view, askServerAgain } = useSearchFromAddress();
  const history = useDictionarySearchHistory();
  const router = useAppRouter();

  const openWord = (block: DictionaryResultBlock) => {
    const params = buildDictionaryDetailParams(block);
    history.save(
      buildDictionarySearchHistoryItem({
        lemma: resultBlockLemma(block),
        partOfSpeechLabel: resultBlockPartOfSpeech(block),
        subtitle: resultBlockSubtitle(block),
        routeParams: params,
      }),
    );
    trackOpening('word');
    router.push({ pathname: '/dictionary-detail', params });
  };
  const openPhrase = (phrase: DictionaryPhraseMatch) => {
    const route = getPhraseDetailRoute(phrase.phraseStableKey);
    if (!route) return;
    history.save(buildDictionaryPhraseSearchHistoryItem(phrase));
    trackOpening('phrase');
    router.push(route);
  };
  const openHeadword = (headword: string) => {
    const selection = getChineseHeadwordSelection(headword);
    if (!selection) return;
    history.save(selection.historyItem);
    router.push(selection.route);
  };
  const openOutside = ({ source, route }: ExternalLookupAction) => {
    trackAction({
      actionName: 'dictionary.external.open',
      screenName: SCREEN_NAME,
      properties: { queryType: 'missing-word', source },
    });
    router.push(route);
  };
  const openTranslation = (direction: TranslationDirection) =>
    router.push({ pathname: '/translation', params: { ...direction, text: text.normalize('NFC').trim() } });
  const openAgain = (item: DictionarySearchHistoryItem) => {
    const route = getHistoryRoute(item);
    if (route) router.push(route);
  };

  return (
    <DictionarySearchPage
      field={{
        value: text,
        onInput: setText,
        ariaLabel: '词库查询输入',
        historyPresentation: 'screen',
        historyItems: history.items,
        onFocus: history.load,
        onHistoryPress: openAgain,
        // The failure card has no button; the text searches by itself otherwise.
        onSubmit: view.kind === 'failed' ? askServerAgain : undefined,
      }}
    >
      <DictionarySearchResults
        text={text}
        view={view}
        onWordPress={openWord}
        onPhrasePress={openPhrase}
        onHeadwordPress={openHeadword}
        onOutsidePress={openOutside}
        onTranslationPress={openTranslation}
      />
    </DictionarySearchPage>
  );
}

/**
 * The typed text and what was found for it. The screen's address keeps the text for a reload, but changes only when
 * an answer stands: a change takes a frame that the answer would wait for, and browsers allow only so many.
 */
function useSearchFromAddress() {
  const router = useAppRouter();
  const addressText = limitDictionarySearchQuery(readRouteText(useAppLocalSearchParams().q));
  const [seenAddressText, setSeenAddressText] = useState(addressText);
  const [text, setText] = useState(addressText);
  const query = useSettledQuery(text);
  const { view, askServerAgain } = useDictionarySearch(text, query);

  if (addressText !== seenAddressText) {
    setSeenAddressText(addressText);
    // A link has brought another text; our own, coming back, must not undo the letters typed since.
    if (addressText !== query) setText(addressText);
  }
  const isAnswered = view.kind !== 'loading';
  const writeAddress = useEffectEvent(() => {
    if (query !== addressText) router.setParams({ q: query });
  });
  useEffect(() => {
    if (isAnswered) writeAddress();
  }, [isAnswered, query]);

  return { text, setText, view, askServerAgain };
}

function trackOpening(resultType: 'word' | 'phrase') {
  trackAction({
    actionName: 'dictionary.result.open',
    screenName: SCREEN_NAME,
    properties: { resultType, source: 'search-results' },
  });
}

function getHistoryRoute(item: DictionarySearchHistoryItem) {
  switch (item.kind) {
    case 'chinese':
      return getChineseLookupRoute(item.query);
    case 'phrase':
      return getPhraseDetailRoute(item.phraseMatch.phraseStableKey);
    case 'word':
      return { pathname: '/dictionary-detail', params: item.routeParams };
  }
}
