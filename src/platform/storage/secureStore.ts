import {
  deleteItemAsync,
  getItemAsync,
  setItemAsync,
  WHEN_UNLOCKED_THIS_DEVICE_ONLY,
} from 'expo-secure-store';
import type { SecureStore } from './secureStore.types';

/** A backup must not carry a session to another device. */
const THIS_DEVICE_ONLY = { keychainAccessible: WHEN_UNLOCKED_THIS_DEVICE_ONLY };

export const secureStore: SecureStore = {
  getItem: (key) => getItemAsync(key),
  setItem: (key, value) => setItemAsync(key, value, THIS_DEVICE_ONLY),
  deleteItem: (key) => deleteItemAsync(key),
};
