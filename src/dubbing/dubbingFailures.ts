import { hideSpeechProviderDetails } from '@/audio/hideSpeechProviderDetails';
import { readLearnerMessage } from '@/session/requestErrors';
import {
  AI_DUBBING_AUDIO_EXPIRED,
  AI_DUBBING_AUDIO_NOT_FOUND,
  AI_DUBBING_STORAGE_UNAVAILABLE,
} from '@/storage/aiDubbingLocalHistory';
import type { AiDubbingJob } from './aiDubbingRecords';
import { nameDubbingService } from './nameDubbingService';

/** Its job is still at work. */
export const AI_DUBBING_UNFINISHED = 'AI_DUBBING_UNFINISHED';
export const AI_DUBBING_STORAGE_FULL = 'AI_DUBBING_LOCAL_STORAGE_FULL';

const STORAGE_FAILURES = ['NativeDatabase', 'NullPointerException', AI_DUBBING_STORAGE_UNAVAILABLE];

const LOCAL_FAILURES: Record<string, string> = {
  [AI_DUBBING_AUDIO_NOT_FOUND]: '本机音频文件不存在，正在从生成记录恢复时发生错误，请稍后重试。',
  [AI_DUBBING_AUDIO_EXPIRED]: '音频已过期，请重新生成。',
  [AI_DUBBING_UNFINISHED]: '音频还在生成，请稍后再试。',
  [AI_DUBBING_STORAGE_FULL]: '手机存储空间不足，请清理后重试。',
  AI_DUBBING_LOCAL_DOWNLOAD_FAILED: '音频下载失败，请稍后重试。',
};

const JOB_FAILURES: Record<string, string> = {
  'azure-speech-tts-timeout': '语音生成超时，请稍后重试。',
  'azure-speech-tts-not-configured': '语音生成服务暂时不可用，请稍后重试。',
};

/** What the feedback dialog says of a failure. */
export function errorMessage(failure: unknown): string {
  const message = failure instanceof Error ? failure.message : '';
  if (STORAGE_FAILURES.some((name) => message.includes(name))) {
    return '本机音频保存初始化失败，请重试。服务端生成记录已保留。';
  }
  return (
    LOCAL_FAILURES[message] ??
    hideSpeechProviderDetails(
      nameDubbingService(readLearnerMessage(failure) ?? ''),
      '系统配音请求失败，请稍后重试。',
    )
  );
}

/** Why a job has failed, if the server says so. */
export function describeJobFailure({ errorCode, errorMessage: text }: AiDubbingJob): string | undefined {
  if (!text) return undefined;
  return (
    JOB_FAILURES[errorCode ?? ''] ??
    hideSpeechProviderDetails(nameDubbingService(text), '语音生成失败，请稍后重试。')
  );
}
