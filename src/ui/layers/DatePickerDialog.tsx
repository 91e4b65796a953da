import { useState } from 'react';
import { isDatePickerDialog, PlatformDatePicker } from '@/platform/datePicker';
import { AppDialog } from './AppDialog';

type DatePickerDialogProps = {
  startingDay: Date;
  latestDay: Date;
  /** The chosen day, at noon local time. */
  onConfirm: (day: Date) => void;
  onClose: () => void;
};

/** Draw it while it is open: it starts from `startingDay` each time. */
export function DatePickerDialog({ startingDay, latestDay, onConfirm, onClose }: DatePickerDialogProps) {
  const [day, setDay] = useState<Date | null>(startingDay <= latestDay ? startingDay : latestDay);
  const confirm = (picked: Date | null) => picked && onConfirm(picked);

  const field = { day: day ?? latestDay, latestDay, onDismiss: onClose };
  if (isDatePickerDialog) return <PlatformDatePicker {...field} onPick={confirm} />;
  return (
    <AppDialog
      visible
      title="选择日期"
      onClose={onClose}
      secondaryAction={{ label: '取消', onPress: onClose }}
      primaryAction={{ label: '确定', disabled: !day, onPress: () => confirm(day) }}
    >
      <PlatformDatePicker {...field} onPick={setDay} />
    </AppDialog>
  );
}
