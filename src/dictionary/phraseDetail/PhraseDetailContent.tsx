import { useQuery } from '@tanstack/react-query';
import MessageSquareQuote from 'lucide-react-native/icons/message-square-quote';
import { useState } from 'react';

import { GlassSegmentedControl } from '@/ui/GlassSegmentedControl';
import { PageStatus } from '@/ui/status/PageStatus';
import { QueryContent } from '@/ui/status/QueryContent';
import { RetryButton } from '@/ui/status/RetryButton';
import { DetailColumn, DetailFrame, type DetailScrollMode } from '../DetailFrame';
import type { DictionaryPhraseDetail } from '../dictionaryRecords';
import { ExternalDictionaryFrame } from '../externalDictionaries/ExternalDictionaryFrame';
import { externalDictionarySources } from '../externalDictionaries/externalDictionarySources';
import { CardSurface } from '../wordDetail/cards';
import { Examples } from '../wordDetail/Examples';
import { buildPhraseDetailQuery } from './buildPhraseDetailQuery';
import { PhraseCard } from './PhraseCard';

const PHRASE_SOURCE_TABS = [
  { value: 'local', label: '本地词库' },
  { value: 'qianyix', label: '千亿词库' },
  { value: 'bkrs', label: '大鹅词库' },
] as const;

const LOADING_FAILURE = { title: '短语暂时无法加载' };

type PhraseDetailContentProps = { phraseStableKey: string; scrollMode?: DetailScrollMode };

export function PhraseDetailContent({ phraseStableKey, scrollMode = 'page' }: PhraseDetailContentProps) {
  const answer = useQuery(buildPhraseDetailQuery(phraseStableKey));
  return (
    <DetailFrame scrollMode={scrollMode}>
      {phraseStableKey === '' ? (
        <PageStatus title="缺少短语标识" />
      ) : (
        <QueryContent query={answer} waiting={{ title: '正在加载短语…' }} failure={LOADING_FAILURE}>
          {({ phrase }) =>
            phrase ? (
              <DetailColumn scrollMode={scrollMode}>
                <Phrase key={phraseStableKey} phrase={phrase} />
              </DetailColumn>
            ) : (
              <PageStatus {...LOADING_FAILURE} action={<RetryButton onPress={answer.refetch} />} />
            )
          }
        </QueryContent>
      )}
    </DetailFrame>
  );
}

function Phrase({ phrase }: { phrase: DictionaryPhraseDetail }) {
  const [source, setSource] = useState<(typeof PHRASE_SOURCE_TABS)[number]['value']>('local');
  return (
    <>
      <GlassSegmentedControl items={PHRASE_SOURCE_TABS} selectedValue={source} onChange={setSource} />
      {source === 'local' ? (
        <>
          <PhraseCard phrase={phrase} />
          {phrase.examples.length > 0 && (
            <CardSurface icon={MessageSquareQuote} title="相关例句">
              <Examples examples={phrase.examples} />
            </CardSurface>
          )}
        </>
      ) : (
        <ExternalDictionaryFrame
          title={PHRASE_SOURCE_TABS.find(({ value }) => value === source)!.label}
          url={externalDictionarySources[source].buildUrl(phrase.text)}
        />
      )}
    </>
  );
}
