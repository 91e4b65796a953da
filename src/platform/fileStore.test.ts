import * as FileSystem from 'expo-file-system/legacy';
import { downloadFile, uploadBase64AsBinaryFile } from './fileStore';
import { lockPrivacyNetworkForSession, unlockPrivacyNetworkForSession } from './privacyNetwork';

jest.mock('expo-file-system/legacy', () => ({
  ...jest.requireActual('expo-file-system/legacy'),
  cacheDirectory: 'file:///cache/',
  writeAsStringAsync: jest.fn(),
  deleteAsync: jest.fn().mockResolvedValue(undefined),
  moveAsync: jest.fn(),
  uploadAsync: jest.fn(),
  createDownloadResumable: jest.fn(),
}));

jest.mock('expo-crypto', () => jest.requireActual('node:crypto'));

const device = jest.mocked(FileSystem);

beforeEach(() => {
  jest.clearAllMocks();
  unlockPrivacyNetworkForSession();
});

describe('uploading base64 through a temporary file', () => {
  const upload = (tempFileName: string) =>
    uploadBase64AsBinaryFile({
      url: 'https://store/x',
      base64: 'AAEC',
      headers: { 'x-token': '1' },
      tempFileName,
    });

  test.each([
    { asked: ' a b/c.jpg ', expected: /^file:\/\/\/cache\/[\w-]{36}-a-b-c\.jpg$/ },
    { asked: '..', expected: /^file:\/\/\/cache\/[\w-]{36}-\.\.$/ },
    { asked: '  ', expected: /^file:\/\/\/cache\/[\w-]{36}-upload-\d+\.bin$/ },
  ])('"$asked" names a file inside the cache folder', async ({ asked, expected }) => {
    device.uploadAsync.mockResolvedValue({ status: 200, body: '', headers: {}, mimeType: null });

    await upload(asked);

    expect(device.uploadAsync.mock.calls[0]?.[1]).toMatch(expected);
  });

  test('two uploads of one name never share a file, and a failed one is cleaned up', async () => {
    device.uploadAsync.mockRejectedValue(new Error('no connection'));

    await Promise.allSettled([upload('photo.jpg'), upload('photo.jpg')]);

    const sent = device.uploadAsync.mock.calls.map(([, file]) => file);
    expect(new Set(sent).size).toBe(2);
    expect(device.deleteAsync.mock.calls.map(([file]) => file)).toEqual(sent);
  });

  test('nothing is written or sent before consent', async () => {
    lockPrivacyNetworkForSession();

    await expect(upload('photo.jpg')).rejects.toMatchObject({ code: 'PRIVACY_CONSENT_REQUIRED' });

    expect(device.writeAsStringAsync).not.toHaveBeenCalled();
    expect(device.uploadAsync).not.toHaveBeenCalled();
  });
});

describe('downloading', () => {
  const download = (signal?: AbortSignal) =>
    downloadFile({ url: 'https://store/a.mp3', destination: 'file:///documents/a.mp3', signal });

  /** A transfer that ends when the test says so, or with nothing when it is cancelled. */
  function scriptTransfer() {
    let finish: (answer?: { status: number }) => void = () => {};
    const ended = new Promise((resolve) => (finish = resolve));
    device.createDownloadResumable.mockReturnValue({
      downloadAsync: () => ended,
      cancelAsync: async () => finish(),
    } as unknown as FileSystem.DownloadResumable);
    return { finish };
  }

  test('the file takes its place only when it is complete', async () => {
    const transfer = scriptTransfer();
    const result = download();
    expect(device.moveAsync).not.toHaveBeenCalled();

    transfer.finish({ status: 404 });

    await expect(result).resolves.toEqual({ uri: 'file:///documents/a.mp3', status: 404 });
    expect(device.moveAsync).toHaveBeenCalledWith({
      from: 'file:///documents/a.mp3.part',
      to: 'file:///documents/a.mp3',
    });
  });

  test('an abort ends it and removes only what had arrived', async () => {
    scriptTransfer();
    const controller = new AbortController();
    const result = download(controller.signal);

    controller.abort();

    await expect(result).rejects.toThrow('AI_DUBBING_LOCAL_DOWNLOAD_CANCELLED');
    expect(device.deleteAsync.mock.calls.map(([file]) => file)).toEqual(['file:///documents/a.mp3.part']);
  });

  test('an aborted signal starts no transfer', async () => {
    await expect(download(AbortSignal.abort())).rejects.toThrow('AI_DUBBING_LOCAL_DOWNLOAD_CANCELLED');

    expect(device.createDownloadResumable).not.toHaveBeenCalled();
  });
});
