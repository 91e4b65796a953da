import type { FastifyInstance } from 'fastify';
import type { World } from '../world';

/** Pages in place of the two outside dictionary sites, which development builds open. */
export function registerOutsideSites(app: FastifyInstance, { dictionary }: World): void {
  const addSite = (path: string, parameter: string, name: string) =>
    app.get<{ Querystring: Record<string, string | undefined> }>(path, async ({ query }, reply) => {
      const word = query[parameter] ?? '';
      const meanings = dictionary.words
        .findByLemma(word)
        .map(({ stress, meaning }) => `${stress}：${meaning}`);
      return reply.type('text/html; charset=utf-8').send(buildPage(name, word, meanings));
    });
  addSite('/index.php', 'q', '千亿词库');
  addSite('/slovo.php', 'ch', '大БКРС');
}

function buildPage(site: string, word: string, meanings: string[]): string {
  const lines = meanings.length ? meanings : ['这里也没有收录这个词。'];
  return `<!doctype html>
<html lang="zh-CN">
  <meta name="viewport" content="width=device-width" />
  <title>${site}</title>
  <body style="margin: 24px; font: 17px/1.6 system-ui, sans-serif">
    <p style="color: gray">开发用页面，代替外部网站“${site}”</p>
    <h1>${escapeHtml(word)}</h1>
    ${lines.map((line) => `<p>${escapeHtml(line)}</p>`).join('\n    ')}
  </body>
</html>`;
}

function escapeHtml(text: string): string {
  return text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');
}
