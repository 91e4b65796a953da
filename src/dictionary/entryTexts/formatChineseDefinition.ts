const HAN = String.raw`\p{Script=Han}`;
const SEPARATOR = ',，;；、';
/** What a romanisation, such as «māma (ma1 ma)», is made of after its first letter. */
const ROMAN = String.raw`\p{Script=Latin}\p{M}\s\u200B.'‘’:()[\]…\-`;
const ROMANISATION = String.raw`[\p{Script=Latin}\p{M}][${ROMAN}\p{Script=Cyrillic}]*`;
const AFTER_WORD = String.raw`(?<=[${HAN}\]])\s+`;
const AFTER_BREAK = String.raw`(?<=^|[\s${SEPARATOR}])`;
const BEFORE_BREAK = String.raw`(?=\s*(?:[${SEPARATOR}]|$))`;
const SPACES: Step = [/\s{2,}/g, ' '];
const STRAY_SIGNS = String.raw`\s,，;；、:!?！？“”‘’'"=+*#@^_\\·•●\-`;

type Step = [pattern: RegExp, replacement: string];

/** What the source dictionaries put around a definition. The order matters: each step relies on those before. */
const REMOVE_APPARATUS: Step[] = [
  // Markup
  [/<[^<>]*>/g, ''],
  [/〈[^〈〉]*〉/g, ''],
  [/\{[^{}]*\}/g, ''],
  [/&(?:#\d+|#x[\da-f]+|[a-z]+);/gi, ''],
  // Numbering. A point between digits belongs to a number: «1.5倍».
  [build(String.raw`${AFTER_BREAK}[①-⑳⑴-⒇]\s*`), ''],
  [build(String.raw`${AFTER_BREAK}(?:\d+|[一二三四五六七八九十]+)\s*(?:[)、．）]|\.(?!\d))\s*`), ''],
  SPACES,
  [/^\s+|\s+$/g, ''],
  // Romanisation between or after Chinese words
  [build(String.raw`${AFTER_WORD}\[[\p{Script=Latin}\p{M}\s.'‘’:-]+\]`), ''],
  [
    build(
      String.raw`${AFTER_WORD}\((?=[^)]*[\p{Script=Latin}\p{M}])[^)]*\)[${ROMAN}\p{Script=Cyrillic}]*${BEFORE_BREAK}`,
    ),
    '',
  ],
  [build(String.raw`${AFTER_WORD}[\p{Script=Latin}\p{M}][${ROMAN}]*(?=\s*[${HAN}[（"“”])`), ' '],
  [build(String.raw`${AFTER_WORD}${ROMANISATION}(?=\s*\([^)]*\p{Script=Cyrillic})`), ' '],
  [build(String.raw`${AFTER_WORD}${ROMANISATION}(?=\s+\p{Script=Cyrillic})`), ' '],
  [build(String.raw`${AFTER_WORD}${ROMANISATION}(?=\s*\d+\))`), ''],
  [build(String.raw`(?<=["”])\s+${ROMANISATION}${BEFORE_BREAK}`), ''],
  [build(String.raw`${AFTER_WORD}${ROMANISATION}${BEFORE_BREAK}`), ''],
  SPACES,
  // Whatever is left before the first Chinese word, and other scripts
  [build(String.raw`\s+(?=[${SEPARATOR}])`), ''],
  [build(String.raw`^[${SEPARATOR}\s]+`), ''],
  [build(String.raw`[${SEPARATOR}\s]+$`), ''],
  [build(String.raw`^\P{Script=Han}+(?=${HAN})`), ''],
  [/[\p{Script=Cyrillic}\p{M}]/gu, ''],
];

/** Latin letters stay only as part of a Chinese word: «DNA检测», «pH值». */
const LATIN_WORD = build(String.raw`(${HAN})?(\p{Script=Latin}+)(?=(${HAN})?)`);
const ABBREVIATION = /^(?:[A-Z]{1,6}|pH)$/;

const TIDY_PUNCTUATION: Step[] = [
  [/[{}<>[\]［］【】〔〕（）()〈〉]/g, ''],
  [/\s*[=＝]+\s*/g, ' '],
  [build(String.raw`(?<=^|[\s.!！?？。])I{1,3}(?=${HAN})`), ''],
  [/[‖～~|｜]+/g, ' '],
  [/(?:\s*\.\.\.){2,}/g, '...'],
  [/(?<=\d\.)\s+(?=\d)/g, ''],
  [build(String.raw`(?<=${HAN})\s+(?=${HAN})`), ''],
  SPACES,
  [/\s+(?=[,，;；、.!！?？])/g, ''],
  [build(String.raw`([${SEPARATOR}])(?:\s*[${SEPARATOR}])+`), '$1'],
  [build(`^[${STRAY_SIGNS}.。]+`), ''],
  [build(`[${STRAY_SIGNS}]+$`), ''],
  [/(?<!\.)\.$/, ''],
  [/^\s+|\s+$/g, ''],
];

const BRACKETED =
  /\([^()]*\)|（[^（）]*）|\[[^[\]]*\]|［[^［］]*］|【[^【】]*】|〔[^〔〕]*〕|<[^<>]*>|〈[^〈〉]*〉|\{[^{}]*\}/g;
const SPACE_BETWEEN_WORDS = build(String.raw`(?<=[${HAN}\]］】〕）)}>〉])\s+(?=[${HAN}[［【〔（({<〈])`);

/**
 * A Chinese definition as the learner should read it. The sources mix in pinyin, Russian government,
 * numbering and markup; their Chinese remarks in brackets stay as they are.
 */
export function formatChineseDefinition(text: string): string {
  if (!hasChinese(text)) return text;

  // A kept remark is put aside, so that no step touches it. What stands in its place begins like a Chinese
  // word, as the remark counts as one.
  const remarks: string[] = [];
  const withoutRemarks = text.replace(BRACKETED, (segment) => {
    const inside = segment.slice(1, -1).trim().normalize('NFC');
    if (/^[<〈{]/.test(segment) && !hasChinese(inside)) return segment;
    if (isGrammarOrPinyin(inside)) return '';
    return `保\uE000${remarks.push(segment) - 1}\uE001`;
  });

  const chineseOnly = runSteps(withoutRemarks, REMOVE_APPARATUS).replace(
    LATIN_WORD,
    (found, before = '', word: string, after = '') =>
      (before || after) && ABBREVIATION.test(word) ? found : before,
  );
  return runSteps(chineseOnly, TIDY_PUNCTUATION)
    .replace(/保\uE000(\d+)\uE001/g, (_mark, place) => remarks[Number(place)] ?? '')
    .replace(SPACE_BETWEEN_WORDS, '')
    .trim();
}

function build(pattern: string): RegExp {
  return new RegExp(pattern, 'gu');
}

function runSteps(text: string, steps: Step[]): string {
  return steps.reduce((result, [pattern, replacement]) => result.replace(pattern, replacement), text);
}

function hasChinese(text: string): boolean {
  return /\p{Script=Han}/u.test(text);
}

function isGrammarOrPinyin(inside: string): boolean {
  if (!inside) return true;
  if (hasChinese(inside)) return false;
  return /[\p{Script=Cyrillic}āáǎàēéěèīíǐìōóǒòūúǔùǖǘǚǜüÜ]/u.test(inside) || isPlainPinyin(inside);
}

const PINYIN_TOKEN = /[a-z]+[1-5]?/gi;
const PINYIN_INITIAL = '[zcs]h|[bpmfdtnlgkhjqxrzcsyw]';
const PINYIN_FINAL =
  'a|o|e|ai|ei|ao|ou|an|en|ang|eng|ong|i|ia|ie|iao|iu|ian|in|iang|ing|iong|u|ua|uo|uai|ui|uan|un|uang|ueng|v|ve|van|vn|er';
const PINYIN_SYLLABLE = new RegExp(`^(?:${PINYIN_INITIAL})?(?:${PINYIN_FINAL})$`);

/** Pinyin without tone marks: "ma1 ma", "zhongguo". */
function isPlainPinyin(text: string): boolean {
  const tokens = text.match(PINYIN_TOKEN) ?? [];
  const rest = text.replace(PINYIN_TOKEN, '');
  return tokens.length > 0 && /^[\s,，;；、'’.-]*$/.test(rest) && tokens.every(isPinyinWord);
}

function isPinyinWord(token: string): boolean {
  const letters = token.toLowerCase().replace(/[1-5]$/, '');
  // Words split in many ways, so remember which beginnings are whole syllables instead of trying them all.
  const isWhole = [true];
  for (let end = 1; end <= letters.length; end += 1) {
    isWhole[end] = [1, 2, 3, 4, 5, 6].some(
      (length) => isWhole[end - length] && PINYIN_SYLLABLE.test(letters.slice(end - length, end)),
    );
  }
  return isWhole[letters.length] ?? false;
}
