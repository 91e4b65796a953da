/*
 * Lets the partner talk with itself through each scenario, then checks single replies in the
 * coffee talk and the verdicts of the sentence judge. A partner keeps its step and what was said
 * to itself, so each test makes its own. The scripts are read from the content files, so a change
 * of their texts can fail these tests.
 */
import { createSentenceJudge } from './evaluateSentence';
import { createPartner, findStep } from './partner';
import { readTalkScript, SCENARIOS } from './talkScripts';

test.each(SCENARIOS)(
  '$id: ten turns long nothing is said twice, and a resumed talk goes on',
  ({ id: scenarioId }) => {
    const script = readTalkScript(scenarioId);
    const steps = script.steps.map(({ id }) => id);
    const answers = [...script.steps, ...script.anytime].flatMap((step) => step.answers);
    // A `next` that names no step would throw only once a talk got there; this finds it in answers
    // the ten turns never reach.
    expect(steps).toEqual(expect.arrayContaining(answers.flatMap(({ next }) => next ?? [])));

    const partner = createPartner(script);
    const messages = Array.from({ length: 10 }, () => {
      // Must come before `reply`, which may move to another step: the suggestion answers the
      // question that is open now.
      const text = partner.suggestAnswer();
      return [
        { role: 'user' as const, text },
        { role: 'assistant' as const, text: partner.reply(text) },
      ];
    }).flat();
    const replies = messages.filter(({ role }) => role === 'assistant').map(({ text }) => text);
    // Whole texts count: the same reply with another question after it is still new.
    expect(new Set(replies).size).toBe(10);

    // Gets nothing but the messages, so its step has to be found from the last assistant text.
    const resumed = createPartner(script, messages);
    expect(script.steps.flatMap((step) => step.answers.flatMap(({ examples }) => examples))).toContain(
      resumed.suggestAnswer(),
    );
  },
);

test.each([
  { heard: 'Капучино, пожалуйста.', asks: 'size' },
  { heard: 'Повторите, пожалуйста.', asks: 'drink' },
  { heard: '我要咖啡', asks: 'drink' },
  { heard: 'Вчера шёл дождь.', asks: 'drink' },
])('after «$heard» the waiter asks for the $asks', ({ heard, asks }) => {
  const coffee = readTalkScript('coffee');
  // `reply` returns only text; `findStep` reads the step back from its wording.
  expect(findStep(coffee, createPartner(coffee).reply(heard)).id).toBe(asks);
});

test('a sentence is judged by itself and by what was asked', () => {
  const evaluate = createSentenceJudge();
  const coffee = readTalkScript('coffee');
  const context = {
    scenario: { id: 'coffee', name: '', summary: '' },
    turns: [{ role: 'assistant' as const, text: coffee.opening }],
  };
  // Grammar and fit are judged apart: wrong here, yet an answer to the opening. The full stop
  // added to the corrected text is no error detail, as the list must match in length.
  expect(evaluate(coffee, { requestId: '1', text: 'Я хочу один чашка чая', context })).toMatchObject({
    isCorrect: false,
    correctedText: 'Я хочу одну чашку чая.',
    errorDetails: [{ originalText: 'один чашка', correctedText: 'одну чашку' }],
    contextFit: 'aligned',
  });
  expect(
    evaluate(coffee, { requestId: '2', text: 'Здравствуйте! У меня два чемодана и рюкзак.', context }),
  ).toMatchObject({
    isCorrect: true,
    contextFit: 'misaligned',
    suggestedReplyRussian: 'Капучино, пожалуйста.',
  });

  // «Один латте» would be no other way to say it here: the drink is ordered already.
  const turns = [{ role: 'assistant' as const, text: createPartner(coffee).reply('Капучино, пожалуйста.') }];
  expect(
    evaluate(coffee, { requestId: '3', text: 'Можно мне латте?', context: { ...context, turns } }),
  ).toMatchObject({
    contextFit: 'misaligned',
    suggestedReplyRussian: 'Маленький, пожалуйста.',
    improvementSuggestionsZh: ['先回答对方的问题，再说别的。'],
  });
});

test('only what is known to be right is called correct', () => {
  const evaluate = createSentenceJudge();
  const script = readTalkScript('free_dialogue');
  const context = { scenario: { id: 'free_dialogue', name: '', summary: '' }, turns: [] };
  // Each sentence has a mistake of case, agreement or tense. Being called incorrect is enough; no
  // correction is asked for.
  const called = `Я живу в Москва.
    Она пошёл домой.
    У меня нет время.
    Мы говорим о погода.
    Я вижу мой брат.
    Он читает интересный книга.
    Вчера я буду дома.
    Пять студент учатся здесь.
    Я помогаю мою маму.
    Мне холодный.
    Они любит чай.
    Я ездил на метром.
    Это моя дом.
    Я иду к врача.
    Ты должен пошёл.
    Он старше меня на два год.
    Я хочу быть врач.
    Спасибо за помощи.
    Привет! Я люблю русская кухня.
    Мы живём в большая город.`
    .split('\n')
    .filter((text) => evaluate(script, { requestId: text, text: text.trim(), context }).isCorrect);
  expect(called).toEqual([]);
});
