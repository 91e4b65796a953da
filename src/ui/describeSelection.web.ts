/*
 * Marks a chosen button with `aria-pressed`, where phones get `aria-selected`.
 */
import type { DescribeSelection } from './describeSelection.types';

export const describeSelection: DescribeSelection = (isSelected) => ({ 'aria-pressed': isSelected });
