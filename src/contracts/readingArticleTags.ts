/*
 * Holds the fixed article tags as literal tuples, difficulty levels first and topics after them,
 * and tests a string for membership in the joined list.
 */
import { isMemberOf } from './isMemberOf';

export const READING_ARTICLE_DIFFICULTY_TAGS = ['A1', 'A2', 'B1', 'B2', 'C1'] as const;
export const READING_ARTICLE_TOPIC_TAGS = [
  '经济',
  '科技',
  '科学',
  '人文',
  '社会',
  '生活',
  '文学',
  '心理与成长',
  '职场与商业',
  '自然',
] as const;
export const READING_ARTICLE_FIXED_TAGS = [
  ...READING_ARTICLE_DIFFICULTY_TAGS,
  ...READING_ARTICLE_TOPIC_TAGS,
] as const;

export function isReadingArticleFixedTag(tag: string): boolean {
  return isMemberOf(READING_ARTICLE_FIXED_TAGS, tag);
}
