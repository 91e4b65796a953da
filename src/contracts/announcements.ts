/**
 * Checks the Markdown of an announcement and collects the pictures it takes from the object
 * storage. The text is read twice: line by line for HTML tags and centred blocks, then as a whole
 * for link targets. Each target is stripped of its angle brackets and is either recorded as an
 * internal path or, unless it belongs to a picture, held to the rule for links. The helpers at the
 * end add, strip and test the internal scheme, and the validator uses the same ones.
 */
export const ANNOUNCEMENT_PLATFORMS = ['ios', 'android', 'harmony', 'pc'] as const;
export type AnnouncementPlatform = (typeof ANNOUNCEMENT_PLATFORMS)[number];
export const ANNOUNCEMENT_STATUSES = ['draft', 'published', 'archived'] as const;

/** Marks a picture in the service's own object storage; learners get a signed link in its place. */
export const ANNOUNCEMENT_INTERNAL_IMAGE_SCHEME = 'brisoss://';
export const ANNOUNCEMENT_BODY_IMAGE_PREFIX = 'announcement-images/';
export const ANNOUNCEMENT_CAROUSEL_IMAGE_PREFIX = 'announcement-carousel/';
export const ANNOUNCEMENT_MARKDOWN_IMAGE_TTL_SECONDS = 3_600;

type LinkOptions = {
  /** For development: also links to this machine, without TLS. */
  allowHttpLinks?: boolean;
};

export type AnnouncementValidation = {
  ok: boolean;
  /** Lines are counted from 1. */
  errors: { code: string; message: string; line?: number }[];
  internalImagePaths: string[];
  centerBlockCount: number;
};

/**
 * Compared with URL.hostname, which keeps the brackets around an IPv6 address; hence "[::1]" and
 * not "::1".
 */
const LOOPBACK_HOSTS = ['localhost', '127.0.0.1', '[::1]'];
/**
 * The "g" here makes exec start at lastIndex, and the "y" of the next pattern makes test match
 * exactly there. Both patterns are shared and keep their position between calls, so set lastIndex
 * before each use.
 */
const TARGET_END = /[\s)]/g;
/** A link's title may follow its target. */
const LINK_END = /(?:\s+"[^"]*")?\)/y;

/**
 * Errors of the line check come first, in the order of the lines, then those of the links. Nothing
 * is thrown: an empty text gives ok with empty lists.
 */
export function validateAnnouncementMarkdown(
  markdown: string,
  options: LinkOptions = {},
): AnnouncementValidation {
  const blocks = checkLines(markdown);
  const links = checkLinks(markdown, options);
  const errors = [...blocks.errors, ...links.errors];
  return {
    ok: errors.length === 0,
    errors,
    internalImagePaths: links.internalImagePaths,
    centerBlockCount: blocks.centerBlockCount,
  };
}

function checkLines(markdown: string) {
  const errors: AnnouncementValidation['errors'] = [];
  let centerBlockCount = 0;
  let depth = 0;
  for (const [index, text] of markdown.split('\n').entries()) {
    // Splitting at "\n" leaves the "\r" of Windows line ends in the text, which is why the markers
    // below are compared after trimming.
    const line = index + 1;
    if (hasHtmlTag(text)) {
      errors.push({ code: 'html_not_allowed', message: '公告 Markdown 不允许包含 HTML 标签。', line });
    }
    if (text.trim() === ':::center') {
      if (depth > 0) {
        errors.push({ code: 'center_nested', message: '公告 Markdown 不允许嵌套 :::center。', line });
      }
      // A nested opening is reported but still counted, so it needs a closing of its own;
      // otherwise the block is also reported as not closed.
      depth += 1;
      centerBlockCount += 1;
    } else if (text.trim() === ':::' && depth > 0) {
      depth -= 1;
    }
  }
  if (depth > 0) errors.push({ code: 'center_not_closed', message: '公告 Markdown 的 :::center 未闭合。' });
  return { errors, centerBlockCount };
}

/** Looks only at what a ">" follows: else each "<" of a long line would be followed to its end. */
function hasHtmlTag(line: string): boolean {
  // Without a ">" lastIndexOf gives -1, the slice is empty and nothing matches, as in "a <b". A
  // letter must follow "<" or "</", so "1 < 2 > 0" passes as well.
  return /<\/?[a-z]/i.test(line.slice(0, line.lastIndexOf('>') + 1));
}

