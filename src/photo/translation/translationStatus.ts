import type { TranslationLanguage, TranslationQuota } from '../translationRecords';

/** Until the allowance is known. */
const DEFAULT_REQUEST_CHARACTER_LIMIT = 100;

type TranslationSituation = {
  isSignedIn: boolean;
  languages: { isLoading: boolean; isAvailable: boolean };
  quota: { isLoading: boolean; value?: TranslationQuota };
  isBusy: boolean;
  /** As typed: blanks around it count, though they are not sent. */
  input: string;
};

/** Whether the text can be translated now, and what to tell the learner when it can't. */
export function getTranslationStatus({ isSignedIn, languages, quota, isBusy, input }: TranslationSituation) {
  const characterLimit = quota.value?.perRequestCharacterLimit ?? DEFAULT_REQUEST_CHARACTER_LIMIT;
  const isOverLimit = input.length > characterLimit;
  const hasCharactersLeft = (quota.value?.remainingCharacterCount ?? 0) > 0;
  const isBlank = !input.trim();

  function getWait(): string | undefined {
    if (!isSignedIn) return undefined;
    if (languages.isLoading) return '正在读取可选语种。';
    return !quota.value && quota.isLoading ? '正在读取今日剩余翻译次数。' : undefined;
  }

  function getNotice(): string | undefined {
    if (!isSignedIn || languages.isLoading) return undefined;
    if (!languages.isAvailable) return '语种列表暂不可用，请稍后重试。';
    // Where reading it has failed, the failure is told instead.
    if (!quota.value || isBusy || isBlank) return undefined;
    if (isOverLimit) return '输入文本超过本次翻译字符上限。';
    return hasCharactersLeft ? undefined : '今日翻译次数已用完。';
  }

  return {
    characterLimit,
    isOverLimit,
    hasCharactersLeft,
    canSubmit:
      isSignedIn && languages.isAvailable && !isBlank && !isOverLimit && !isBusy && hasCharactersLeft,
    /** What is still being read. It comes at every opening, so it must not move the page. */
    wait: getWait(),
    notice: getNotice(),
  };
}

export function canUseAsSource({ enabled, type }: TranslationLanguage): boolean {
  return enabled && ['source', 'both'].includes(type);
}

export function canUseAsTarget({ enabled, type }: TranslationLanguage): boolean {
  return enabled && ['target', 'both'].includes(type);
}

const SHORT_NAMES: Record<string, string> = {
  白俄罗斯语: '白俄罗斯',
  克罗地亚语: '克罗地亚',
  保加利亚语: '保加利亚',
  斯洛文尼亚语: '斯洛文尼亚',
  马其顿语: '马其顿',
  哈萨克语: '哈萨克',
  塔吉克语: '塔吉克',
  吉尔吉斯语: '吉尔吉斯',
};

/** The long ones would not fit on a button. */
export function shortenLanguageName(name: string): string {
  return SHORT_NAMES[name] ?? name;
}
