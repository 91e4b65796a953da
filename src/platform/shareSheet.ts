import { isAvailableAsync, shareAsync } from 'expo-sharing';
import { Share } from 'react-native';
import type { ShareFile, ShareText } from './shareSheet.types';

export const shareText: ShareText = async (message) => {
  await Share.share({ message });
  return { status: 'opened' };
};

export const shareFile: ShareFile = async (uri, { dialogTitle, mimeType, uniformTypeIdentifier }) => {
  if (!(await isAvailableAsync())) return { status: 'unsupported' };
  await shareAsync(uri, { dialogTitle, mimeType, UTI: uniformTypeIdentifier });
  return { status: 'opened' };
};
