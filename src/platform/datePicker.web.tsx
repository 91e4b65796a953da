import type { PlatformDatePickerComponent } from './datePicker.types';

export const isDatePickerDialog = false;

export const PlatformDatePicker: PlatformDatePickerComponent = ({ day, latestDay, onPick }) => (
  <input
    type="date"
    aria-label="日期"
    required
    defaultValue={toInputValue(day)}
    max={toInputValue(latestDay)}
    onChange={({ target }) => onPick(target.validity.valid ? new Date(`${target.value}T12:00`) : null)}
    style={{ height: 44, padding: '0 12px', border: '1px solid #ded8cf', borderRadius: 10, font: 'inherit' }}
  />
);

/** Swedish dates are written as the input wants them: 2001-02-28. */
const toInputValue = (day: Date) => day.toLocaleDateString('sv');
