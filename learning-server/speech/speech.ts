import { createHash } from 'node:crypto';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import {
  createOnDemandTtsContentKey,
  createOnDemandTtsObjectKey,
  normalizeOnDemandTtsText,
  stripRussianStressMarks,
  type OnDemandTtsDescriptor,
} from '../../src/contracts';
import { ApiError } from '../apiError';
import { sendPart } from '../sendPart';
import type { World } from '../world';
import { speak } from './speak';

declare module '../world' {
  interface World {
    speech: ReturnType<typeof createSpeech>;
  }
}

const VOICE_PROFILE = 'stand-in';
const STORAGE_PATH = '/speech-storage/';

/** "expired" gives an address that the storage refuses. */
export type SpeechAnswer = 'pending' | 'failed' | 'expired';

export function createSpeech() {
  /** By the hash that ends the names of assets and files. */
  const texts = new Map<string, string>();
  const scripts = new Map<string, SpeechAnswer[]>();
  return {
    /** Whether screens shall fetch speech before a press. */
    prefetchEnabled: true,
    /** Decides how the next questions about a text's speech are answered. After them it is ready, as always. */
    script: (text: string, answers: SpeechAnswer[]) => void scripts.set(text, [...answers]),
    takeAnswer: (text: string) => scripts.get(stripRussianStressMarks(text))?.shift(),
    remember(text: string): string {
      const hash = createHash('sha256').update(normalizeOnDemandTtsText(text)).digest('hex');
      texts.set(hash, text);
      return hash;
    },
    recall: (hash: string) => texts.get(hash),
  };
}

/** Speech for learning content, made when somebody asks for it. */
export function registerSpeech(api: FastifyInstance, world: World): void {
  const { learners, speech } = world;

  function describeAsset(request: FastifyRequest, hash: string) {
    const text = speech.recall(hash);
    if (!text) throw new ApiError(404, '没有找到这段语音。', 'tts-asset-not-found');
    const assetId = createOnDemandTtsContentKey(VOICE_PROFILE, hash);
    const answer = speech.takeAnswer(text);
    if (answer === 'pending') return { assetId, status: 'pending' };
    if (answer === 'failed') return { assetId, status: 'failed', error: { message: '语音生成失败。' } };

    return { assetId, status: 'completed', playbackUrl: getPlaybackUrl(request, hash, answer) };
  }

  function resolve(request: FastifyRequest, descriptor: OnDemandTtsDescriptor) {
    const text = findText(world, descriptor);
    if (!text) throw new ApiError(404, '没有找到要朗读的内容。', 'tts-content-not-found');
    return describeAsset(request, speech.remember(text));
  }

  api.post<{ Body: OnDemandTtsDescriptor }>('/tts/assets/resolve', async (request) => {
    learners.require(request);
    return resolve(request, request.body);
  });
  api.post<{ Body: { items: { requestKey: string; descriptor: OnDemandTtsDescriptor }[] } }>(
    '/tts/assets/resolve-batch',
    async (request) => {
      learners.require(request);
      const items = request.body.items.map(({ requestKey, descriptor }) => ({
        requestKey,
        ...tell(() => resolve(request, descriptor)),
      }));
      return { items };
    },
  );
  api.post<{ Body: { assetIds: string[] } }>('/tts/assets/status-batch', async (request) => {
    learners.require(request);
    const items = request.body.assetIds.map((assetId) => ({
      assetId,
      ...tell(() => describeAsset(request, readHash(assetId))),
    }));
    return { items };
  });
  api.get('/tts/assets/config', async (request) => {
    learners.require(request);
    return { prefetchEnabled: speech.prefetchEnabled };
  });
  api.get<{ Params: { assetId: string } }>('/tts/assets/:assetId', async (request) => {
    learners.require(request);
    return describeAsset(request, readHash(request.params.assetId));
  });

  api.get<{ Params: { '*': string }; Querystring: { signature?: string } }>(
    `${STORAGE_PATH}*`,
    async (request, reply) => {
      if (request.query.signature !== 'valid') throw new ApiError(403, 'Request has expired');
      const text = speech.recall(readHash(request.params['*']));
      if (!text) throw new ApiError(404, 'No such object');
      const { mp3 } = await speak([{ text, voice: 'woman' }]);
      return sendPart(request, reply.type('audio/mpeg'), mp3);
    },
  );
}

/** Where a text that the server remembers can be heard. */
export function getPlaybackUrl(request: FastifyRequest, hash: string, signature = 'valid'): string {
  const storage = `${request.protocol}://${request.host}${request.server.prefix}${STORAGE_PATH}`;
  return `${storage}${createOnDemandTtsObjectKey(VOICE_PROFILE, hash)}?signature=${signature}`;
}

/** The text behind a descriptor, with its stress marks. Features add what they let the server speak. */
function findText(
  { dictionary, grammar, wordbooks }: World,
  descriptor: OnDemandTtsDescriptor,
): string | undefined {
  switch (descriptor.sourceType) {
    case 'dictionary_word':
      return dictionary.words.findByKey(descriptor.stableKey)?.stress;
    case 'dictionary_phrase':
      return dictionary.phrases.findByKey(descriptor.stableKey)?.stress;
    case 'wordbook_item_field':
      return wordbooks.getSpokenText(descriptor.collectionItemId, descriptor.field);
    case 'beginner_village':
      return wordbooks.getSpokenText(
        descriptor.vocabularyItemId,
        descriptor.field === 'word' ? 'display' : 'definition',
      );
    case 'grammar_guide_example':
      return grammar
        .findPoint(descriptor.pointId)
        ?.examples.find(({ sortOrder }) => sortOrder === descriptor.sortOrder)?.russianText;
  }
}

function readHash(name: string): string {
  return /[\da-f]{64}/.exec(name)?.[0] ?? '';
}

/** In a batch, a refusal concerns one item only. */
function tell<Asset>(describe: () => Asset) {
  try {
    return { asset: describe() };
  } catch (failure) {
    if (failure instanceof ApiError) return { error: { message: failure.message } };
    throw failure;
  }
}
