import { waitFor } from '@testing-library/react-native';
import { getPendingResultAsync, launchImageLibraryAsync } from 'expo-image-picker';
import { replaceStoredSession } from '@/session/storedSession';
import { deviceFiles } from '../../../test/deviceFiles';
import { pickPicture, recoverPickedPicture } from './pickedPicture';
import { holdPictures, whileHoldingPictures } from './pictureUse';

jest.mock('expo-image-picker', () => ({
  launchImageLibraryAsync: jest.fn(),
  getPendingResultAsync: jest.fn(),
}));

const chosen = (uri: string) => ({ canceled: false, assets: [{ uri, width: 4, height: 3 }] }) as never;

test('no picture stays on the phone once its page has closed and it has been sent', async () => {
  const leave = (name: string) => deviceFiles.set(`file:///cache/${name}`, Buffer.from('picture'));
  leave('Camera/of-the-last-run.jpg');
  await recoverPickedPicture();
  expect(deviceFiles.size).toBe(0);

  const closePage = holdPictures();
  leave('ImageManipulator/cropped.jpg');
  let finishSending = () => {};
  const sending = whileHoldingPictures(() => new Promise<void>((resolve) => (finishSending = resolve)));
  closePage();
  await recoverPickedPicture();
  expect(deviceFiles.size).toBe(1);

  finishSending();
  await sending;
  await waitFor(() => expect(deviceFiles.size).toBe(0));
});

/** Android ends the application while its gallery is open, and the next start gets the picture. */
async function loseAndRecoverPicture() {
  jest.mocked(launchImageLibraryAsync).mockReturnValueOnce(new Promise(() => {}));
  void pickPicture('/photo-solver');
  jest.mocked(getPendingResultAsync).mockResolvedValueOnce(chosen('file:///lost.jpg'));
  expect(await recoverPickedPicture()).toBe('/photo-solver');
}

test('a picture chosen while Android ended the application reaches the page that asked for it', async () => {
  await loseAndRecoverPicture();
  expect(await pickPicture('/photo-solver')).toMatchObject({ image: { uri: 'file:///lost.jpg' } });

  // It is handed over once.
  jest.mocked(launchImageLibraryAsync).mockResolvedValueOnce(chosen('file:///new.jpg'));
  expect(await pickPicture('/photo-solver')).toMatchObject({ image: { uri: 'file:///new.jpg' } });
  expect(await recoverPickedPicture()).toBeUndefined();
});

test('a recovered picture is not given to the next learner', async () => {
  await loseAndRecoverPicture();
  await replaceStoredSession({ accessToken: 'of another learner' });
  jest.mocked(launchImageLibraryAsync).mockResolvedValueOnce(chosen('file:///new.jpg'));
  expect(await pickPicture('/photo-solver')).toMatchObject({ image: { uri: 'file:///new.jpg' } });
});
