import type { Learner } from '../learners';

export type InvitedUser = { displayName: string; businessUserId: string; createdAt: string };

/** Some never chose a name. */
const NICKNAMES = `白桦林的风 小满 一只熊猫 喀秋莎 陈知夏 莫斯科不下雪 阿芒 周末学俄语 瓦夏的猫 沈砚
  苏打饼干 贝加尔湖畔 林间小鹿 许愿 冬妮娅 老周 今天背单词了吗 叶卡捷琳 丁一 蓝莓汽水
  伏尔加河 季然 糖炒栗子 何以安 列宁格勒 米沙 晚风 顾北 星期三 娜塔莎的书架
  青柠 唐诺 三点水 圣彼得堡的夜 江离 豆沙包 罗曼 柳芭 安静的马 夏至未至
  第七格 秋千`.split(/\s+/);
const DAY_MS = 86_400_000;

/** Who registered with whose invitation code. */
export function createInvitations() {
  const byInviter = new Map<string, InvitedUser[]>();

  function record(inviter: Learner, invited: InvitedUser) {
    byInviter.set(inviter.id, [invited, ...(byInviter.get(inviter.id) ?? [])]);
  }

  return {
    record,
    /** Gives a learner a past of invitations, the newest from yesterday. */
    recordMany(inviter: Learner, count: number) {
      for (let place = count; place > 0; place -= 1) {
        record(inviter, {
          displayName: NICKNAMES[place - 1] ?? '',
          businessUserId: String(200_000 + place),
          createdAt: new Date(Date.now() - place * 2.7 * DAY_MS).toISOString(),
        });
      }
    },
    /** The newest first; a page's cursor names the last learner of the page before. */
    list(inviter: Learner, cursor: string | undefined, limit: number) {
      const all = byInviter.get(inviter.id) ?? [];
      const start = all.findIndex((invited) => invited.businessUserId === cursor) + 1;
      const items = all.slice(start, start + limit);
      const hasMore = start + limit < all.length;
      return { items, nextCursor: hasMore ? (items.at(-1)?.businessUserId ?? null) : null };
    },
  };
}
