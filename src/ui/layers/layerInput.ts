import { AccessibilityInfo, BackHandler, Keyboard } from 'react-native';

import type { MoveFocusInto, SubscribeToBackAction, TakeFocus } from './layerInput.types';

export const subscribeToBackAction: SubscribeToBackAction = (handler) => {
  const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
    handler();
    return true;
  });
  return () => subscription.remove();
};

export const takeFocus: TakeFocus = () => {
  Keyboard.dismiss();
  return () => {};
};

export const moveFocusInto: MoveFocusInto = (layer) => {
  AccessibilityInfo.sendAccessibilityEvent(layer, 'focus');
};
