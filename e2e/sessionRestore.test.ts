import type { World } from '../learning-server/world';
import { expect, test } from './fixtures';
import { signInAsNewLearner, startAndAgree } from './steps';

/** Pages that differ for learners, with something that only the learner's own answer brings. */
const PAGES: [path: string, learnersText: string | ((world: World) => string)][] = [
  ['/reading', 'Дневник ошибок'],
  ['/reading-article?id=diary-of-mistakes', 'Год назад'],
  ['/announcements', '没有网，也能查词'],
  ['/announcement-detail?id=testers-wanted', '谢谢你一直在用沐澜语舍。'],
  ['/daily-follow-reading-history', readYesterdaysSentence],
  ['/grammar', '已答 0/'],
  ['/grammar-guide-detail?id=grammar-1-1', '例句精读'],
  ['/grammar-guide-quiz?id=grammar-1-1', '第 1/'],
  ['/invited-users', '我的邀请码'],
  ['/profile', '居民编号'],
  ['/profile-edit', '基础资料'],
  ['/account-delete', '删除后不可恢复'],
  ['/question-bank-list', '大学俄语四级模拟卷（一）'],
  ['/vocab-add-wordbook', '从零开口：最先学的 220 词'],
  ['/vocab?collectionId=starter', '已学 0 词'],
  ['/vocab-study-groups?collectionId=family', '已背 0 词'],
  ['/vocab-choice?collectionId=starter&groupIndex=1&groupSize=4&groupStart=0', '1/4'],
  ['/beginner-alphabet', '个俄文字母'],
  ['/beginner-sentences', '在咖啡馆点咖啡'],
  ['/ai-dubbing', '今日 0/20'],
  ['/translation', '今日剩余 5000 字符'],
];

function readYesterdaysSentence({ dailySentences }: World): string {
  return dailySentences.listEarlier()[0]!.sentence.chineseText!;
}

/** What a page says to guests, of an empty list, or of a failure. */
const WRONG_CLAIMS = /登录后(可|同步)|去登录|请先登录|账号登录|还没有|暂无|未找到|没有找到|不存在|失败/;

const PARTS = 3;
for (let part = 0; part < PARTS; part++) {
  test(`a page takes no learner for a guest while the session is read (${part + 1}/${PARTS})`, async ({
    page,
    server,
  }) => {
    await startAndAgree(page);
    const learner = await signInAsNewLearner(page, server);
    server.world.account.invitations.recordMany(learner, 1);
    await page.addInitScript((source) => {
      const pattern = new RegExp(source);
      const claims = new Set<string>();
      const note = () => {
        for (const line of document.body?.innerText.split('\n') ?? [])
          if (pattern.test(line)) claims.add(line);
      };
      new MutationObserver(note).observe(document, { childList: true, characterData: true, subtree: true });
      Object.assign(window, { listClaims: () => [...claims] });
    }, WRONG_CLAIMS.source);

    for (const [path, learnersText] of PAGES.filter((_page, place) => place % PARTS === part)) {
      server.requests.length = 0;
      const tellLearner = server.hold({ path: '/auth/me' });
      await page.goto(path);
      for (const asked of ['/health', '/auth/me']) {
        await expect.poll(() => server.requests.some((request) => request.path === asked)).toBe(true);
      }
      // What was asked before this, as by a page that takes the learner for a guest, is answered by then.
      await page.evaluate((url) => fetch(url), `${server.apiBaseUrl}/health`);
      tellLearner();
      const text = typeof learnersText === 'string' ? learnersText : learnersText(server.world);
      await expect(page.getByText(text).filter({ visible: true }).first()).toBeVisible();
      const claims = await page.evaluate(() =>
        (window as never as { listClaims: () => string[] }).listClaims(),
      );
      expect(claims, path).toEqual([]);
    }
  });
}
