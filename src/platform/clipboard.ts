import { getStringAsync, setStringAsync } from 'expo-clipboard';

export async function setClipboardString(text: string): Promise<void> {
  const isCopied = await setStringAsync(text);
  if (!isCopied) throw new Error('The clipboard refused the text');
}

/** Empty where it holds something else. */
export function getClipboardString(): Promise<string> {
  return getStringAsync();
}
