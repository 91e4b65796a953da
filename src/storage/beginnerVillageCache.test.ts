import { keepBeginnerDialogue, writeBeginnerVillageCache } from './beginnerVillageCache';

const bundle = { release: { id: 'r1' }, alphabet: [{ id: 'а' }] };
const dialogue = { utterances: [{ id: 'u1', audioUrl: '/u1.mp3' }] };

/** The application starts again on the same device. */
function restart() {
  jest.resetModules();
  return jest.requireActual<typeof import('./beginnerVillageCache')>('./beginnerVillageCache');
}

test('what was read aloud outlives a restart and new bundles; one without letters replaces nothing', async () => {
  await writeBeginnerVillageCache('v1:anna', bundle);
  await keepBeginnerDialogue('v1:anna', 'd1', dialogue);
  await writeBeginnerVillageCache('v1:anna', { ...bundle, release: { id: 'r2' } });
  await writeBeginnerVillageCache('v1:anna', { release: { id: 'r3' }, alphabet: [] });

  const restarted = restart();

  expect(await restarted.readBeginnerVillageCache('v1:anna')).toEqual({
    ...bundle,
    release: { id: 'r2' },
    dialogueDetails: { d1: dialogue },
  });
  expect(await restarted.readBeginnerVillageCache('v1:boris')).toBeNull();
});

test('without a database the bundle lasts as long as the application runs', async () => {
  sqliteFiles.set('./brisvanel.db', null);
  const broken = restart();

  await broken.writeBeginnerVillageCache('v1:anna', bundle);

  expect(await broken.readBeginnerVillageCache('v1:anna')).toMatchObject(bundle);
});
