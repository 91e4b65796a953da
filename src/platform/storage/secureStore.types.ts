/**
 * Small secrets that outlive the process. Keys consist of letters, digits, ".", "-" and "_".
 * A missing key reads as null; deleting it is no failure.
 */
export type SecureStore = {
  getItem: (key: string) => Promise<string | null>;
  setItem: (key: string, value: string) => Promise<void>;
  deleteItem: (key: string) => Promise<void>;
};
