/*
 * Feeds whole announcements to the validator and compares its errors, block count and picture
 * paths, then tries the link check and the path helper alone. A last test guards the running time
 * on input made to be slow.
 */
import {
  isSafeAnnouncementLink,
  toAnnouncementInternalImagePath,
  validateAnnouncementMarkdown,
} from '@/contracts';

test.each([
  { markdown: '课程更新\n\n换行<br/>在这里', errors: ['html_not_allowed:3'] },
  { markdown: '1 < 2 和 a <b，没有标签', errors: [] },
  { markdown: ':::center\n:::center\n:::', errors: ['center_nested:2', 'center_not_closed'], blocks: 2 },
  { markdown: ':::center\r\n居中\r\n:::\r\n:::', errors: [], blocks: 1 },
  { markdown: '[坏](javascript:alert(1)) 和 [好](HTTPS://example.com "标题")', errors: ['dangerous_link'] },
  { markdown: '![外部图片](http://example.com/a.png)', errors: [] },
  {
    markdown: '![图](brisoss://announcement-images/a.png) [同一张](brisoss://announcement-images/a.png)',
    errors: [],
    images: ['announcement-images/a.png'],
  },
  {
    markdown: '[越界](brisoss://announcement-images/../a.png)[别处](brisoss://support-ticket-images/a.png)',
    errors: ['dangerous_link', 'dangerous_link'],
  },
])('the announcement $markdown gives $errors', ({ markdown, errors, blocks = 0, images = [] }) => {
  const validation = validateAnnouncementMarkdown(markdown);
  // Errors that carry no line, such as an unclosed block or a refused link, are compared by their
  // code alone.
  expect(validation.errors.map(({ code, line }) => (line ? `${code}:${line}` : code))).toEqual(errors);
  expect(validation).toMatchObject({
    ok: errors.length === 0,
    centerBlockCount: blocks,
    internalImagePaths: images,
  });
});

test.each([
  { link: 'http://localhost:8080/a', isSafe: true },
  { link: 'http://[::1]', isSafe: true },
  { link: 'http://localhost.example.com', isSafe: false },
  { link: 'http://localhost:80@example.com', isSafe: false },
])('while developing, $link is safe: $isSafe', ({ link, isSafe }) => {
  expect(isSafeAnnouncementLink(link, { allowHttpLinks: true })).toBe(isSafe);
  // All these links are plain http, so without the option even those to this machine are refused.
  expect(isSafeAnnouncementLink(link)).toBe(false);
});

test('an object path becomes an address of the object storage', () => {
  expect(toAnnouncementInternalImagePath('//announcement-images/a.png')).toBe(
    'brisoss://announcement-images/a.png',
  );
});

test('a long line of opening brackets is read in no time', () => {
  const began = performance.now();
  validateAnnouncementMarkdown('<a'.repeat(100_000) + '['.repeat(100_000));
  expect(performance.now() - began).toBeLessThan(1_000);
});
