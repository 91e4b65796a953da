import type { ViewProps } from 'react-native';

/** How a button says that it is the chosen one: phones call that selected, browsers pressed. */
export function describeSelection(isSelected: boolean): ViewProps {
  const description = { 'aria-selected': isSelected, 'aria-pressed': isSelected };
  return description;
}
