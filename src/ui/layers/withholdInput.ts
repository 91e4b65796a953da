import type { ViewProps } from 'react-native';

/** Takes keyboard and screen reader from a view that is hidden or covered. A phone knows nothing of `inert`. */
export function withholdInput(isWithheld: boolean): ViewProps {
  const reach = { 'aria-hidden': isWithheld, inert: isWithheld };
  return reach;
}
