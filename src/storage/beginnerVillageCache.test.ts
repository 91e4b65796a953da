import { writeBeginnerVillageCache } from './beginnerVillageCache';

const bundle = {
  release: { id: 'r1' },
  alphabet: [{ id: 'а' }],
  phonics: [{}],
  vocabularyTopics: [{}],
  dialogues: [{ id: 'd1' }],
  dialogueDetails: { d1: { utterances: [{ id: 'u1', audioUrl: '/u1.mp3' }] } },
};

/** The application starts again on the same device. */
function restart() {
  jest.resetModules();
  return jest.requireActual<typeof import('./beginnerVillageCache')>('./beginnerVillageCache');
}

test('the last complete bundle outlives a restart; an incomplete one does not replace it', async () => {
  await writeBeginnerVillageCache('v1:anna', bundle);
  await writeBeginnerVillageCache('v1:anna', { ...bundle, release: { id: 'r2' }, phonics: [] });
  await writeBeginnerVillageCache('v1:anna', { ...bundle, release: { id: 'r3' }, dialogueDetails: {} });

  const restarted = restart();

  expect(await restarted.readBeginnerVillageCache('v1:anna')).toEqual(bundle);
  expect(await restarted.readBeginnerVillageCache('v1:boris')).toBeNull();
});

test('without a database the bundle lasts as long as the application runs', async () => {
  sqliteFiles.set('./brisvanel.db', null);
  const broken = restart();

  await broken.writeBeginnerVillageCache('v1:anna', bundle);

  expect(await broken.readBeginnerVillageCache('v1:anna')).toEqual(bundle);
});
