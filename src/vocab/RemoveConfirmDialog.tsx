import { ActivityIndicator } from 'react-native';

import { AppDialog } from '@/ui/layers/AppDialog';
import { colors } from '@/ui/designTokens';
import { getEntryText, type MyVocabEntry, type MyVocabKind } from './myVocabLists';

const CONSEQUENCES: Record<MyVocabKind, string> = {
  dictionary: '将从词库生词列表移除，可在词条详情页再次加入。',
  phrase: '将从短语列表移除，可在短语详情页再次加入。',
  wordbook: '将从词书单词列表移除，词书学习页可再次收藏。',
};

type RemoveConfirmDialogProps = {
  /** Shown while there is one. */
  entry: MyVocabEntry | undefined;
  isRemoving: boolean;
  onClose: () => void;
  onConfirm: (entry: MyVocabEntry) => void;
};

export function RemoveConfirmDialog({ entry, isRemoving, onClose, onConfirm }: RemoveConfirmDialogProps) {
  if (!entry) return null;
  return (
    <AppDialog
      visible
      onClose={onClose}
      title={entry.kind === 'phrase' ? '移除这个短语？' : '移除这个生词？'}
      body={`“${getEntryText(entry)}” ${CONSEQUENCES[entry.kind]}`}
      secondaryAction={{ label: '取消', onPress: onClose }}
      primaryAction={{
        label: '移除',
        tone: 'danger',
        disabled: isRemoving,
        leftIcon: isRemoving && <ActivityIndicator size="small" color={colors.foam} />,
        onPress: () => onConfirm(entry),
      }}
    />
  );
}
