/** "unsupported": nothing was shown, so the caller must offer something else. */
type ShareResult = { status: 'opened' } | { status: 'unsupported' };

export type ShareText = (message: string) => Promise<ShareResult>;

/** Browsers save the file instead, under the file name given here. */
export type ShareFile = (
  uri: string,
  details: { fileName: string; dialogTitle: string; mimeType: string; uniformTypeIdentifier: string },
) => Promise<ShareResult>;
