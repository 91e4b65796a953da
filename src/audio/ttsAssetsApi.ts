import { isRecord, ON_DEMAND_TTS_MAX_POLL_DURATION_MS, type OnDemandTtsDescriptor } from '@/contracts';
import { dropNulls } from '@/session/answerShape';
import { createApiClient, MobileApiError, type ApiRequest } from '@/session/apiClient';

/** A piece of speech. Everybody who asks for the same content gets the same one. */
export type TtsAsset = {
  assetId: string;
  status: 'pending' | 'processing' | 'completed' | 'failed';
  /** Plays without an access token, but only for some minutes. */
  playbackUrl?: string;
  /** How long to wait before asking again. */
  retryAfterMs?: number;
  error?: { message?: string };
};

type TtsOutcome = { asset?: TtsAsset; error?: { message?: string } };

/** A refusal by the speech service. When no answer came, its calls fail with the connection's own error. */
export class MobileTtsApiError extends MobileApiError {
  constructor(...[message, particulars]: ConstructorParameters<typeof MobileApiError>) {
    super(message, { ...particulars, code: particulars.code || 'tts-request-failed' });
  }
}

const REFUSAL_MESSAGE = '语音请求失败。';
const ttsApi = createApiClient({ errorClass: MobileTtsApiError, refusalMessage: REFUSAL_MESSAGE });

/** Asks for speech, which the server makes when there is none yet. */
export function resolveTtsAsset(
  accessToken: string,
  descriptor: OnDemandTtsDescriptor,
  signal?: AbortSignal,
): Promise<TtsAsset> {
  return fetchTts('resolve', { accessToken, method: 'POST', body: descriptor, signal });
}

export function getTtsAsset(accessToken: string, assetId: string, signal?: AbortSignal): Promise<TtsAsset> {
  return fetchTts(encodeURIComponent(assetId), { accessToken, signal });
}

/** At most ON_DEMAND_TTS_BATCH_MAX_ITEMS at a time. */
export function resolveTtsAssetsBatch(
  accessToken: string,
  body: { items: { requestKey: string; descriptor: OnDemandTtsDescriptor }[] },
  signal?: AbortSignal,
): Promise<{ items: ({ requestKey: string } & TtsOutcome)[] }> {
  return fetchTtsItems('resolve-batch', { accessToken, method: 'POST', body, signal });
}

export function getTtsAssetsStatusBatch(
  accessToken: string,
  assetIds: string[],
  signal?: AbortSignal,
): Promise<{ items: ({ assetId: string } & TtsOutcome)[] }> {
  return fetchTtsItems('status-batch', { accessToken, method: 'POST', body: { assetIds }, signal });
}

/** Whether screens fetch their speech before anybody presses a button. */
export function getLearningTtsConfig(
  accessToken: string,
  signal?: AbortSignal,
): Promise<{ prefetchEnabled: boolean }> {
  return fetchTts('config', { accessToken, signal });
}

/** An answer that can't be read counts as an empty one. */
async function fetchTts<Answer>(path: string, request: ApiRequest): Promise<Answer> {
  // Whoever waits for speech gives up after that time, with a message of its own.
  const timeoutMs = ON_DEMAND_TTS_MAX_POLL_DURATION_MS;
  const response = await ttsApi.fetchAnswer(`/tts/assets/${path}`, { ...request, timeoutMs });
  const body = dropNulls(await response.json().catch(() => undefined));
  return (isRecord(body) ? body : {}) as Answer;
}

async function fetchTtsItems<Item>(path: string, request: ApiRequest): Promise<{ items: Item[] }> {
  const { items } = await fetchTts<{ items?: Item[] }>(path, request);
  if (!Array.isArray(items)) throw new MobileTtsApiError(REFUSAL_MESSAGE, { status: 200 });
  return { items: items.filter((item) => isRecord(item)) };
}
