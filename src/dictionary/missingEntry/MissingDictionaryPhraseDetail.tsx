import type { DictionaryGenerationSource } from '../dictionaryRecords';
import { PhraseDetailContent } from '../phraseDetail/PhraseDetailContent';
import { StatusCard } from '../StatusCard';
import { MissingEntryStatus } from './MissingEntryStatus';
import { useEntryGeneration } from './useEntryGeneration';

type MissingDictionaryPhraseDetailProps = { query: string; source: DictionaryGenerationSource };

/** A phrase of a wordbook that the dictionary lacks: it is made, then shown. */
export function MissingDictionaryPhraseDetail({ query, source }: MissingDictionaryPhraseDetailProps) {
  const generation = useEntryGeneration('phrase', query, source);
  if (generation.stableKey) {
    return <PhraseDetailContent scrollMode="sheet" phraseStableKey={generation.stableKey} />;
  }
  return (
    <MissingEntryStatus
      generation={generation}
      accountWait={{ title: '正在查询中', body: '正在读取账号，请稍候。' }}
      signIn={{ title: '登录后查看短语', body: '登录后可补全词书中尚未收录的短语释义和例句。' }}
      failureTitle="短语查询失败"
      waiting={<StatusCard isLoading title="正在查询中" body="短语释义和例句加载完成后会在这里直接显示。" />}
    />
  );
}
