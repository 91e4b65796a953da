/*
 * Shows a title and message in a dialog while feedback is given; the parent owns that value and
 * has to clear it in onClose, because nothing here remembers that the dialog was dismissed.
 */
import CircleAlert from 'lucide-react-native/icons/circle-alert';

import { AppDialog } from '@/ui/layers/AppDialog';
import { colors } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';

export type Feedback = { title: string; message: string };

export function FeedbackDialog({ feedback, onClose }: { feedback?: Feedback; onClose: () => void }) {
  return (
    <AppDialog
      visible={feedback !== undefined}
      onClose={onClose}
      icon={<Icon glyph={CircleAlert} size={28} color={colors.danger} />}
      title={feedback?.title ?? ''}
      body={feedback?.message}
      primaryAction={{ label: '知道了', onPress: onClose }}
    />
  );
}
