import type { AppleAuth } from './appleAuth.types';
import { readScriptedDevice } from './scriptedDevice';

export const appleAuth: AppleAuth = {
  isAvailable: async () => readScriptedDevice().appleAuth !== undefined,
  authorize: async () => readScriptedDevice().appleAuth ?? { status: 'unsupported' },
};
