import http from 'node:http';
import './ExpoSQLite';

// What a phone has in place of a browser's globals, and its native modules: as thin as their type definitions allow.
// Expo's own code, React Native's and the gestures' run as they are.

declare const globalThis: Record<string, any>;
const { SharedObject, NativeModule, modules } = globalThis.expo;

/** Answers are complete at their headers; the body follows. */
class NativeResponse extends SharedObject {
  message?: http.IncomingMessage;
  content?: Promise<Buffer>;
  requestedUrl = '';
  get _rawHeaders() {
    return Object.entries(this.message?.headers ?? {}).map(([name, value]) => [name, String(value)]);
  }
  get status() {
    return this.message?.statusCode ?? -1;
  }
  get statusText() {
    return this.message?.statusMessage ?? '';
  }
  get url() {
    return this.requestedUrl;
  }
  get redirected() {
    return false;
  }
  text = async () => (await this.content!).toString();
  arrayBuffer = async () => new Uint8Array(await this.content!).buffer;
  startStreaming = async () => new Uint8Array(await this.content!);
  cancelStreaming() {}
}

/** Requests without a whole answer. */
export const openRequests = new Set<object>();

class NativeRequest extends SharedObject {
  request?: http.ClientRequest;
  constructor(readonly response: NativeResponse) {
    super();
  }
  start(url: string, { method, headers }: { method: string; headers: [] }, body: Uint8Array | null) {
    openRequests.add(this);
    return new Promise<void>((resolve, reject) => {
      this.request = http.request(url, { method, headers: Object.fromEntries(headers) }, (message) => {
        const content = new Promise<Buffer>((finish, fail) => {
          const parts: Buffer[] = [];
          message.on('data', (part) => parts.push(part));
          message.on('end', () => finish(Buffer.concat(parts)));
          message.on('error', fail);
        });
        content.catch(() => {});
        Object.assign(this.response, { message, content, requestedUrl: url });
        resolve();
      });
      this.request.on('error', reject);
      this.request.on('close', () => openRequests.delete(this));
      this.request.end(body ?? undefined);
    });
  }
  cancel() {
    this.request?.destroy(new Error('cancelled'));
  }
}
modules.ExpoFetchModule = { NativeRequest, NativeResponse };
globalThis.fetch = jest.requireActual('expo/src/winter/fetch/fetch').fetch;

/** Players and recorders that nobody has released. */
export const openAudio = new Set<object>();

class AudioObject extends SharedObject {
  constructor() {
    super();
    openAudio.add(this);
  }
  release() {
    openAudio.delete(this);
  }
}
class AudioPlayer extends AudioObject {
  currentStatus = { isLoaded: false, playing: false, isBuffering: false };
  play() {}
  pause() {}
  replace() {}
  remove() {}
  setPlaybackRate() {}
  async seekTo() {}
}
class AudioRecorder extends AudioObject {
  uri = null;
  getStatus() {
    return { canRecord: false, isRecording: false, durationMillis: 0, url: null };
  }
}

const GRANTED = { granted: true, status: 'granted', canAskAgain: true, expires: 'never' };
const provide = (name: string, members: object) => {
  modules[name] = Object.assign(new NativeModule(), members);
};
provide('ExpoAudio', { AudioPlayer, AudioRecorder, setAudioModeAsync: async () => {} });
provide('ExpoCamera', {
  getCameraPermissionsAsync: async () => GRANTED,
  requestCameraPermissionsAsync: async () => GRANTED,
});
for (const name of ['ExponentImagePicker', 'ExpoImageManipulator', 'ExpoSharing']) provide(name, {});
provide('ExpoAppleAuthentication', { isAvailableAsync: async () => false });
Object.assign(jest.requireMock('react-native/Libraries/BatchedBridge/NativeModules').default, {
  RNCWebViewModule: {},
  RNCDatePicker: {},
  RNCTimePicker: {},
  RNCMaterialDatePicker: {},
  RNCMaterialTimePicker: {},
});

// Hints for whoever develops a screen, not for whoever reads the outcome of its tests.
console.debug = () => {};
jest.mock('expo-file-system/legacy', () => jest.requireActual('./deviceFiles'));
// Else gestures don't say that the view around them is missing, which ends a phone's screen.
jest.mock('react-native-gesture-handler/lib/commonjs/utils', () => ({
  ...jest.requireActual('react-native-gesture-handler/lib/commonjs/utils'),
  isTestEnv: () => false,
}));
