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
  return (
    segment
      .replace(/\[[^\]]*\]/g, ' ')
      .replace(/\([^)]*\)/g, ' ')
      .replace(/（[^）]*）/g, ' ')
      // Words and labels in Russian and Latin letters, with the full stop of an abbreviation.
      .replace(/\p{Script=Cyrillic}[\p{Script=Cyrillic}\p{M}'’.-]*/gu, ' ')
      .replace(/\p{Script=Latin}[\p{Script=Latin}\p{M}'’.-]*/gu, ' ')
      // The number of a list item.
      .replace(/^\s*(?:\(?\d+[).）]|（\d+）)\s*/, '')
      .replace(/[()（）]/g, ' ')
      .replace(/\s*([，。？！、；;：:,.!?])\s*/g, '$1')
      .replace(/^[\s，。？！、；;：:,.!?/|-]+|[\s，。？！、；;：:,.!?/|-]+$/g, '')
      .replace(/\s+/g, ' ')
  );
}
