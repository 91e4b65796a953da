import * as v from 'valibot';
import { ON_DEMAND_TTS_MAX_POLL_DURATION_MS, type OnDemandTtsDescriptor } from '@/contracts';
import { listOf, maybe, orFalse, parseAnswer, textOrEmpty } from '@/session/answers';
import { createApiClient, MobileApiError, type ApiRequest } from '@/session/apiClient';

const TtsFailure = v.object({ message: maybe(v.string()) });

/** A piece of speech. Everybody who asks for the same content gets the same one. */
export type TtsAsset = v.InferOutput<typeof TtsAsset>;
export const TtsAsset = v.object({
  assetId: textOrEmpty,
  status: v.fallback(v.picklist(['pending', 'processing', 'completed', 'failed']), 'failed'),
  /** Plays without an access token, but only for some minutes. */
  playbackUrl: maybe(v.string()),
  /** How long to wait before asking again. */
  retryAfterMs: maybe(v.number()),
  error: maybe(TtsFailure),
});

const ttsOutcome = { asset: maybe(TtsAsset), error: maybe(TtsFailure) };
/** Of a batch: by what was asked for. */
const RequestedAsset = v.object({ requestKey: v.string(), ...ttsOutcome });
const KnownAsset = v.object({ assetId: v.string(), ...ttsOutcome });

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
  return fetchTts('resolve', TtsAsset, { accessToken, method: 'POST', body: descriptor, signal });
}

export function getTtsAsset(accessToken: string, assetId: string, signal?: AbortSignal): Promise<TtsAsset> {
  return fetchTts(encodeURIComponent(assetId), TtsAsset, { accessToken, signal });
}

/** At most ON_DEMAND_TTS_BATCH_MAX_ITEMS at a time. */
export function resolveTtsAssetsBatch(
  accessToken: string,
  body: { items: { requestKey: string; descriptor: OnDemandTtsDescriptor }[] },
  signal?: AbortSignal,
): Promise<{ items: v.InferOutput<typeof RequestedAsset>[] }> {
  return fetchTtsItems('resolve-batch', RequestedAsset, { accessToken, method: 'POST', body, signal });
}

export function getTtsAssetsStatusBatch(
  accessToken: string,
  assetIds: string[],
  signal?: AbortSignal,
): Promise<{ items: v.InferOutput<typeof KnownAsset>[] }> {
  return fetchTtsItems('status-batch', KnownAsset, {
    accessToken,
    method: 'POST',
    body: { assetIds },
    signal,
  });
}

/** Whether screens fetch their speech before anybody presses a button. */
export function getLearningTtsConfig(
  accessToken: string,
  signal?: AbortSignal,
): Promise<{ prefetchEnabled: boolean }> {
  return fetchTts('config', v.object({ prefetchEnabled: orFalse }), { accessToken, signal });
}

/** An answer that can't be read counts as an empty one. */
async function fetchTts<Answer>(
  path: string,
  schema: v.GenericSchema<unknown, Answer>,
  request: ApiRequest,
): Promise<Answer> {
  // Whoever waits for speech gives up after that time, with a message of its own.
  const timeoutMs = ON_DEMAND_TTS_MAX_POLL_DURATION_MS;
  const response = await ttsApi.fetchAnswer(`/tts/assets/${path}`, { ...request, timeoutMs });
  return parseAnswer(await response.text().catch(() => ''), schema) ?? v.parse(schema, {});
}

async function fetchTtsItems<Item>(
  path: string,
  item: v.GenericSchema<unknown, Item>,
  request: ApiRequest,
): Promise<{ items: Item[] }> {
  const { items } = await fetchTts(path, v.object({ items: maybe(listOf(item)) }), request);
  if (!items) throw new MobileTtsApiError(REFUSAL_MESSAGE, { status: 200 });
  return { items };
}
