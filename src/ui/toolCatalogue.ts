/** The learning tools as the home screen shows them and the dictionary search finds them. */
export const homeHero = {
  subtitle: '欢迎登陆沐澜语舍，开启俄语学习之旅。从字母发音到听说读写，陪你一点点进步。',
  primaryAction: '开始学习',
  secondaryAction: '每日跟读',
} as const;

export const featuredTools = [
  { title: '语法宝典', description: '格变化、动词体和常用规则', picture: 'grammar-guide' },
  { title: '中俄翻译', description: '短句互译与表达参考', picture: 'translation' },
  { title: '情景对话', description: '中文提问，俄语回答', picture: 'scenario-dialogue' },
  { title: '俄语热点', description: '今日阅读素材', picture: 'russian-news' },
  { title: '俄语播客', description: '听力与泛听入口', picture: 'russian-podcast' },
  { title: '拍照识词', description: '图片里的俄语识别', picture: 'photo-word-recognition' },
  { title: '拍照解题', description: '粘贴或拍照解析题目', picture: 'photo-question-solving' },
  { title: '文字转音频', description: '朗读生成与跟读', picture: 'text-to-audio' },
] as const;

export const beginnerVillage = [
  { title: '字母', description: '33 个俄文字母', picture: 'russian-alphabet' },
  { title: '拼读训练', description: '字母组合与拼读练习', picture: 'phonics-training' },
  { title: '入门词汇', description: '主题词汇与三种学习模式', picture: 'beginner-vocabulary' },
  { title: '常用句子', description: '场景对话与逐句跟读', picture: 'common-sentences' },
] as const;

/** Titles are unique: readers find an entry by its own. `picture` names the tile's picture. */
export type HomeToolEntry = (typeof featuredTools | typeof beginnerVillage)[number];

export function resolveHomeHeroTitle(displayName: string | null | undefined, isSignedIn: boolean): string {
  return `嗨，${(isSignedIn && displayName?.trim()) || '同学'}！`;
}
