import { showAlert } from '@/platform/showAlert';

type BookRemoval = {
  title: string;
  /** In the book's menu. */
  label: string;
  question: string;
  consequence: string;
  remove: () => void;
};

/** The menu of a book on the learner's own list. It asks twice: the book goes at once. */
export function offerBookRemoval({ title, label, question, consequence, remove }: BookRemoval): void {
  const confirm = () =>
    showAlert(question, consequence, [
      { text: '取消', style: 'cancel' },
      { text: '移出', style: 'destructive', onPress: remove },
    ]);
  showAlert(title, undefined, [
    { text: label, style: 'destructive', onPress: confirm },
    { text: '取消', style: 'cancel' },
  ]);
}
