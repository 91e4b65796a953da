import type { FastifyInstance, FastifyRequest } from 'fastify';
import { VOCAB_CHOICE_OPTION_KEYS } from '../../src/contracts';
import type {
  BeginnerVocabularyChoices,
  BeginnerVocabularyFavoriteStatus,
  BeginnerVocabularyProgress,
  BeginnerVocabularyStudyGroup,
  VocabChoiceOptionKey,
} from '../../src/vocab/vocabRecords';
import { ApiError } from '../apiError';
import type { PageQuery } from '../cutPage';
import type { Learner } from '../learners';
import { hash, sortBy } from '../wordbooks/choiceQuestions';
import { describeGroups, describeProgress, findRange, type LessonQuery } from '../wordbooks/lessons';
import type { LibraryBook, LibraryItem } from '../wordbooks/library';
import type { Sent } from '../sent';
import type { World } from '../world';
import { getExampleSpeechId } from './release';

type TopicParams = { releaseId: string; topicId: string };
type ItemParams = TopicParams & { itemId: string };
type LearnedBody = { vocabularyItemId: string; idempotencyKey: string };
type AnswerBody = { optionKey: VocabChoiceOptionKey; idempotencyKey: string };

/** The topics' words, learned in the same ways as those of wordbooks. */
export function registerBeginnerVocabulary(
  api: FastifyInstance,
  { beginnerVillage, learners, wordbooks, writes }: World,
  getAudioUrl: (request: FastifyRequest, speechId: string) => string,
): void {
  const topicPath = '/beginner-village/releases/:releaseId/vocabulary/:topicId';
  const askedQuestions = new Map<string, { item: LibraryItem; correctOptionKey: VocabChoiceOptionKey }>();

  function findTopic({ releaseId, topicId }: TopicParams): LibraryBook {
    const { release } = beginnerVillage;
    const topic = release.topics.find(({ id }) => id === topicId);
    if (!topic || releaseId !== release.id)
      throw new ApiError(404, '没有找到这个词汇主题。', 'beginner-topic-not-found');
    return topic;
  }

  function describeBeginnerProgress(
    learner: Learner,
    topic: LibraryBook,
    size?: number,
  ): Sent<BeginnerVocabularyProgress> {
    const progress = describeProgress(wordbooks, learner, topic, size);
    const { totalWords, learnedWords, resumeGroupIndex, resumeItemIndex } = progress;
    return { totalItems: totalWords, learnedItems: learnedWords, resumeGroupIndex, resumeItemIndex };
  }

  api.get<{ Params: TopicParams; Querystring: LessonQuery }>(
    `${topicPath}/study-group`,
    async (request): Promise<Sent<BeginnerVocabularyStudyGroup>> => {
      const learner = learners.require(request);
      const topic = findTopic(request.params);
      const { start, size } = findRange(topic, request.query);
      return {
        releaseId: request.params.releaseId,
        topic: { id: topic.id, name: topic.title, sourceStableKey: topic.id, itemCount: topic.items.length },
        groupIndex: Math.floor(start / size) + 1,
        groupSize: size,
        totalGroups: Math.ceil(topic.items.length / size),
        progress: describeBeginnerProgress(learner, topic, size),
        items: topic.items.slice(start, start + size).map((item) => ({
          id: item.id,
          russianText: item.text,
          stress: item.stress,
          chineseText: item.meaning,
          exampleText: item.example?.russian,
          exampleTranslation: item.example?.chinese,
          learned: wordbooks.learnedOf(learner).has(item.id),
          favorited: wordbooks.favorites.has(learner, item.id),
          audioUrl: getAudioUrl(request, item.id),
          exampleAudioUrl: getAudioUrl(request, getExampleSpeechId(item.id)),
        })),
      };
    },
  );
  api.get<{ Params: TopicParams; Querystring: LessonQuery & PageQuery }>(
    `${topicPath}/study-groups`,
    async (request) =>
      describeGroups(wordbooks, learners.require(request), findTopic(request.params), request.query),
  );
  api.post<{ Params: TopicParams; Body: LearnedBody }>(`${topicPath}/learned`, async (request) => {
    const learner = learners.require(request);
    const { vocabularyItemId, idempotencyKey } = request.body;
    const { id } = wordbooks.findItem(vocabularyItemId);
    writes.answerOnce(learner, `${idempotencyKey} ${id}`, () => wordbooks.learn(learner, id));
    return { learned: true };
  });

  /** Two questions for each word. The wrong options are other words of the topic: no two of them mean the same. */
  api.get<{ Params: TopicParams; Querystring: LessonQuery & { sessionKey?: string } }>(
    `${topicPath}/choices`,
    async (request): Promise<Sent<BeginnerVocabularyChoices>> => {
      const learner = learners.require(request);
      const topic = findTopic(request.params);
      const { groupIndex, sessionKey = '' } = request.query;
      const { start, size } = findRange(topic, request.query);
      const items = groupIndex === undefined ? topic.items : topic.items.slice(start, start + size);
      const session = hash(learner.id, sessionKey, topic.id);

      const questions = items.flatMap((item) => {
        const others = topic.items.filter((other) => other !== item);
        const wrong = sortBy(others, (other) => hash(session, item.id, other.id)).slice(
          0,
          VOCAB_CHOICE_OPTION_KEYS.length - 1,
        );
        const options = sortBy([item, ...wrong], (option) => hash(session, option.id, item.id));
        return (['meaning', 'word'] as const).map((questionType) => {
          const isMeaning = questionType === 'meaning';
          const id = `${session.slice(0, 16)}-${item.id}-${questionType}`;
          askedQuestions.set(id, {
            item,
            correctOptionKey: VOCAB_CHOICE_OPTION_KEYS[options.indexOf(item)]!,
          });
          return {
            id,
            vocabularyItemId: item.id,
            questionType,
            promptText: isMeaning ? item.stress : item.meaning,
            russianText: item.text,
            stress: item.stress,
            audioUrl: getAudioUrl(request, item.id),
            options: options.map((option, place) => ({
              key: VOCAB_CHOICE_OPTION_KEYS[place]!,
              text: isMeaning ? option.meaning : option.stress,
            })),
          };
        });
      });
      return { progress: describeBeginnerProgress(learner, topic, size), questions };
    },
  );
  api.post<{ Params: TopicParams & { questionId: string }; Body: AnswerBody }>(
    `${topicPath}/choices/:questionId/answers`,
    async (request) => {
      const learner = learners.require(request);
      const topic = findTopic(request.params);
      const { questionId } = request.params;
      const asked = askedQuestions.get(questionId);
      if (!asked) throw new ApiError(404, '没有找到这道题，请重新进入本课。', 'choice-question-not-found');
      const { item, correctOptionKey } = asked;
      const correct = request.body.optionKey === correctOptionKey;
      writes.answerOnce(learner, `${request.body.idempotencyKey} ${item.id}`, () => {
        if (correct) wordbooks.learn(learner, item.id);
      });
      return {
        questionId,
        correctOptionKey,
        correct,
        progress: describeBeginnerProgress(learner, topic),
      };
    },
  );

  const favoritePath = `${topicPath}/items/:itemId/favorite`;
  const describeFavorite = (learner: Learner, itemId: string): BeginnerVocabularyFavoriteStatus => ({
    vocabularyItemId: itemId,
    favorited: wordbooks.favorites.has(learner, itemId),
  });
  api.get<{ Params: ItemParams }>(favoritePath, async (request) =>
    describeFavorite(learners.require(request), wordbooks.findItem(request.params.itemId).id),
  );
  api.post<{ Params: ItemParams; Body: { idempotencyKey: string } }>(favoritePath, async (request) => {
    const learner = learners.require(request);
    const { id } = wordbooks.findItem(request.params.itemId);
    writes.answerOnce(learner, request.body.idempotencyKey, () => wordbooks.favorites.save(learner, id));
    return describeFavorite(learner, id);
  });
  api.delete<{ Params: ItemParams; Querystring: { idempotencyKey: string } }>(
    favoritePath,
    async (request) => {
      const learner = learners.require(request);
      const { id } = wordbooks.findItem(request.params.itemId);
      writes.answerOnce(learner, request.query.idempotencyKey, () => wordbooks.favorites.remove(learner, id));
      return describeFavorite(learner, id);
    },
  );
}
