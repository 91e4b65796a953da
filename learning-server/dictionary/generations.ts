import { randomUUID } from 'node:crypto';
import type { FastifyInstance, FastifyReply } from 'fastify';
import { aiPhraseStableKeyV1, isGeneratableRussianWordQuery } from '../../src/contracts';
import type { DictionaryGenerationJob } from '../../src/dictionary/dictionaryRecords';
import { ApiError } from '../apiError';
import type { World } from '../world';
import { splitHead, type ContentBlock } from '../contentText';
import { parseSenses, readContentBlocks } from './content';
import { findWordsByForm } from './morphology';
import { buildPhrase, normalizePhrase, type Lexicon } from './phrases';
import { buildGeneratedWord } from './words';

type Stage = 'word' | 'tts' | 'ai' | 'phrase';

/**
 * What `content/generated/` describes can be made; these fail at one stage, and succeed when that is tried
 * again. Anything else fails each time.
 */
const FAILING_STAGES: Record<string, Stage> = {
  смузи: 'tts',
  коворкинг: 'ai',
  лайфхак: 'word',
  'быть на одной волне': 'phrase',
};

type Job = DictionaryGenerationJob & { query: string; failingStage?: Stage };

/** Entries that a wordbook needs and the dictionary lacks. A job takes one step each time it is asked about. */
export function registerGenerations(api: FastifyInstance, { dictionary: lexicon, learners }: World): void {
  const jobs: Job[] = [];

  function findJob(id: string): Job {
    const job = jobs.find((one) => one.id === id);
    if (!job) throw new ApiError(404, '没有找到这个任务。', 'generation-not-found');
    return job;
  }

  const kinds = [
    { path: '/dictionary/grammarengine/generations', findEntry: findWordKey, advance: advanceWord },
    { path: '/dictionary/phrases/generations', findEntry: findPhraseKey, advance: advancePhrase },
  ];
  for (const { path, findEntry, advance } of kinds) {
    const isForWords = advance === advanceWord;

    api.post<{ Body: { query: string } }>(path, async (request, reply) => {
      learners.require(request);
      const query = normalizePhrase(request.body.query);
      const earlier = jobs.find((job) => job.query === query);
      if (earlier) return describeJob(earlier);
      if (isForWords && !isGeneratableRussianWordQuery(request.body.query)) {
        throw new ApiError(400, '只能补全单个俄语单词。', 'profile-validation-failed');
      }
      const existing = await findEntry(lexicon, query);
      if (existing) return refuseExisting(reply, existing);
      const job = { id: randomUUID(), status: 'queued', query, failingStage: FAILING_STAGES[query] };
      jobs.push(job);
      return describeJob(job);
    });

    api.get<{ Querystring: { id: string } }>(`${path}/status`, async (request) => {
      learners.require(request);
      const job = findJob(request.query.id);
      advance(lexicon, job);
      return describeJob(job);
    });

    api.post<{ Querystring: { id: string }; Body: { stages: Stage[] } }>(`${path}/retry`, async (request) => {
      learners.require(request);
      const job = findJob(request.query.id);
      const { stages } = request.body;
      delete job.errorMessage;
      job.status = stages.includes('word') || stages.includes('phrase') ? 'queued' : 'generating_assets';
      if (stages.includes('tts')) job.ttsStatus = 'pending';
      if (stages.includes('ai')) job.aiStatus = 'pending';
      return describeJob(job);
    });
  }
}

function describeJob({ query: _query, failingStage: _failingStage, ...job }: Job): DictionaryGenerationJob {
  return job;
}

/** The refusal names the entry, so that it can be shown instead. */
function refuseExisting(reply: FastifyReply, keys: object) {
  return reply.code(409).send({ message: '词典里已有这个词条。', code: 'entry-exists', ...keys });
}

async function findWordKey({ words }: Lexicon, query: string) {
  const [word] = [...words.findByLemma(query), ...(await findWordsByForm(words, query))];
  return word && { wordStableKey: word.key };
}

async function findPhraseKey({ phrases }: Lexicon, query: string) {
  const phrase = phrases.findByText(query);
  return phrase && { phraseStableKey: phrase.key };
}

function advanceWord(lexicon: Lexicon, job: Job): void {
  if (job.status === 'queued') job.status = 'generating_word';
  else if (job.status === 'generating_word') writeWord(lexicon, job);
  else if (job.wordStableKey) advanceAssets(job);
}

/** A failure is told at once, while the rest goes on. */
function advanceAssets(job: Job): void {
  const isOpen = (status = 'pending') => status === 'pending' || status === 'processing';
  if (isOpen(job.ttsStatus)) job.ttsStatus = finish(job, 'tts');
  else if (isOpen(job.aiStatus)) job.aiStatus = finish(job, 'ai');
  const statuses = [job.ttsStatus, job.aiStatus];
  if (statuses.includes('failed')) job.status = 'partial_failed';
  else job.status = statuses.some(isOpen) ? 'generating_assets' : 'completed';
}

function writeWord({ words }: Lexicon, job: Job): void {
  const content = findContent(job.query);
  if (!content || finish(job, 'word') === 'failed') return fail(job);
  const word = buildGeneratedWord(content.head, parseSenses(content.lines));
  words.add(word);
  Object.assign(job, {
    status: 'generating_assets',
    wordStableKey: word.key,
    ttsStatus: 'processing',
    aiStatus: 'pending',
  });
}

function advancePhrase({ phrases }: Lexicon, job: Job): void {
  if (job.status === 'queued') job.status = 'generating_phrase';
  else if (job.status === 'generating_phrase') {
    const content = findContent(job.query);
    if (!content || finish(job, 'phrase') === 'failed') return fail(job);
    const phrase = buildPhrase(content.head, parseSenses(content.lines), aiPhraseStableKeyV1);
    phrases.add(phrase);
    Object.assign(job, { status: 'completed', phraseStableKey: phrase.key });
  }
}

/** A stage that is to fail does so once. */
function finish(job: Job, stage: Stage): 'completed' | 'failed' {
  if (job.failingStage !== stage) return 'completed';
  delete job.failingStage;
  return 'failed';
}

function fail(job: Job): void {
  job.status = 'failed';
  job.errorMessage = '这个词条暂时没有生成成功，请重试。';
}

function findContent(query: string): ContentBlock | undefined {
  return readContentBlocks('generated').find(
    ({ head }) => normalizePhrase(splitHead(head)[0] ?? '') === query,
  );
}
