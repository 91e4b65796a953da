import type { ReactNode } from 'react';

import { useAppRouter } from '@/platform/router';
import { useAppSelector } from '@/session/sessionStore';
import { DetailFrame } from '../DetailFrame';
import { StatusCard } from '../StatusCard';
import type { EntryGeneration } from './useEntryGeneration';

type Notice = { title: string; body: string };

type MissingEntryStatusProps = {
  generation: EntryGeneration;
  accountWait: Notice;
  signIn: Notice;
  failureTitle: string;
  /** Stands while the entry is being made. */
  waiting: ReactNode;
};

/** Says in place of a missing entry why it can't be read yet. */
export function MissingEntryStatus(status: MissingEntryStatusProps) {
  return (
    <DetailFrame scrollMode="sheet">
      <Status {...status} />
    </DetailFrame>
  );
}

function Status({ generation, accountWait, signIn, failureTitle, waiting }: MissingEntryStatusProps) {
  const { failure, isRetrying, retry } = generation;
  const router = useAppRouter();
  const { hydrated, accessToken } = useAppSelector(({ auth }) => auth);

  if (!hydrated) return <StatusCard isLoading {...accountWait} />;
  if (!accessToken) {
    return <StatusCard {...signIn} actions={[{ label: '去登录', onPress: () => router.push('/profile') }]} />;
  }
  if (failure) {
    const action = { label: '重试', loadingLabel: '正在重试', loading: isRetrying, onPress: retry };
    return <StatusCard title={failureTitle} body={failure} actions={[action]} />;
  }
  return waiting;
}
