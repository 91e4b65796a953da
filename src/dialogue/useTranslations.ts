/*
 * Translates single messages from Russian into Chinese and remembers which translations are open.
 * Open state and answers are kept apart, both by message id: closing hides a translation without
 * losing it, and opening it again needs no new request. A failure is kept as the message's answer
 * too, and asking again after one sends a new request.
 */
import { useState } from 'react';
import { createTranslationKeys, translateText } from '@/photo';
import { useAsker } from '@/session/asker';
import { useOnceSessionKnown } from '@/session/useOnceSessionKnown';
import type { ScenarioDialogueMessage } from './dialogueMessages';
import { useMessageAnswers } from './useMessageAnswers';

const FAILURE_TEXTS: Record<string, string> = {
  TRANSLATION_QUOTA_EXHAUSTED: '今日翻译次数已用完。',
  TRANSLATION_PROVIDER_NOT_CONFIGURED: '翻译服务暂未配置。',
  TRANSLATION_PROVIDER_ERROR: '翻译服务暂不可用，请稍后重试。',
  TRANSLATION_JOB_TIMEOUT: '翻译处理时间较长，请稍后重试。',
  'auth-session-expired': '登录已失效，请重新登录后翻译。',
  'network-error': '网络连接失败，请稍后重试。',
};

/** The partner's sentences in Chinese, each under its bubble until the learner closes it. */
export function useTranslations() {
  const { accessToken } = useAsker();
  const { answers, ask } = useMessageAnswers<string>(explainFailure);
  const [open, setOpen] = useState<Record<string, boolean>>({});
  // The initializer runs once, so every render sends through the same keys object.
  const [keys] = useState(createTranslationKeys);
  const show = (messageId: string, isShown: boolean) =>
    setOpen((others) => ({ ...others, [messageId]: isShown }));

  return {
    answers,
    isOpen: (messageId: string) => open[messageId] ?? false,
    close: (messageId: string) => show(messageId, false),
    translate: useOnceSessionKnown(({ id, russian }: ScenarioDialogueMessage) => {
      // Comes before the request, so that loading and failure are visible too, and a known answer
      // opens at once.
      show(id, true);
      // Nothing needs to be caught here: `ask` turns a failed request into an error answer.
      void ask(id, async () => {
        if (!accessToken) throw new Error('请先登录后翻译。');
        const languages = { sourceLanguage: 'ru', targetLanguage: 'zh' };
        const { translatedText } = await keys.send('scenario-dialogue-translation', id, (idempotencyKey) =>
          translateText(accessToken, { ...languages, text: russian, idempotencyKey }),
        );
        return translatedText;
      });
    }),
  };
}

function explainFailure(failure: unknown): string {
  const { code = '', message = '' } = failure as { code?: string; message?: string };
  // A known code wins over the message: 'network-error' gives its own text whatever came with it.
  // With an unknown code the message is used, or the general text if it is blank.
  return FAILURE_TEXTS[code] ?? (message.trim() || '翻译失败，请稍后重试。');
}
