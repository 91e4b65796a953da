/**
 * The outside dictionary sites, such as "dictionary.example". Each build names its own;
 * without a host the application neither opens the site nor links to it.
 */
export const externalDictionaryHosts = {
  qianyix: readHost(process.env.EXPO_PUBLIC_QIANYIX_HOST),
  bkrs: readHost(process.env.EXPO_PUBLIC_BKRS_HOST),
};

/** Also from a whole address. */
function readHost(setting = ''): string | undefined {
  return setting.trim().replace(/^https?:\/\/|\/+$/gi, '') || undefined;
}
