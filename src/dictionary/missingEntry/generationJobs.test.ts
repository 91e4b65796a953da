import { DictionaryGenerationRequestError } from '../dictionaryApi';
import type { DictionaryGenerationJob } from '../dictionaryRecords';
import { describeGenerationFailure, isGenerationUnderWay, listStagesToRetry } from './generationJobs';

const refuse = (code: string, message = 'dictionary_generation_failed:500') =>
  new DictionaryGenerationRequestError(message, { status: 500, code }, {});

test.each<Omit<DictionaryGenerationJob, 'id'> & { isUnderWay: boolean; stages: string[] }>([
  { status: 'generating_assets', wordStableKey: 'w', ttsStatus: 'processing', isUnderWay: true, stages: [] },
  {
    status: 'partial_failed',
    wordStableKey: 'w',
    ttsStatus: 'failed',
    aiStatus: 'processing',
    isUnderWay: true,
    stages: ['tts'],
  },
  {
    status: 'partial_failed',
    wordStableKey: 'w',
    ttsStatus: 'failed',
    aiStatus: 'failed',
    isUnderWay: false,
    stages: ['tts', 'ai'],
  },
  { status: 'failed', isUnderWay: false, stages: ['word'] },
])('a word whose parts stand at $ttsStatus and $aiStatus', ({ isUnderWay, stages, ...job }) => {
  expect(isGenerationUnderWay({ id: '1', ...job })).toBe(isUnderWay);
  expect(listStagesToRetry('word', { id: '1', ...job })).toEqual(stages);
});

test.each([
  { failure: refuse('provider-not-configured'), text: '词典服务暂不可用，请稍后再试。' },
  { failure: refuse('queue-unavailable'), text: '词典服务暂不可用，请稍后重试。' },
  { failure: refuse('other', '这个词太长了。'), text: '这个词太长了。' },
  { failure: refuse('other'), text: '词典内容加载失败，请重试。' },
  { failure: new TypeError('Failed to fetch'), text: '网络连接异常，请稍后重试。' },
  { failure: null, text: '网络连接异常，请稍后重试。' },
])('$failure reads: $text', ({ failure, text }) => {
  expect(describeGenerationFailure(undefined, failure)).toBe(text);
});
