import { randomUUID } from 'node:crypto';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { ApiError } from './apiError';
import { sendPart } from './sendPart';
import type { World } from './world';

const STORE_PATH = '/object-store/';
const MAX_FILE_BYTES = 32 * 1024 * 1024;

type Upload = { mimeType: string; byteSize: number };
type StoredObject = { bytes: Buffer; mimeType: string };

export type ObjectStore = ReturnType<typeof createObjectStore>;

/** Files that learners send: the API hands out an address, and the phone puts the bytes there without its token. */
export function createObjectStore() {
  const expected = new Map<string, Upload>();
  const stored = new Map<string, StoredObject>();
  return {
    expected,
    stored,
    /** An answer to a request for an upload token. `name` begins the key: "follow-reading/recording.webm". */
    offerUpload(request: FastifyRequest, name: string, upload: Upload) {
      const objectKey = name.replace(/([^/]*)$/, `${randomUUID()}-$1`);
      expected.set(objectKey, upload);
      return {
        uploadUrl: `${request.protocol}://${request.host}${STORE_PATH}${objectKey}?signature=valid`,
        uploadHeaders: { 'Content-Type': upload.mimeType, 'x-object-acl': 'private' },
        objectKey,
      };
    },
    /** What arrived under a key; nothing when the upload never came. */
    read: (objectKey: string) => stored.get(objectKey),
  };
}

/** The store stands beside the API, as object storage does. Tests refuse uploads with `force({ path: /^\/object-store/ }, …)`. */
export function registerObjectStore(app: FastifyInstance, { objects }: World): void {
  void app.register(async (store) => {
    store.removeAllContentTypeParsers();
    store.addContentTypeParser('*', { parseAs: 'buffer' }, (_request, bytes, done) => done(null, bytes));

    const options = { bodyLimit: MAX_FILE_BYTES };
    store.put<{ Params: { '*': string }; Body: Buffer }>(
      `${STORE_PATH}*`,
      options,
      async (request, reply) => {
        const objectKey = request.params['*'];
        const upload = objects.expected.get(objectKey);
        const mimeType = request.headers['content-type'];
        if (!upload || mimeType !== upload.mimeType || request.headers['x-object-acl'] !== 'private') {
          throw new ApiError(403, 'SignatureDoesNotMatch');
        }
        if (request.body.length !== upload.byteSize) throw new ApiError(400, 'IncompleteBody');
        objects.stored.set(objectKey, { bytes: request.body, mimeType });
        return reply.code(200).send();
      },
    );
    store.get<{ Params: { '*': string } }>(`${STORE_PATH}*`, async (request, reply) => {
      const object = objects.read(request.params['*']);
      if (!object) throw new ApiError(404, 'NoSuchKey');
      return sendPart(request, reply.type(object.mimeType), object.bytes);
    });
  });
}
