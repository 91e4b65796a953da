import { answerRequests } from '../../../test/answerRequests';
import { deviceFiles } from '../../../test/deviceFiles';
import { downloadFile, uploadBase64AsBinaryFile } from './fileStore';
import { lockPrivacyNetworkForSession, unlockPrivacyNetworkForSession } from '../network/privacyNetwork';

beforeEach(() => {
  deviceFiles.clear();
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
    { asked: ' a b/c.jpg ', expected: /^file:\/\/\/cache\/uploads\/[\w-]{36}-a-b-c\.jpg$/ },
    { asked: '..', expected: /^file:\/\/\/cache\/uploads\/[\w-]{36}-\.\.$/ },
    { asked: '  ', expected: /^file:\/\/\/cache\/uploads\/[\w-]{36}-upload-\d+\.bin$/ },
  ])('"$asked" names a file inside the cache folder, gone afterwards', async ({ asked, expected }) => {
    let during: string[] = [];
    answerRequests(() => {
      during = [...deviceFiles.keys()];
      return {};
    });

    await upload(asked);

    expect(during).toEqual([expect.stringMatching(expected)]);
    expect(deviceFiles.size).toBe(0);
  });

  test('two uploads of one name never share a file, and failed ones leave nothing', async () => {
    let most = 0;
    answerRequests(() => {
      most = Math.max(most, deviceFiles.size);
      throw new Error('no connection');
    });

    await Promise.allSettled([upload('photo.jpg'), upload('photo.jpg')]);

    expect(most).toBe(2);
    expect(deviceFiles.size).toBe(0);
  });

  test('nothing is sent before consent', async () => {
    const requests = answerRequests(() => ({}));
    lockPrivacyNetworkForSession();

    await expect(upload('photo.jpg')).rejects.toMatchObject({ code: 'PRIVACY_CONSENT_REQUIRED' });

    expect(requests).toEqual([]);
  });
});

describe('downloading', () => {
  const destination = 'file:///documents/a.mp3';
  const download = (signal?: AbortSignal) =>
    downloadFile({ url: 'https://store/a.mp3', destination, signal });

  test('a file that stands there stays until the new one is complete', async () => {
    deviceFiles.set(destination, Buffer.from('old'));
    answerRequests(() => ({ status: 404, body: 'new' }));

    const result = download();

    expect(String(deviceFiles.get(destination))).toBe('old');
    await expect(result).resolves.toEqual({ uri: destination, status: 404 });
    expect(String(deviceFiles.get(destination))).toBe('"new"');
  });

  test('a broken or aborted transfer leaves the old file and nothing else', async () => {
    deviceFiles.set(destination, Buffer.from('old'));
    const lost = new ReadableStream({ start: (body) => body.error(new Error('connection lost')) });
    answerRequests(() => new Response(lost));
    await expect(download()).rejects.toThrow('connection lost');

    answerRequests(() => new Promise(() => {}));
    const controller = new AbortController();
    const aborted = download(controller.signal);
    controller.abort();
    await expect(aborted).rejects.toThrow('AI_DUBBING_LOCAL_DOWNLOAD_CANCELLED');

    expect([...deviceFiles].map(String)).toEqual([`${destination},old`]);
  });

  test('an aborted signal starts no transfer', async () => {
    const requests = answerRequests(() => ({}));
    const controller = new AbortController();
    controller.abort();

    await expect(download(controller.signal)).rejects.toThrow('AI_DUBBING_LOCAL_DOWNLOAD_CANCELLED');

    expect(requests).toEqual([]);
  });
});
