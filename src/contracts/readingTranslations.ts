/*
 * Matches translations to source segments by index, not by their order in the list. The validator
 * first indexes what was given, then looks for translations without a source, and last walks the
 * sources for gaps. Errors are gathered rather than thrown, and their messages count from 1 while
 * the indexes count from 0.
 */
import * as v from 'valibot';
import type { ReadingSourceSegment } from './readingSourceSegments';

export const READING_ARTICLE_TRANSLATION_QUEUE_NAME = 'reading-article-translation';
export const READING_ARTICLE_TTS_QUEUE_NAME = 'reading-article-tts';

/** A Chinese translation of the source segment with the same index. */
export type ReadingTranslationSegment = v.InferOutput<typeof ReadingTranslationSegment>;
export const ReadingTranslationSegment = v.object({ segmentIndex: v.number(), translationText: v.string() });

export type ReadingTranslationValidation = {
  ok: boolean;
  errors: string[];
  segments: (ReadingSourceSegment & { translationText: string })[];
};

export function validateReadingArticleTranslationSegments(
  sources: ReadingSourceSegment[],
  translations?: Partial<ReadingTranslationSegment>[] | null,
): ReadingTranslationValidation {
  const given = translations ?? [];
  const errors: string[] = [];
  const textByIndex = new Map<number, string>();
  for (const { segmentIndex, translationText } of given) {
    if (!isWholeNumber(segmentIndex) || segmentIndex < 0) {
      errors.push('翻译段落序号无效。');
    } else if (textByIndex.has(segmentIndex)) {
      errors.push(`翻译段落 ${segmentIndex + 1} 重复。`);
    } else {
      // The first translation for an index wins; a later duplicate is only reported. A missing
      // text becomes '' and is reported below as empty, not as absent.
      textByIndex.set(segmentIndex, (translationText ?? '').trim());
    }
  }

  const sourceIndexes = new Set(sources.map((source) => source.segmentIndex));
  for (const { segmentIndex } of given) {
    if (isWholeNumber(segmentIndex) && !sourceIndexes.has(segmentIndex)) {
      errors.push(`翻译段落 ${segmentIndex + 1} 没有对应的原文段落。`);
    }
  }

  // Gives one segment per source, in source order, even when the check fails; gaps then hold '',
  // so look at `ok` before using them.
  const segments = sources.map((source) => {
    const translationText = textByIndex.get(source.segmentIndex);
    const place = source.segmentIndex + 1;
    if (translationText === undefined) errors.push(`缺少第 ${place} 段中文翻译。`);
    if (translationText === '') errors.push(`第 ${place} 段中文翻译不能为空。`);
    return { ...source, translationText: translationText ?? '' };
  });
  if (given.length !== sources.length) {
    errors.push('中文翻译段落数量必须与原文可读段落数量一致。');
  }
  return { ok: errors.length === 0, errors, segments };
}

function isWholeNumber(value: number | undefined): value is number {
  return Number.isInteger(value);
}
