import type { ViewProps } from 'react-native';

/**
 * The intersection lets the phone and the browser version share one signature.
 */
export type DescribeSelection = (isSelected: boolean) => ViewProps & { 'aria-pressed'?: boolean };
