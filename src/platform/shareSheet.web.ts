import { isAbortError } from './network/abort';
import { createViewUri, releaseViewUri } from './files/fileStore';
import type { ShareFile, ShareText } from './shareSheet.types';

export const shareText: ShareText = async (message) => {
  if (!navigator.share) return { status: 'unsupported' };
  await navigator.share({ text: message }).catch((failure: unknown) => {
    if (!isAbortError(failure)) throw failure; // The learner closed the sheet.
  });
  return { status: 'opened' };
};

export const shareFile: ShareFile = async (uri, { fileName }) => {
  const address = await createViewUri(uri);
  const link = document.createElement('a');
  link.href = address;
  link.download = fileName;
  link.click();
  // The browser reads the file after the click.
  setTimeout(() => releaseViewUri(address), 60_000);
  return { status: 'opened' };
};
