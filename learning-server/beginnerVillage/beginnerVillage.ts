/*
 * Serves one release of letters, reading table, first words and dialogues, read once when the
 * World's part is created. A client asks for the release id, then for pages of its sections or for
 * one dialogue; audio comes as URLs that lead back to the media endpoint, where speech is made
 * from the release's pieces. Favourites and follow-reading are registered with small functions
 * that find an utterance or a letter by its id. Learned counts come from the wordbooks, and saved
 * utterances are kept beside the release.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import type {
  BeginnerAlphabetLetter,
  BeginnerDialogue,
  BeginnerDialogueDetail,
  BeginnerPhonicsItem,
  BeginnerUtterance,
  BeginnerUtteranceFavorite,
  BeginnerVocabularyTopic,
} from '../../src/beginner/beginnerVillageRecords';
import { stripRussianStressMarks } from '../../src/contracts';
import { ApiError } from '../apiError';
import { cutPage, type PageQuery } from '../cutPage';
import { registerFavorites } from '../favorites';
import { registerFollowReading } from '../followReading/followReading';
import type { Learner } from '../learners';
import { createSavedItems } from '../savedItems';
import { sendPart } from '../sendPart';
import { speak } from '../speech/speak';
import type { World } from '../world';
import { type BeginnerRelease, getExampleSpeechId, getUnitSpeechId, readRelease } from './release';
import { registerBeginnerVocabulary } from './vocabulary';

declare module '../world' {
  interface World {
    beginnerVillage: BeginnerVillage;
  }
}

type BeginnerVillage = ReturnType<typeof createBeginnerVillage>;

export function createBeginnerVillage() {
  const release = readRelease();
  // isPublished is read at each request to the release endpoint and may change while the server
  // runs. The release itself is captured when the routes are registered.
  return {
    release,
    /** False: nothing has been published yet. */
    isPublished: true,
    savedUtterances: createSavedItems(),
  };
}

type ReleaseParams = { releaseId: string };
type SectionQuery = PageQuery & { keyword?: string };

