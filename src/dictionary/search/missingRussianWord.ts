import type { DictionarySearchIntent } from './dictionarySearchIntent';
import {
  type ExternalDictionarySourceId,
  externalDictionarySources,
} from '../externalDictionaries/externalDictionarySources';

export type ExternalLookupAction = {
  label: string;
  source: ExternalDictionarySourceId;
  route: { pathname: '/external-dictionary'; params: { q: string; source: ExternalDictionarySourceId } };
};

export type MissingRussianWordExternalLookupEntry = { actions: ExternalLookupAction[] };

/** Leads to the outside dictionaries when nobody here knows the word. */
export function getMissingRussianWordExternalLookupEntry({
  resolved,
  configured,
  intent,
  wordResultCount,
  phraseResultCount,
}: {
  resolved: boolean;
  configured: boolean | undefined;
  intent: DictionarySearchIntent;
  wordResultCount: number;
  phraseResultCount: number;
}): MissingRussianWordExternalLookupEntry | undefined {
  const isMissing = resolved && configured !== false && wordResultCount + phraseResultCount === 0;
  if (!isMissing || intent.kind !== 'russianWord') return undefined;

  const buildAction = (label: string, source: ExternalDictionarySourceId): ExternalLookupAction => ({
    label,
    source,
    route: { pathname: '/external-dictionary', params: { q: intent.query, source } },
  });
  const actions = [buildAction('千亿查询', 'qianyix'), buildAction('大БКРС查询', 'bkrs')].filter(
    // A build may name no host for a site.
    ({ source }) => externalDictionarySources[source].buildUrl(intent.query),
  );
  return actions.length > 0 ? { actions } : undefined;
}
