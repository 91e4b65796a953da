/** A piece of a text with gaps: a word with the blanks behind it, or a gap. */
export type InlineTemplateToken = { type: 'text'; value: string } | { type: 'blank'; key: string };

/** How a gap stands in a text. */
export const writeBlankToken = (key: string) => `{{blank:${key}}}`;

const BLANK_TOKEN = /\{\{blank:([^{}]+)\}\}/;

export function tokenizeInlineFillBlankTemplate(template: string): InlineTemplateToken[] {
  // Of what is split at a group, every second piece is the group.
  return template
    .split(BLANK_TOKEN)
    .flatMap((piece, place): InlineTemplateToken[] =>
      place % 2 === 1
        ? [{ type: 'blank', key: piece }]
        : (piece.match(/^\s+|\S+\s*/g) ?? []).map((value) => ({ type: 'text', value })),
    );
}

export const EXERCISE_FIRST_LINE_INDENT = '\u3000\u3000';

/** Begins each paragraph as printed exercises do, whatever stood before its first word. */
export function indentExerciseParagraphs(text: string): string {
  return text
    .split('\n')
    .map((line) => (line.trim() ? EXERCISE_FIRST_LINE_INDENT + line.trimStart() : line))
    .join('\n');
}

export type TranslationArticleSegment = { text: string; bold: boolean };

/** What is to be translated stands between 【【【 and 】】】. */
export function parseTranslationArticleSegments(text: string): TranslationArticleSegment[] {
  return text
    .split(/【【【(.*?)】】】/s)
    .map((piece, place) => ({ text: piece, bold: place % 2 === 1 }))
    .filter((segment) => segment.text);
}
