/**
 * The outside dictionary sites, such as "dictionary.example". Each build names its own;
 * without a host the application neither opens the site nor links to it.
 */
export const externalDictionaryHosts = {
  qianyix: process.env.EXPO_PUBLIC_QIANYIX_HOST?.trim() || undefined,
  bkrs: process.env.EXPO_PUBLIC_BKRS_HOST?.trim() || undefined,
};
