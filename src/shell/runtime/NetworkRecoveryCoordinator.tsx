import { useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { subscribeServerHealthy } from '@/session/eventChannels';
import { refetchUnanswered } from '@/session/queryClient';
import { startHealthProbes } from './networkRecovery';

export function NetworkRecoveryCoordinator() {
  const client = useQueryClient();
  useEffect(startHealthProbes, []);
  useEffect(() => subscribeServerHealthy(() => refetchUnanswered(client)), [client]);
  return null;
}
