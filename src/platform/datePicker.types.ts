import type { ComponentType } from 'react';

export type PlatformDatePickerComponent = ComponentType<{
  day: Date;
  latestDay: Date;
  /** The day at noon, local time; null while what is entered is no day that may be chosen. */
  onPick: (day: Date | null) => void;
  onDismiss: () => void;
}>;
