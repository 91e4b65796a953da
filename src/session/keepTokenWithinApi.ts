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

function isWithinApi(url: string): boolean {
  try {
    return new URL(url).origin === new URL(getMobileApiBaseUrl()).origin;
  } catch {
    return false; // A file on the device, or no address at all.
  }
}
