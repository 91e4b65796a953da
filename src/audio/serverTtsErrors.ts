import { appRouter } from '@/platform/router';
import { showAlert } from '@/platform/showAlert';
import { readLearnerMessage } from '@/session/requestErrors';
import { hideSpeechProviderDetails } from './hideSpeechProviderDetails';

const MESSAGES = {
  'tts-auth-required': '登录后才能使用语音播放。',
  'tts-untrusted-content': '当前内容缺少可信语音来源，无法生成共享语音。',
  'tts-poll-timeout': '语音生成等待超时，请稍后重试。',
} as const;

/** Speech that was not played, by the application's own decision. */
export class ServerTtsPlaybackError extends Error {
  constructor(readonly code: keyof typeof MESSAGES) {
    super(MESSAGES[code]);
  }
}

export function createServerTtsAuthRequiredError(): ServerTtsPlaybackError {
  return new ServerTtsPlaybackError('tts-auth-required');
}

export function showServerTtsAuthRequiredAlert(): void {
  showAlert('请先登录', MESSAGES['tts-auth-required'], [
    { text: '取消', style: 'cancel' },
    { text: '去登录', onPress: () => appRouter.push('/profile') },
  ]);
}

/** What to show of a failure; nothing when the sign-in alert has said it already. */
export function getServerTtsPlaybackToastMessage(failure: unknown): string | null {
  if (failure instanceof ServerTtsPlaybackError && failure.code === 'tts-auth-required') return null;
  return hideSpeechProviderDetails(readLearnerMessage(failure), '语音播放失败，请稍后重试。');
}
