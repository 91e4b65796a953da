/**
 * Keeps string records in one map for as long as this module instance lives.
 */
const records = new Map<string, string>();

/** The phone's secure store, in memory. */
export default {
  getValueWithKeyAsync: async (key: string) => records.get(key) ?? null,
  // Value first, then key.
  setValueWithKeyAsync: async (value: string, key: string) => void records.set(key, value),
  deleteValueWithKeyAsync: async (key: string) => void records.delete(key),
};
