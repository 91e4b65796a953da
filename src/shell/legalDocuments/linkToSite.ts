/** A markdown link, or only text where this build names no host for the site. */
export function linkToSite(label: string, host: string | undefined, textWithoutHost = label): string {
  return host ? `[${label}](https://${host}/)` : textWithoutHost;
}
