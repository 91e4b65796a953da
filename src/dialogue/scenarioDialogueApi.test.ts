/*
 * Checks which answers `evaluateScenarioDialogueGrammar` takes for an evaluation. Each case lays a
 * few fields over one faultless answer, has the request answered with the mix, and looks at how
 * the promise ends: with the evaluation, or with one fixed message, status and code.
 */
import { unlockPrivacyNetworkForSession } from '@/platform/network/privacyNetwork';
import { answerRequests } from '../../test/answerRequests';
import { evaluateScenarioDialogueGrammar } from './scenarioDialogueApi';

const PRAISE = {
  isCorrect: true,
  correctedText: null,
  errorDetails: [],
  contextFit: 'aligned',
  contextAnalysisZh: '符合语境。',
  suggestedReplyRussian: null,
  improvementSuggestionsZh: [],
  provider: 'deepseek',
  model: 'chat',
};
const request = {
  requestId: 'bubble',
  text: 'Я хочу чай.',
  context: { scenario: { id: 'coffee', name: '购买咖啡', summary: '' }, turns: [] },
};

/**
 * A spread copies keys whose value is undefined too, so `{ errorDetails: undefined }` overrides
 * the empty list of `PRAISE` instead of leaving it in place.
 */
function evaluate(answer: object) {
  unlockPrivacyNetworkForSession();
  answerRequests(() => ({ body: { ...PRAISE, ...answer } }));
  return evaluateScenarioDialogueGrammar('token', request);
}

test('an evaluation without faults is read', async () => {
  expect(await evaluate({})).toMatchObject({ isCorrect: true, errorDetails: [] });
});

test.each([
  {
    answer: { isCorrect: false, errorDetails: undefined },
    because: 'faults that are missing would look like none',
  },
  { answer: { errorDetails: [{ originalText: 'чая' }] }, because: 'so would half of them' },
  { answer: { improvementSuggestionsZh: null }, because: 'suggestions belong to it' },
  { answer: { contextFit: 'misaligned' }, because: 'whoever was off the point is shown something better' },
  { answer: { provider: 'other' }, because: 'nobody else evaluates' },
])('$answer is no evaluation: $because', async ({ answer }) => {
  // The status stays 200: the request itself succeeded, and only its body was refused.
  await expect(evaluate(answer)).rejects.toMatchObject({
    message: '语法评估返回异常，请重新评估。',
    status: 200,
    code: 'scenario-dialogue-grammar-invalid-response',
  });
});
