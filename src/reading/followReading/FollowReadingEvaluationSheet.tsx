import { memo, useEffect, useState } from 'react';
import { AppBottomSheet } from '@/ui/layers/AppBottomSheet';
import { createFollowReadingSession } from './createFollowReadingSession';
import { FollowReadingPanel, type FollowReadingPanelProps } from './FollowReadingPanel';

type FollowReadingEvaluationSheetProps = Omit<FollowReadingPanelProps, 'session'> & {
  open: boolean;
  onClose: () => void;
};

/** The learner hears a sentence, reads it aloud and gets a score. Pause the page's player when you open it. */
export const FollowReadingEvaluationSheet = memo(function FollowReadingEvaluationSheet({
  open,
  onClose,
  ...panel
}: FollowReadingEvaluationSheetProps) {
  const [session] = useState(createFollowReadingSession);
  // The content is still seen while the sheet slides away, but nothing goes on in it.
  useEffect(() => (open ? () => session.close() : undefined), [open, session]);

  return (
    <AppBottomSheet
      label="跟读评价"
      visible={open}
      onClose={onClose}
      snapPoints={['92%']}
      scroll={false}
      contentBottomPadding={0}
    >
      <FollowReadingPanel session={session} {...panel} />
    </AppBottomSheet>
  );
});
