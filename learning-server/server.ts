import type { AddressInfo } from 'node:net';
import cors from '@fastify/cors';
import Fastify, { type FastifyError } from 'fastify';
import { ApiError } from './apiError';
import { createAccount, registerAccount } from './account/account';
import { createAnnouncements, registerAnnouncements } from './announcements/announcements';
import { createBeginnerVillage, registerBeginnerVillage } from './beginnerVillage/beginnerVillage';
import { createDailySentences, registerDailySentences } from './dailySentences/dailySentences';
import { createDialogue, registerDialogue } from './dialogue/dialogue';
import { createDictionary, registerDictionary } from './dictionary/dictionary';
import { registerOutsideSites } from './dictionary/outsideSites';
import { createDubbing, registerDubbing } from './dubbing/dubbing';
import { createExams, registerExams } from './exams/exams';
import { createFollowReading, registerFollowReadingConfig } from './followReading/followReading';
import { createGrammar, registerGrammar } from './grammar/grammar';
import { createLearners } from './learners';
import { registerLegalDocuments } from './legalDocuments/legalDocuments';
import { createObjectStore, registerObjectStore } from './objectStore';
import { createOnceOnlyWrites } from './onceOnlyWrites';
import { createPhotoQuestions, registerPhotoQuestions } from './photo/photoQuestions';
import { createTranslation, registerTranslation } from './photo/translation';
import { createPodcasts, registerPodcasts } from './podcasts/podcasts';
import { createReading, registerReading } from './reading/reading';
import { createForcedAnswers, observeRequests, type LoggedRequest } from './requestLog';
import { createSpeech, registerSpeech } from './speech/speech';
import { createSystem, registerSystem } from './system/system';
import { createTelemetry, registerTelemetry } from './telemetry/telemetry';
import { createWordbooks, registerWordbooks } from './wordbooks/wordbooks';
import type { World } from './world';

export const API_BASE_PATH = '/api/v1';

export type LearningServer = Awaited<ReturnType<typeof startLearningServer>>;

function createWorld(): World {
  return {
    account: createAccount(),
    announcements: createAnnouncements(),
    beginnerVillage: createBeginnerVillage(),
    dailySentences: createDailySentences(),
    dialogue: createDialogue(),
    dictionary: createDictionary(),
    dubbing: createDubbing(),
    exams: createExams(),
    followReading: createFollowReading(),
    grammar: createGrammar(),
    learners: createLearners(),
    objects: createObjectStore(),
    photoQuestions: createPhotoQuestions(),
    podcasts: createPodcasts(),
    reading: createReading(),
    speech: createSpeech(),
    system: createSystem(),
    telemetry: createTelemetry(),
    translation: createTranslation(),
    wordbooks: createWordbooks(),
    writes: createOnceOnlyWrites(),
  };
}

/** Starts a server with a world of its own; port 0 takes a free one. */
export async function startLearningServer({ host = '127.0.0.1', port = 0 } = {}) {
  const app = Fastify({ forceCloseConnections: true });
  const world = createWorld();
  const requests: LoggedRequest[] = [];
  const forced = createForcedAnswers();

  await app.register(cors, {
    origin: true,
    methods: ['GET', 'POST', 'PATCH', 'PUT', 'DELETE'],
    exposedHeaders: ['Content-Range'],
  });
  // The application names the type JSON even where it sends no body.
  app.addContentTypeParser('application/json', { parseAs: 'string' }, (_request, text, done) => {
    if (!text) return done(null, undefined);
    app.getDefaultJsonParser('error', 'error')(_request, text.toString(), done);
  });
  observeRequests(app, API_BASE_PATH, requests, forced);
  app.setErrorHandler((error: FastifyError | ApiError, _request, reply) => {
    if (error instanceof ApiError) {
      const { status, message, code, retryAfter } = error;
      return reply.code(status).send({ message, code, retryAfter });
    }
    return reply.code(error.statusCode ?? 500).send({ message: error.message });
  });
  app.setNotFoundHandler(({ method, url }, reply) => {
    if (url.startsWith(API_BASE_PATH)) {
      const [path] = url.split('?');
      console.error(`No endpoint answers ${method} ${path}: register it in learning-server/server.ts`);
    }
    return reply.code(404).send({ message: '没有找到请求的内容。', code: 'not-found' });
  });

  await app.register(
    async (api) => {
      registerSystem(api, world);
      registerAccount(api, world);
      registerAnnouncements(api, world);
      registerBeginnerVillage(api, world);
      registerDailySentences(api, world);
      await registerDialogue(api, world);
      registerDictionary(api, world);
      registerDubbing(api, world);
      registerExams(api, world);
      registerFollowReadingConfig(api, world);
      registerGrammar(api, world);
      registerLegalDocuments(api);
      registerPhotoQuestions(api, world);
      registerPodcasts(api, world);
      registerReading(api, world);
      registerSpeech(api, world);
      registerTelemetry(api, world);
      registerTranslation(api, world);
      registerWordbooks(api, world);
    },
    { prefix: API_BASE_PATH },
  );
  registerObjectStore(app, world);
  registerOutsideSites(app, world);

  await app.listen({ host, port });
  const { port: chosen } = app.server.address() as AddressInfo;
  return {
    apiBaseUrl: `http://${host}:${chosen}${API_BASE_PATH}`,
    world,
    /** The latest calls, oldest first. */
    requests,
    /** Puts an answer of the test's in place of the endpoint's own. */
    force: forced.force,
    /** Keeps answers back until the test has seen to something else. */
    hold: forced.hold,
    close: () => app.close(),
  };
}
