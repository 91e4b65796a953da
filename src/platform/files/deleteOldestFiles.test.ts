import { deviceFiles, makeDirectoryAsync } from '../../../test/deviceFiles';
import { deleteOldestFiles } from './deleteOldestFiles';

test('what was written last stays, as far as it fits', async () => {
  await makeDirectoryAsync('file:///cache/lessons/');
  const sizes = { first: 10, second: 30, third: 40, last: 20 };
  for (const [name, size] of Object.entries(sizes)) {
    deviceFiles.set(`file:///cache/lessons/${name}.mp3`, Buffer.alloc(size));
  }
  await deleteOldestFiles('file:///cache/lessons/', 60);
  expect([...deviceFiles.keys()].map((uri) => uri.split('/').at(-1))).toEqual(['third.mp3', 'last.mp3']);
});