/** Letters, the reading table, first words and first dialogues: one release of them. */
export function registerBeginnerVillage(api: FastifyInstance, world: World): void {
  const { beginnerVillage, learners, wordbooks } = world;
  const { release, savedUtterances } = beginnerVillage;
  const basePath = '/beginner-village';
  // The topics' words are handed to the wordbooks once, at registration. The topic counts below
  // look for the same item ids among a learner's learned words.
  wordbooks.lendItems(release.topics.flatMap(({ items }) => items));

  // The speech id becomes the file name, and the media endpoint takes ".mp3" off again to find it.
  // Both must change together.
  const getAudioUrl = (request: FastifyRequest, speechId: string) =>
    `${request.protocol}://${request.host}${api.prefix}${basePath}/media/${speechId}.mp3`;

  // Before anything is published the answer is a null release, not an error.
  api.get(`${basePath}/release`, async (request) => {
    learners.require(request);
    return { release: beginnerVillage.isPublished ? { id: release.id } : null };
  });

  // Each key is the last part of a path, and the loop below makes an endpoint of it. All lists are
  // called with the request, the learner and the keyword, and take what they need; only dialogues
  // uses the keyword.
  const sections = {
    alphabet: (request: FastifyRequest): BeginnerAlphabetLetter[] =>
      release.letters.map((letter) => ({
        ...letter,
        exampleAudioUrl: getAudioUrl(request, getExampleSpeechId(letter.id)),
      })),
    phonics: (request: FastifyRequest): BeginnerPhonicsItem[] =>
      release.phonics.map((row) => ({ ...row, audio: describeAudio(request, row) })),
    'vocabulary-topics': (_request: FastifyRequest, learner: Learner): BeginnerVocabularyTopic[] => {
      // Fetched at each request, so the counts follow what the learner has just learned.
      const learned = wordbooks.learnedOf(learner);
      return release.topics.map(({ id, title, items }) => ({
        id,
        name: title,
        itemCount: items.length,
        learnedCount: items.filter((item) => learned.has(item.id)).length,
      }));
    },
    // The list leaves the utterances out after they have served the search; a client gets them
    // from the endpoint of one dialogue.
    dialogues: (_request: FastifyRequest, _learner: Learner, keyword: string): BeginnerDialogue[] =>
      release.dialogues
        .filter((dialogue) => isAbout(dialogue, keyword))
        .map(({ utterances, ...dialogue }) => dialogue),
  };
  for (const [section, list] of Object.entries(sections)) {
    api.get<{ Params: ReleaseParams; Querystring: SectionQuery }>(
      `${basePath}/releases/:releaseId/${section}`,
      async (request) => {
        const learner = learners.require(request);
        // The whole section is listed and filtered before it is cut, so pages are pages of the
        // matches. Without a keyword the empty text matches every dialogue.
        const items: object[] = list(request, learner, request.query.keyword ?? '');
        // An application that asks for an earlier release sees by this that there is another.
        return { releaseId: release.id, ...cutPage(items, request.query) };
      },
    );
  }

  // Names the sounds of one row by kind and place. Two contrast units give "contrast:0" and
  // "contrast:1", counted from zero in the order of the row's own array, so a client can find the
  // sound of a unit by its index.
  function describeAudio(request: FastifyRequest, row: BeginnerRelease['phonics'][number]) {
    const fields = [
      ...row.consonantVowelUnits.map((_, index) => `consonantVowel:${index}`),
      ...row.vowelConsonantUnits.map((_, index) => `vowelConsonant:${index}`),
      ...row.contrastUnits.map((_, index) => `contrast:${index}`),
      ...row.exampleWords.map((_, index) => `example:${index}`),
    ];
    // The same field name is the key in the answer and goes into the speech id, so renaming one
    // here changes both.
    return Object.fromEntries(
      fields.map((field) => [field, getAudioUrl(request, getUnitSpeechId(row.id, field))]),
    );
  }

  const describeUtterance = (
    request: FastifyRequest,
    utterance: BeginnerRelease['dialogues'][number]['utterances'][number],
  ): BeginnerUtterance => ({ ...utterance, audioUrl: getAudioUrl(request, utterance.id) });

  api.get<{ Params: ReleaseParams & { dialogueId: string } }>(
    `${basePath}/releases/:releaseId/dialogues/:dialogueId`,
    async (request): Promise<{ releaseId: string; dialogue: BeginnerDialogueDetail }> => {
      learners.require(request);
      // The dialogue is looked for in the current release whatever releaseId the path names; the
      // answer says which release it came from.
      const dialogue = release.dialogues.find((each) => each.id === request.params.dialogueId);
      if (!dialogue) throw new ApiError(404, '没有找到这段对话。', 'beginner-dialogue-not-found');
      const utterances = dialogue.utterances.map((utterance) => describeUtterance(request, utterance));
      return { releaseId: release.id, dialogue: { ...dialogue, utterances } };
    },
  );

  // Goes through the dialogues in order and returns the topic along with the utterance, since a
  // favourite shows both. An unknown id gives undefined, on which the callers below rely.
  const findUtterance = (id: string) => {
    for (const { topic, utterances } of release.dialogues) {
      const utterance = utterances.find((each) => each.id === id);
      if (utterance) return { topic, utterance };
    }
  };
  registerFavorites(api, world, {
    listPath: `${basePath}/utterance-favorites`,
    itemPath: `${basePath}/utterances/:id/favorite`,
    idName: 'utteranceId',
    stateName: 'favorited',
    saved: savedUtterances,
    // Builds the favourite from the release and the request, so its audio URL has the host of the
    // present request.
    find(id, request): BeginnerUtteranceFavorite | undefined {
      const found = findUtterance(id);
      if (!found) return undefined;
      return { utteranceId: id, topic: found.topic, utterance: describeUtterance(request, found.utterance) };
    },
  });
  registerFollowReading(api, world, {
    itemPath: `${basePath}/utterances/:id`,
    // The sentence is passed on without stress marks, which belong to the display. An unknown id
    // stays undefined.
    findSentence: (id) => stripMarks(findUtterance(id)?.utterance.russianText),
  });
  registerFollowReading(api, world, {
    itemPath: `${basePath}/alphabet/:id/example`,
    // The same follow-reading under a second path: here the id is a letter's and the sentence is
    // its example.
    findSentence: (id) => stripMarks(release.letters.find((letter) => letter.id === id)?.exampleText),
  });

  api.get<{ Params: { file: string } }>(`${basePath}/media/:file`, async (request, reply) => {
    // Only speech ids of the release have pieces; any other name is answered with 404 before
    // speech is made.
    const pieces = release.speech.get(request.params.file.replace('.mp3', ''));
    if (!pieces) throw new ApiError(404, 'No such object');
    const { mp3 } = await speak(pieces);
    return sendPart(request, reply.type('audio/mpeg'), mp3);
  });

  registerBeginnerVocabulary(api, world, getAudioUrl);
}

/**
 * Lets undefined through, so a lookup that found nothing can be passed in directly.
 */
const stripMarks = (text: string | undefined) => text && stripRussianStressMarks(text);

/** Whether the title or a sentence has the search in it, in either language. */
function isAbout({ topic, utterances }: BeginnerRelease['dialogues'][number], keyword: string): boolean {
  // Applied to the text and the search alike, so "Елка" finds "ёлка". Lower case comes before the
  // replacement, which knows only the small "ё".
  const simplify = (text: string) =>
    stripRussianStressMarks(text).toLocaleLowerCase('ru').replaceAll('ё', 'е');
  // The topic and each sentence are compared one by one, so a search can't match across the border
  // of two texts.
  const texts = [topic, ...utterances.flatMap(({ russianText, chineseText }) => [russianText, chineseText])];
  return texts.some((text) => simplify(text).includes(simplify(keyword)));
}
