/*
 * Checks what a report names as its target, and which message the learner gets when the server
 * refuses it. The first two tables call the builders directly; the last one sends a report through
 * the real submit function, with the answer supplied by the row.
 */
import { answerRequests } from '../../../test/answerRequests';
import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { submitContentCorrection } from './contentCorrectionApi';
import { buildExamPaperCorrectionTarget, buildVocabCorrectionTarget } from './contentCorrections';

// Ids are trimmed, and a blank question id is left out. The second row shows that the village
// needs no collection id; the last has one but lacks its topic, so there is no target.
test.each([
  {
    item: { collectionId: ' book ', collectionItemId: 'item', questionId: ' ' },
    target: { type: 'wordCollectionItem', collectionId: 'book', collectionItemId: 'item' },
  },
  {
    item: {
      sourceType: 'beginnerVillage',
      collectionId: '',
      collectionItemId: 'дом',
      releaseId: 'r1',
      topicId: ' t1 ',
      questionId: 'q1',
    },
    target: {
      type: 'beginnerVillageVocabularyItem',
      releaseId: 'r1',
      topicId: 't1',
      vocabularyItemId: 'дом',
      questionVariantId: 'q1',
    },
  },
  {
    item: { sourceType: 'beginnerVillage', collectionId: 'b', collectionItemId: 'i', releaseId: 'r1' },
    target: undefined,
  },
])('a report from $item is about $target', ({ item, target }) => {
  expect(buildVocabCorrectionTarget(item)).toEqual(target);
});

// One question is named by itself. Of several none is named, unless one is forced.
test.each([
  { paperQuestionIds: ['a'], paperQuestionId: 'a' },
  { paperQuestionIds: ['a', 'b'], paperQuestionId: undefined },
  { paperQuestionIds: ['a', 'b'], forcePaperQuestionId: ' b ', paperQuestionId: 'b' },
])('a report on the questions $paperQuestionIds names $paperQuestionId', ({ paperQuestionId, ...group }) => {
  const target = buildExamPaperCorrectionTarget({ sessionId: 's', paperGroupId: 'g', ...group });
  // `toEqual` ignores keys that are undefined, so the second row also fits a target without
  // `paperQuestionId`.
  expect(target).toEqual({ type: 'examPaperGroup', sessionId: 's', paperGroupId: 'g', paperQuestionId });
});

// In turn: the first message in a list that is not blank, a blank message that falls back to the
// status, and a refusal without any body.
test.each([
  { status: 400, body: { message: [' ', ' 说明太短。 '] }, message: '说明太短。' },
  { status: 500, body: { message: ' ' }, message: '纠错提交失败，请稍后重试。' },
  { status: 403, body: undefined, message: '当前账号无权提交此内容纠错。' },
])('a refusal with $status and $body reads «$message»', async ({ message, ...answer }) => {
  unlockPrivacyNetworkForSession();
  answerRequests(() => answer);
  const report = submitContentCorrection('token', {
    target: { type: 'dictionaryWord', wordStableKey: 'дом' },
    entryMode: 'dictionaryDetail',
    errorTypes: ['stress'],
    detail: '重音应在第二个音节',
    idempotencyKey: 'key',
  });
  // Given a string, `toThrow` asks only that the error's message contains it.
  await expect(report).rejects.toThrow(message);
});