function checkLinks(markdown: string, options: LinkOptions) {
  const errors: AnnouncementValidation['errors'] = [];
  // A set, so that a picture used twice is listed once, in the order of first use.
  const internalImagePaths = new Set<string>();
  for (const { target, index } of findLinkTargets(markdown)) {
    // The label reaches from behind the previous "]" to the one at index. For "![图](x)" it is
    // "![图": the "[" stands at 1 and the "!" before it marks a picture.
    const label = markdown.slice(markdown.lastIndexOf(']', index - 1) + 1, index);
    const labelStart = label.indexOf('[');
    // Without an opening bracket, "](" is plain text and no link.
    if (labelStart < 0) continue;

    const url = normalizeAnnouncementMarkdownUrl(target);
    const isImage = label[labelStart - 1] === '!';
    if (isAnnouncementInternalImagePath(url)) {
      internalImagePaths.add(stripAnnouncementInternalImageScheme(url));
    } else if (!isImage && !isSafeAnnouncementLink(url, options)) {
      errors.push({ code: 'dangerous_link', message: '公告链接只允许 https:// 链接。' });
    }
  }
  return { errors, internalImagePaths: [...internalImagePaths] };
}

/** Where «](target)» stands, also with a title. Of links that don't end, the text behind is read once for all. */
function findLinkTargets(markdown: string): { target: string; index: number }[] {
  const found: { target: string; index: number }[] = [];
  // The end last found, and where the link closes behind it, 0 if it doesn't. Both stay valid for
  // each later start up to targetEnd, so a run of unclosed "](" doesn't scan the same text again
  // and again.
  let targetEnd = -1;
  let linkEnd = 0;
  for (let index = markdown.indexOf(']('); index >= 0;) {
    const start = index + 2;
    if (targetEnd < start) {
      TARGET_END.lastIndex = start;
      // With no blank or ")" left, the end is the end of the text. LINK_END can't match there, so
      // linkEnd becomes 0.
      targetEnd = TARGET_END.exec(markdown)?.index ?? markdown.length;
      LINK_END.lastIndex = targetEnd;
      linkEnd = LINK_END.test(markdown) ? LINK_END.lastIndex : 0;
    }
    // In "[a](b)" index is 2, start 4, targetEnd 5 and linkEnd 6, which gives the target "b". An
    // empty target, as in "[a]()", has targetEnd equal to start and is no link.
    const isLink = targetEnd > start && linkEnd > 0;
    if (isLink) found.push({ target: markdown.slice(start, targetEnd), index });
    // Behind a link the search goes on after its ")", so a "](" inside its title isn't taken for
    // another link. Otherwise it moves on by one character.
    index = markdown.indexOf('](', isLink ? linkEnd : index + 1);
  }
  return found;
}

export function extractAnnouncementInternalImagePaths(markdown: string): string[] {
  return validateAnnouncementMarkdown(markdown).internalImagePaths;
}

/**
 * True only with the scheme in front: if stripping changes nothing, the text had none. Any ".." is
 * refused, since it could lead out of the two permitted folders.
 */
export function isAnnouncementInternalImagePath(text: string): boolean {
  const path = stripAnnouncementInternalImageScheme(text);
  return (
    path !== text &&
    !path.includes('..') &&
    [ANNOUNCEMENT_BODY_IMAGE_PREFIX, ANNOUNCEMENT_CAROUSEL_IMAGE_PREFIX].some((prefix) =>
      path.startsWith(prefix),
    )
  );
}

export function stripAnnouncementInternalImageScheme(text: string): string {
  return text.startsWith(ANNOUNCEMENT_INTERNAL_IMAGE_SCHEME)
    ? text.slice(ANNOUNCEMENT_INTERNAL_IMAGE_SCHEME.length)
    : text;
}

export function toAnnouncementInternalImagePath(objectPath: string): string {
  // Leading slashes go, as the prefixes are compared right behind the scheme.
  return ANNOUNCEMENT_INTERNAL_IMAGE_SCHEME + objectPath.replace(/^\/+/, '');
}

/** Markdown may put a target between "<" and ">". */
export function normalizeAnnouncementMarkdownUrl(text: string): string {
  return text.trim().replace(/^</, '').replace(/>$/, '');
}

export function isSafeAnnouncementLink(
  target: string,
  { allowHttpLinks = false }: LinkOptions = {},
): boolean {
  const url = normalizeAnnouncementMarkdownUrl(target);
  return /^https:\/\//i.test(url) || (allowHttpLinks && /^http:\/\//i.test(url) && isOnThisMachine(url));
}

/** Read as a browser does: «http://localhost:80@example.com» leads to example.com. */
function isOnThisMachine(url: string): boolean {
  // The URL constructor throws on text it can't parse; such a link counts as not local. The
  // hostname holds neither port nor user name.
  try {
    return LOOPBACK_HOSTS.includes(new URL(url).hostname);
  } catch {
    return false;
  }
}
