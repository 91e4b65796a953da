import DateTimePicker from '@react-native-community/datetimepicker';
import { Platform } from 'react-native';
import type { PlatformDatePickerComponent } from './datePicker.types';

/** Whether the picker brings its own dialog with buttons, or is a field to be put into one. */
export const isDatePickerDialog = Platform.OS === 'android';

export const PlatformDatePicker: PlatformDatePickerComponent = ({ day, latestDay, onPick, onDismiss }) => (
  <DateTimePicker
    mode="date"
    display={isDatePickerDialog ? 'default' : 'spinner'}
    locale="zh-CN"
    value={day}
    maximumDate={latestDay}
    positiveButton={{ label: '确定' }}
    negativeButton={{ label: '取消' }}
    onValueChange={(_event, picked) => onPick(atNoon(picked))}
    onDismiss={onDismiss}
  />
);

function atNoon(moment: Date): Date {
  return new Date(moment.getFullYear(), moment.getMonth(), moment.getDate(), 12);
}
