import { normalizeScenarioDialogueConfig, SCENARIO_DIALOGUE_BUILT_IN_CONFIG } from './dialogueConfig';
import { resolveDialogueSettings } from './dialogueSettings';

const theatre = { id: 'theatre', name: '剧院', summary: '买票', initialAssistantText: 'Добрый вечер!' };
const config = normalizeScenarioDialogueConfig({
  voices: [
    { voice: 'Tina', displayName: '甜甜 Tina' },
    { voice: 'Alek', displayName: 'Alek' },
  ],
  scenarios: [...SCENARIO_DIALOGUE_BUILT_IN_CONFIG.scenarios, theatre],
  defaults: { voice: 'Alek', scenarioId: 'theatre' },
});

test.each([
  { received: {}, because: 'an empty answer offers nothing' },
  {
    received: { voices: 'Tina', scenarios: [{ id: 'x' }], limits: null },
    because: 'nothing in it can be used',
  },
  { received: { limits: { maxRecordingMs: '5000' } }, because: 'a text is no limit' },
])('the built-in configuration holds where $because', ({ received }) => {
  expect(normalizeScenarioDialogueConfig(received)).toEqual(SCENARIO_DIALOGUE_BUILT_IN_CONFIG);
});

test.each([
  {
    saved: {},
    wishes: {},
    expected: { conversationMode: 'scenario', scenarioId: 'theatre', voice: 'Alek', playbackRate: 1 },
  },
  {
    saved: { conversationMode: 'free', scenarioId: 'coffee', voice: 'Tina', playbackRate: 1.5 },
    wishes: {},
    expected: { conversationMode: 'free', scenarioId: 'coffee', voice: 'Tina', playbackRate: 1.5 },
  },
  {
    saved: { conversationMode: 'free', scenarioId: 'coffee', voice: 'Tina' },
    wishes: { scenarioId: 'boarding', voice: 'Gone', playbackRate: '1.25' },
    expected: { conversationMode: 'scenario', scenarioId: 'boarding', voice: 'Alek', playbackRate: 1.25 },
  },
  {
    saved: { scenarioId: 'coffee' },
    wishes: { scenarioId: 'free_dialogue', playbackRate: '2' },
    expected: { conversationMode: 'free', scenarioId: 'theatre', playbackRate: 1 },
  },
])('begins with what is wished, saved or proposed: $expected', ({ saved, wishes, expected }) => {
  expect(resolveDialogueSettings(config, saved, wishes)).toMatchObject(expected);
});
