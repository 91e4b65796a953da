import type { GetOperatingSystem } from './operatingSystem.types';
import { readScriptedDevice } from './scriptedDevice';

export const getOperatingSystem: GetOperatingSystem = () => readScriptedDevice().operatingSystem ?? 'web';
