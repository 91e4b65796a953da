import { shareFile } from '@/platform/shareSheet';

/** Lets the learner save the file elsewhere, or send it. */
export async function shareAiDubbingLocalAudio({
  localUri,
  title,
}: {
  localUri: string;
  title: string;
}): Promise<void> {
  const { status } = await shareFile(localUri, {
    fileName: `${title}.mp3`,
    dialogTitle: `保存或分享“${title}”`,
    mimeType: 'audio/mpeg',
    uniformTypeIdentifier: 'public.mp3',
  });
  if (status === 'unsupported') throw new Error('当前设备不支持系统分享或保存。');
}
