import { replaceEnclosed } from './replaceEnclosed';

export const PODCAST_FOLLOW_READING_ASSESSMENT_QUEUE_NAME = 'podcast-follow-reading-assessment';

/** A short Chinese gloss from a raw definition, or an empty text. */
export function formatPodcastDefinitionPreview(definition: string | null | undefined): string {
  return splitPodcastDefinitionPreviewSegments(definition).join('；');
}

export function splitPodcastDefinitionPreviewSegments(definition: string | null | undefined): string[] {
  const segments = (definition ?? '').split(/[;；\n]/).map(cleanPodcastDefinitionPreviewSegment);
  return [...new Set(segments.filter(Boolean))];
}

function cleanPodcastDefinitionPreviewSegment(segment: string): string {
  const withoutNotes = NOTES.reduce(
    (text, [pattern, closingMark]) => replaceEnclosed(text, pattern, closingMark, ' '),
    segment,
  );
  return trimPunctuation(
    withoutNotes
      // Words and labels in Russian and Latin letters, with the full stop of an abbreviation.
      .replace(/\p{Script=Cyrillic}[\p{Script=Cyrillic}\p{M}'’.-]*/gu, ' ')
      .replace(/\p{Script=Latin}[\p{Script=Latin}\p{M}'’.-]*/gu, ' ')
      // The number of a list item.
      .replace(/^\s*(?:\(?\d+[).）]|（\d+）)\s*/, '')
      .replace(/[()（）]/g, ' ')
      // First, so that no long run of blanks is looked through again and again.
      .replace(/\s+/g, ' ')
      .replace(/ ?([，。？！、；;：:,.!?]) ?/g, '$1'),
  );
}

const NOTES = [
  [/\[[^\]]*\]/g, ']'],
  [/\([^)]*\)/g, ')'],
  [/（[^）]*）/g, '）'],
] as const;

const PUNCTUATION = /[\s，。？！、；;：:,.!?/|-]/;

function trimPunctuation(text: string): string {
  let start = 0;
  let end = text.length;
  while (start < end && PUNCTUATION.test(text.charAt(start))) start += 1;
  while (end > start && PUNCTUATION.test(text.charAt(end - 1))) end -= 1;
  return text.slice(start, end);
}
