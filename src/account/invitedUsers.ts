import type { InvitedUser, InvitedUserPage } from '@/session/authRecords';
import { readRefusal } from '@/session/authFailures';
import type { AppToastOptions } from '@/ui/layers/AppToast';
import { formatCalendarDay } from '@/ui/formatCalendarDay';

export function invitedUserDisplayName(displayName: string | null | undefined): string {
  return displayName?.trim() || '未设置昵称';
}

export function formatInvitedUserRegistrationDate(createdAt: string): string {
  const date = new Date(createdAt);
  return Number.isNaN(date.getTime()) ? '注册日期未知' : formatCalendarDay(date, '.');
}

/** What the list of invited users shows: its rows, and its texts for when there are none. */
export function createInvitedUsersListModel({
  pages,
  isPending,
  error,
  isGuest,
}: {
  pages: InvitedUserPage[];
  isPending: boolean;
  error: Error | null;
  isGuest: boolean;
}) {
  const isSessionOver = error !== null && readRefusal(error) !== undefined;
  return {
    items: pages.flatMap((page): InvitedUser[] => page.items),
    ...(isGuest
      ? { emptyTitle: '登录后查看邀请用户', emptyBody: '登录后可以分享邀请码，并查看通过它注册的朋友。' }
      : {
          emptyTitle: '还没有邀请用户注册',
          emptyBody: '把上方邀请码分享给朋友，邀请成功后会显示在这里。',
        }),
    ...(isSessionOver
      ? { errorTitle: '登录已失效', errorBody: '请重新登录后查看邀请用户。' }
      : { errorTitle: '邀请用户加载失败', errorBody: '请检查网络后重新加载。' }),
    nextPageErrorTitle: '加载更多失败',
    nextPageErrorBody: '点击重试后继续加载邀请用户。',
    isInitialLoading: isPending && !isGuest,
    isError: error !== null,
    isSignInNeeded: isGuest || isSessionOver,
  };
}

export async function copyInvitationCode(
  invitationCode: string,
  copy: (text: string) => Promise<void>,
  showToast: (message: string, options: AppToastOptions) => void,
): Promise<void> {
  try {
    await copy(invitationCode);
    showToast('邀请码已复制', { tone: 'success' });
  } catch {
    showToast('邀请码复制失败，请稍后重试。', { tone: 'error' });
  }
}
