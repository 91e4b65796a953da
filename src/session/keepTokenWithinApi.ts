import { getMobileApiBaseUrl } from '@/platform/network/apiBaseUrl';

/**
 * The headers that may go to this address. The access token is for the learning server alone, while audio and
 * its timings mostly lie in object storage, under signed addresses that need no token.
 */
export function keepTokenWithinApi(
  url: string,
  headers: Record<string, string> | undefined,
): Record<string, string> | undefined {
  if (!headers || isWithinApi(url)) return headers;
  const others = Object.entries(headers).filter(([name]) => name.toLowerCase() !== 'authorization');
  return others.length > 0 ? Object.fromEntries(others) : undefined;
}

/** Known after the first address: phones take their time to parse one, and an article has hundreds. */
let apiOrigin: string | undefined;

function isWithinApi(url: string): boolean {
  try {
    apiOrigin ??= new URL(getMobileApiBaseUrl()).origin;
    return new URL(url).origin === apiOrigin;
  } catch {
    return false; // A file on the device, or no address at all.
  }
}
