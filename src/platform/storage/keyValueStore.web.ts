import type { KeyValueStore } from './keyValueStore.types';

// `async`, because a browser that forbids storage throws on the very mention of it.
export const keyValueStore: KeyValueStore = {
  getItem: async (key) => localStorage.getItem(key),
  setItem: async (key, value) => localStorage.setItem(key, value),
  removeItem: async (key) => localStorage.removeItem(key),
};
