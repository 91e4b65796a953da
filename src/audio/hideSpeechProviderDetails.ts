const PROVIDER_DETAILS = /\bazure([\s_-]+(ai[\s_-]+)?speech)?\b|speechsdk|cognitive|subscription[\s_-]*key/i;

/** The message, unless it is empty or tells whose engine speaks: learners then read the fallback. */
export function hideSpeechProviderDetails(message: string | null | undefined, fallback: string): string {
  const text = message?.trim();
  return text && !PROVIDER_DETAILS.test(text) ? text : fallback;
}
