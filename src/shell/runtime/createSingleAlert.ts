import { showAlert } from '@/platform/showAlert';

/** Raises system alerts, but never one beside another that says the same. */
export function createSingleAlert() {
  const openAlerts = new Set<string>();
  return (title: string, message: string, buttonText: string): void => {
    const key = `${title}\n${message}`;
    if (openAlerts.has(key)) return;
    openAlerts.add(key);
    const forget = () => void openAlerts.delete(key);
    showAlert(title, message, [{ text: buttonText, onPress: forget }], { onDismiss: forget });
  };
}
