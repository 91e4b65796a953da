import * as v from 'valibot';
import { toOneLine } from './toOneLine';

export const ON_DEMAND_TTS_QUEUE_NAME = 'on-demand-tts';
export const ON_DEMAND_TTS_POLL_INTERVAL_MS = 1_000;
/** The longest wait for one piece of speech. */
export const ON_DEMAND_TTS_MAX_POLL_DURATION_MS = 90_000;
export const ON_DEMAND_TTS_BATCH_MAX_ITEMS = 300;
export const ON_DEMAND_TTS_PLAYBACK_URL_TTL_SECONDS = 900;
export const ON_DEMAND_TTS_GLOBAL_GENERATION_LIMIT_PER_MINUTE = 12_000;

export const DAILY_FOLLOW_READING_TTS_QUEUE_NAME = 'daily-follow-reading-tts';

export const WORDBOOK_TTS_PREWARM_QUEUE_NAME = 'wordbook-tts-prewarm';
export const WORDBOOK_TTS_RETRY_BACKOFF_TYPE = 'wordbook-tts-two-round';
export const WORDBOOK_TTS_RETRY_BACKOFF_MS = 15_000;
export const WORDBOOK_TTS_SECOND_ROUND_DELAY_MS = 3_600_000;
const WORDBOOK_TTS_ATTEMPTS_PER_ROUND = 3;
export const WORDBOOK_TTS_MAX_ATTEMPTS = 2 * WORDBOOK_TTS_ATTEMPTS_PER_ROUND;

/** Learning content whose speech is wanted. The server takes the text from its own data, never from a request. */
export type OnDemandTtsDescriptor = v.InferOutput<typeof OnDemandTtsDescriptor>;
export const OnDemandTtsDescriptor = v.variant('sourceType', [
  v.object({ sourceType: v.literal('dictionary_word'), stableKey: v.string() }),
  v.object({ sourceType: v.literal('dictionary_phrase'), stableKey: v.string() }),
  v.object({
    sourceType: v.literal('dictionary_reference'),
    parentStableKey: v.string(),
    referenceId: v.string(),
    field: v.string(),
  }),
  v.object({
    sourceType: v.literal('wordbook_item_field'),
    collectionId: v.string(),
    collectionItemId: v.string(),
    field: v.picklist(['display', 'definition', 'example_source', 'example_target']),
  }),
  v.object({ sourceType: v.literal('grammar_guide_example'), pointId: v.string(), sortOrder: v.number() }),
  v.object({
    sourceType: v.literal('beginner_village'),
    releaseId: v.string(),
    vocabularyItemId: v.string(),
    field: v.picklist(['word', 'definition']),
  }),
]);

export function normalizeOnDemandTtsText(text: string): string {
  return toOneLine(text.normalize('NFC'));
}

/** One text for one piece of content; none for a source that is not known here. */
export function createOnDemandTtsDescriptorKey(descriptor: OnDemandTtsDescriptor): string | undefined {
  const { sourceType } = descriptor;
  switch (sourceType) {
    case 'dictionary_word':
    case 'dictionary_phrase':
      return joinKey(sourceType, descriptor.stableKey.trim());
    case 'dictionary_reference':
      return joinKey(
        sourceType,
        descriptor.parentStableKey.trim(),
        descriptor.referenceId.trim(),
        descriptor.field,
      );
    case 'wordbook_item_field':
      return joinKey(
        sourceType,
        descriptor.collectionId.trim(),
        descriptor.collectionItemId.trim(),
        descriptor.field,
      );
    case 'grammar_guide_example':
      return joinKey(sourceType, descriptor.pointId.trim(), descriptor.sortOrder);
    case 'beginner_village':
      return joinKey(
        sourceType,
        descriptor.releaseId.trim(),
        descriptor.vocabularyItemId.trim(),
        descriptor.field,
      );
    default:
      return undefined;
  }
}

export function createOnDemandTtsContentKey(voiceProfile: string, normalizedTextSha256: string): string {
  return `tts:learning:v2:${voiceProfile}:${normalizeDigest(normalizedTextSha256)}`;
}

export function createOnDemandTtsObjectKey(voiceProfile: string, normalizedTextSha256: string): string {
  return `tts/learning/v2/${voiceProfile}/${normalizeDigest(normalizedTextSha256)}.mp3`;
}

/** The place of speech that another provider made in place of the usual one. */
export function createOnDemandTtsRecoveryObjectKey(
  voiceProfile: string,
  normalizedTextSha256: string,
  provider: string,
  voice: string,
): string {
  const origin = hashCodePoints(`${provider.trim().toLowerCase()}:${voice.trim()}`);
  return `tts/learning/v3/${voiceProfile}/${origin}/${normalizeDigest(normalizedTextSha256)}.mp3`;
}

export function createOnDemandTtsJobId(first: string, second: string): string {
  return [ON_DEMAND_TTS_QUEUE_NAME, first, second].join('-');
}

/** Three attempts close together, then a pause, then three more. */
export function getWordbookTtsRetryDelayMs(attemptsMade: number): number {
  return attemptsMade === WORDBOOK_TTS_ATTEMPTS_PER_ROUND
    ? WORDBOOK_TTS_SECOND_ROUND_DELAY_MS
    : WORDBOOK_TTS_RETRY_BACKOFF_MS;
}

function joinKey(...parts: (string | number)[]): string {
  return parts.join(':');
}

function normalizeDigest(digest: string): string {
  const normalized = digest.trim().toLowerCase();
  if (!/^[0-9a-f]{64}$/.test(normalized)) {
    throw new Error('normalizedTextSha256 must be a 64-character SHA-256 hex digest');
  }
  return normalized;
}

/** FNV-1a in 64 bits, but over whole code points: stored places depend on it. */
function hashCodePoints(text: string): string {
  const prime = BigInt('1099511628211');
  let state = BigInt('14695981039346656037');
  for (const character of text) {
    state = BigInt.asUintN(64, (state ^ BigInt(character.codePointAt(0) ?? 0)) * prime);
  }
  return state.toString(16).padStart(16, '0');
}
