/*
 * Guards two points of the fixed-reply exchange. A set of drafts is checked and normalized as a
 * whole: the first broken rule ends the run with a code, and replies are handed out once the
 * entire set has passed. A model's answer is reduced to an answer ID and a confidence, or to
 * undefined. The parser does not look the ID up among the replies. Both paths read untyped input
 * through `trimmedText`, which turns anything but text into an empty string.
 */
import { isRecord } from './isRecord';
import { refuse } from './validationResult';

/** Prepared answers, of which a model only chooses one: for times when conversations must be cheap. */
export const SCENARIO_DIALOGUE_FIXED_REPLY_FLAG_KEY = 'scenario_dialogue.fixed_reply_degradation';
export const SCENARIO_DIALOGUE_FIXED_REPLY_QUEUE_NAME = 'scenario-dialogue-fixed-replies';
export const SCENARIO_DIALOGUE_FIXED_REPLY_COUNT = 100;
export const SCENARIO_DIALOGUE_FIXED_REPLY_GENERATION_BATCH_SIZE = 20;
/**
 * The parser does not apply this bound: a choice with confidence 0.1 is returned like one with
 * 0.9.
 */
export const SCENARIO_DIALOGUE_FIXED_REPLY_MIN_CONFIDENCE = 0.45;

/**
 * Lengths are measured in UTF-16 units after trimming, and the limit itself is allowed: 300
 * passes, 301 is refused.
 */
const MAX_TEXT_LENGTH = 300;
const MAX_INTENT_LABEL_LENGTH = 80;
const MAX_INTENT_SUMMARY_LENGTH = 300;

export type ScenarioDialogueFixedReply = {
  answerKey: string;
  text: string;
  intentLabel: string;
  intentSummary: string;
  /** The one safe answer for when no other fits. */
  isFallback: boolean;
  /**
   * Zero-based place in the drafts, so the reply numbered `answer_001` has 0 here.
   */
  sortOrder: number;
};

export type ScenarioDialogueFixedReplyValidation =
  { ok: true; replies: ScenarioDialogueFixedReply[] } | { ok: false; code: string; message: string };

export type ScenarioDialogueFixedReplySelection = { answerId: string; confidence: number };

export function validateScenarioDialogueFixedReplyDrafts(
  drafts: unknown,
  expectedCount = SCENARIO_DIALOGUE_FIXED_REPLY_COUNT,
): ScenarioDialogueFixedReplyValidation {
  if (!Array.isArray(drafts) || drafts.length !== expectedCount) {
    return refuse('fixed-reply-count-invalid', `固定回答必须恰好为 ${expectedCount} 句。`);
  }
  const replies: ScenarioDialogueFixedReply[] = [];
  const seenTexts = new Set<string>();
  const seenKeys = new Set<string>();
  for (const [sortOrder, draft] of drafts.entries()) {
    if (!isRecord(draft)) return refuse('fixed-reply-item-invalid', '固定回答格式无效。');

    const text = trimmedText(draft.text);
    const intentLabel = trimmedText(draft.intentLabel);
    const intentSummary = trimmedText(draft.intentSummary);
    // One Cyrillic character is enough, so mixed text passes. Missing labels end here too, under
    // the same code.
    if (!text || !intentLabel || !intentSummary || !/[\u0400-\u04ff]/.test(text)) {
      return refuse('fixed-reply-russian-invalid', '固定回答必须包含有效俄语文本和意图信息。');
    }
    if (
      text.length > MAX_TEXT_LENGTH ||
      intentLabel.length > MAX_INTENT_LABEL_LENGTH ||
      intentSummary.length > MAX_INTENT_SUMMARY_LENGTH
    ) {
      return refuse('fixed-reply-length-invalid', '固定回答或意图信息过长。');
    }

    // Numbering follows the position, not the count of missing keys: a second draft without a key
    // is `answer_002` even if the first brought its own.
    const answerKey = trimmedText(draft.answerKey) || `answer_${String(sortOrder + 1).padStart(3, '0')}`;
    // Drops blanks, punctuation and symbols, so "Да, конечно!" and "да конечно" both become
    // "даконечно" and collide. The stored text keeps its marks.
    const comparedText = text.toLowerCase().replace(/[\s\p{P}\p{S}]+/gu, '');
    if (!comparedText || seenTexts.has(comparedText) || seenKeys.has(answerKey)) {
      return refuse('fixed-reply-duplicate', '固定回答包含重复文本或答案 ID。');
    }
    seenTexts.add(comparedText);
    seenKeys.add(answerKey);
    // The text "true" or the number 1 does not make a fallback.
    const isFallback = draft.isFallback === true;
    replies.push({ answerKey, text, intentLabel, intentSummary, isFallback, sortOrder });
  }
  // Needs the finished list, since both none and two are refused.
  if (replies.filter((reply) => reply.isFallback).length !== 1) {
    return refuse('fixed-reply-fallback-invalid', '固定回答必须且只能包含一个安全兜底项。');
  }
  return { ok: true, replies };
}

/** Finds a model's choice in its answer, also where it talks around the JSON. */
export function parseScenarioDialogueFixedReplySelection(
  answer: unknown,
): ScenarioDialogueFixedReplySelection | undefined {
  const selection = typeof answer === 'string' ? parseJsonWithin(answer) : answer;
  if (!isRecord(selection)) return undefined;
  const answerId = trimmedText(selection.answerId);
  // A missing confidence becomes NaN, which fails both comparisons below.
  const confidence = Number(selection.confidence);
  return answerId && confidence >= 0 && confidence <= 1 ? { answerId, confidence } : undefined;
}

function parseJsonWithin(text: string): unknown {
  try {
    // Takes the span from the first opening to the last closing brace. Without a closing brace the
    // end is -1 + 1 = 0, the slice is empty, and the parse error leads to undefined.
    return JSON.parse(text.slice(text.indexOf('{'), text.lastIndexOf('}') + 1));
  } catch {
    return undefined;
  }
}

function trimmedText(value: unknown): string {
  return typeof value === 'string' ? value.trim() : '';
}
