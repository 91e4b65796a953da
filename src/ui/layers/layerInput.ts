import { AccessibilityInfo, Keyboard } from 'react-native';

import type { MoveFocusInto, TakeFocus } from './layerInput.types';

export const takeFocus: TakeFocus = () => {
  Keyboard.dismiss();
  return () => {};
};

export const moveFocusInto: MoveFocusInto = (layer) => {
  AccessibilityInfo.sendAccessibilityEvent(layer, 'focus');
};
