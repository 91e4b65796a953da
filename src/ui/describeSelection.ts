import type { DescribeSelection } from './describeSelection.types';

/** How a button says that it is the chosen one: phones call that selected, browsers pressed. */
export const describeSelection: DescribeSelection = (isSelected) => ({ 'aria-selected': isSelected });
