import { BackHandler } from 'react-native';
import type { SubscribeToBackAction } from './backAction.types';

export const subscribeToBackAction: SubscribeToBackAction = (handler) => {
  const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
    handler();
    return true;
  });
  return () => subscription.remove();
};
