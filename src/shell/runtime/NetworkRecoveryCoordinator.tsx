import { useEffect } from 'react';
import { startHealthProbes } from './networkRecovery';

export function NetworkRecoveryCoordinator() {
  useEffect(startHealthProbes, []);
  return null;
}
