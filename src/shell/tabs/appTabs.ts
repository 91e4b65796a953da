/** The tabs from left to right; `name` is the route in the "(tabs)" group. */
export const appTabs = [
  { name: 'index', title: '首页', icon: 'home' },
  { name: 'vocab-list', title: '词书', icon: 'bookMarked' },
  { name: 'practice', title: '做题', icon: 'pencilLine' },
  { name: 'reading', title: '阅读', icon: 'bookOpenText' },
  { name: 'profile', title: '我的', icon: 'circleUserRound' },
] as const;

export type AppTabDefinition = (typeof appTabs)[number];
