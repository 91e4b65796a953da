import { readLearnerMessage } from '@/session/requestErrors';
import { DictionaryGenerationRequestError } from '../dictionaryApi';
import type {
  DictionaryGenerationJob,
  DictionaryGenerationRetryRequest,
  EntryKind,
} from '../dictionaryRecords';

const WORKING_STATUSES = ['queued', 'generating_word', 'generating_assets', 'generating_phrase'];

/** Whether the server still works at it. A failed part is told at once, while the others go on. */
export function isGenerationUnderWay({ status, ttsStatus, aiStatus }: DictionaryGenerationJob): boolean {
  const isPartOpen = [ttsStatus, aiStatus].some((part) => part === 'pending' || part === 'processing');
  return WORKING_STATUSES.includes(status) || (status === 'partial_failed' && isPartOpen);
}

/** Only what has failed is made anew. */
export function listStagesToRetry(
  kind: EntryKind,
  { wordStableKey, ttsStatus, aiStatus }: DictionaryGenerationJob,
): DictionaryGenerationRetryRequest['stages'] {
  if (kind === 'phrase') return ['phrase'];
  if (!wordStableKey) return ['word'];
  const stages = { tts: ttsStatus, ai: aiStatus };
  return (['tts', 'ai'] as const).filter((stage) => stages[stage] === 'failed');
}

const REFUSAL_TEXTS = new Map([
  ['provider-not-configured', '词典服务暂不可用，请稍后再试。'],
  ['profile-validation-failed', '词典内容加载失败，请重试。'],
  ['queue-unavailable', '词典服务暂不可用，请稍后重试。'],
]);

/** Why there is no entry, for the learner. */
export function describeGenerationFailure(job?: DictionaryGenerationJob, failure?: Error | null): string {
  if (job?.errorMessage) return job.errorMessage;
  if (!(failure instanceof DictionaryGenerationRequestError)) return '网络连接异常，请稍后重试。';
  return REFUSAL_TEXTS.get(failure.code ?? '') ?? readLearnerMessage(failure) ?? '词典内容加载失败，请重试。';
}
