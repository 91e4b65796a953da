import type { SecureStore } from './secureStore.types';

/**
 * A browser has no secure store. The records lie encrypted in IndexedDB, beside a key that the browser can
 * use but never give out, so that a copy of the profile or a script that reads storage finds no token.
 */
const DATABASE_NAME = 'brisvanel-secure-store';
const KEY_ID = 'records';

type EncryptedRecord = { iv: Uint8Array<ArrayBuffer>; data: ArrayBuffer };

export const secureStore: SecureStore = {
  async getItem(key) {
    const record: EncryptedRecord | undefined = await request('records', 'readonly', (store) =>
      store.get(key),
    );
    if (!record) return null;
    const data = await crypto.subtle.decrypt({ name: 'AES-GCM', iv: record.iv }, await getKey(), record.data);
    return new TextDecoder().decode(data);
  },

  async setItem(key, value) {
    const iv = crypto.getRandomValues(new Uint8Array(12));
    const text = new TextEncoder().encode(value);
    const data = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, await getKey(), text);
    const record: EncryptedRecord = { iv, data };
    await request('records', 'readwrite', (store) => store.put(record, key));
  },

  async deleteItem(key) {
    await request('records', 'readwrite', (store) => store.delete(key));
  },
};

let opening: Promise<IDBDatabase> | undefined;

function openDatabase(): Promise<IDBDatabase> {
  opening ??= new Promise<IDBDatabase>((resolve, reject) => {
    const open = indexedDB.open(DATABASE_NAME, 1);
    open.onupgradeneeded = () => {
      open.result.createObjectStore('keys');
      open.result.createObjectStore('records');
    };
    open.onsuccess = () => {
      // The browser may close the database, as when its data is cleared: the next call opens it anew.
      open.result.onclose = () => (opening = undefined);
      resolve(open.result);
    };
    open.onerror = () => reject(open.error);
  }).catch((error) => {
    opening = undefined;
    throw error;
  });
  return opening;
}

async function request<Result>(
  storeName: 'keys' | 'records',
  mode: IDBTransactionMode,
  ask: (store: IDBObjectStore) => IDBRequest<Result>,
): Promise<Result> {
  const transaction = (await openDatabase()).transaction(storeName, mode);
  return new Promise((resolve, reject) => {
    const asked = ask(transaction.objectStore(storeName));
    transaction.oncomplete = () => resolve(asked.result);
    transaction.onabort = () => reject(asked.error ?? transaction.error);
  });
}

async function getKey(): Promise<CryptoKey> {
  const readKey = (): Promise<CryptoKey | undefined> =>
    request('keys', 'readonly', (store) => store.get(KEY_ID));

  const stored = await readKey();
  if (stored) return stored;

  const made = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, [
    'encrypt',
    'decrypt',
  ]);
  // Another call or tab may have stored its key first: `add` refuses to replace it, and that one counts.
  await request('keys', 'readwrite', (store) => store.add(made, KEY_ID)).catch(() => {});
  const kept = await readKey();
  if (!kept) throw new Error('The browser keeps no encryption key');
  return kept;
}
