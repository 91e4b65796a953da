import { getMobileApiBaseUrl } from '@/platform/network/apiBaseUrl';
import { externalDictionaryHosts } from '@/platform/externalDictionaryHosts';

export type ExternalDictionarySourceId = 'qianyix' | 'bkrs';

type ExternalDictionarySource = {
  title: string;
  /** The site's page on a word; nothing when this build names no host for the site. */
  buildUrl: (query: string) => string | undefined;
};

export const externalDictionarySources: Record<ExternalDictionarySourceId, ExternalDictionarySource> = {
  qianyix: { title: '千亿词库', buildUrl: (query) => buildPageUrl('qianyix', '/index.php?q=', query) },
  bkrs: { title: '大БКРС查询', buildUrl: (query) => buildPageUrl('bkrs', '/slovo.php?ch=', query) },
};

function buildPageUrl(id: ExternalDictionarySourceId, path: string, query: string): string | undefined {
  const host = externalDictionaryHosts[id];
  const origin = host ? `https://${host}` : getStandInOrigin();
  return origin && `${origin}${path}${encodeURIComponent(query)}`;
}

/** In development the learning server has pages in place of both sites. */
function getStandInOrigin(): string | undefined {
  const isForDevelopers = __DEV__ || process.env.EXPO_PUBLIC_E2E;
  return isForDevelopers ? new URL(getMobileApiBaseUrl()).origin : undefined;
}
