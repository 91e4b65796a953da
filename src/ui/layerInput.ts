/*
 * Connects layers to the phone's back button, keyboard and screen reader, with the signatures that
 * `layerInput.types` sets.
 */
import { AccessibilityInfo, BackHandler, Keyboard } from 'react-native';

import type { MoveFocusInto, SetCovered, SubscribeToBackAction, TakeFocus } from './layerInput.types';

export const subscribeToBackAction: SubscribeToBackAction = (handler) => {
  const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
    handler();
    // True marks the press as handled: older handlers and the default, leaving the app, don't run.
    return true;
  });
  return () => subscription.remove();
};

/** Nothing to do on a phone: the layer above takes every touch. */
export const setCovered: SetCovered = () => {};

export const takeFocus: TakeFocus = () => {
  Keyboard.dismiss();
  // Callers get a function to call in any case; here there is no focus to give back.
  return () => {};
};

export const moveFocusInto: MoveFocusInto = (layer) => {
  AccessibilityInfo.sendAccessibilityEvent(layer, 'focus');
};
