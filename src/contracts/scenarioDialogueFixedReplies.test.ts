/*
 * Feeds drafts to the validator and model answers to the parser, and compares what comes back.
 * `draft` builds an entry whose fields are in order, so a case departs from a good set just where
 * its table row says. Refusals are matched by code, and the message is left open.
 */
import {
  parseScenarioDialogueFixedReplySelection,
  validateScenarioDialogueFixedReplyDrafts,
} from '@/contracts';

/**
 * `more` is spread last, so it can add `isFallback` or `answerKey` and can also override the
 * default labels.
 */
const draft = (text: string, more = {}) => ({
  text,
  intentLabel: '问候',
  intentSummary: '问候对方',
  ...more,
});
const fallback = draft('Повторите, пожалуйста.', { isFallback: true });

test('replies without a key of their own are numbered', () => {
  expect(validateScenarioDialogueFixedReplyDrafts([draft(' Привет! '), fallback], 2)).toMatchObject({
    replies: [
      { answerKey: 'answer_001', text: 'Привет!', isFallback: false, sortOrder: 0 },
      { answerKey: 'answer_002', isFallback: true, sortOrder: 1 },
    ],
  });
});

// The order of the checks matters here: `draft('Hello')` alone also lacks a fallback, but its text
// is refused first, because fallbacks are counted after the loop.
test.each([
  { because: 'a set has a hundred', drafts: [fallback], count: undefined, code: 'fixed-reply-count-invalid' },
  { because: 'no record', drafts: [fallback, 'Привет'], count: 2, code: 'fixed-reply-item-invalid' },
  { because: 'no Russian', drafts: [draft('Hello')], count: 1, code: 'fixed-reply-russian-invalid' },
  { because: 'too long', drafts: [draft('а'.repeat(301))], count: 1, code: 'fixed-reply-length-invalid' },
  {
    because: 'only case and marks differ',
    drafts: [draft('Да, конечно!'), draft('да конечно')],
    count: 2,
    code: 'fixed-reply-duplicate',
  },
  {
    because: 'a given key equals a numbered one',
    drafts: [draft('Да'), draft('Нет', { answerKey: 'answer_001' })],
    count: 2,
    code: 'fixed-reply-duplicate',
  },
  { because: 'no fallback', drafts: [draft('Да')], count: 1, code: 'fixed-reply-fallback-invalid' },
])('$code: $because', ({ drafts, count, code }) => {
  // An `undefined` count makes the parameter's default of 100 apply, so one draft is too few.
  expect(validateScenarioDialogueFixedReplyDrafts(drafts, count)).toMatchObject({ ok: false, code });
});

// In the first row the JSON is cut out of the sentence and the text "0.8" becomes the number 0.8.
// The last row has no closing brace, so nothing parses.
test.each([
  {
    answer: '我选：{"answerId":" a1 ","confidence":"0.8"}。',
    selection: { answerId: 'a1', confidence: 0.8 },
  },
  { answer: { answerId: 'a1', confidence: 1 }, selection: { answerId: 'a1', confidence: 1 } },
  { answer: { answerId: 'a1', confidence: 1.2 }, selection: undefined },
  { answer: { answerId: ' ', confidence: 1 }, selection: undefined },
  { answer: '{"answerId":"a1"', selection: undefined },
])('a model that answers $answer chooses $selection', ({ answer, selection }) => {
  expect(parseScenarioDialogueFixedReplySelection(answer)).toEqual(selection);
});
