import type { DictionaryDefinition, DictionaryExample, DictionaryTranslation } from '../dictionaryRecords';
import { formatChineseDefinition } from '../entryTexts/formatChineseDefinition';

/** A definition as it is shown, with the examples of its sense. */
export type DisplayDefinition = Pick<DictionaryDefinition, 'text' | 'senseSection' | 'source'> & {
  examples: DictionaryExample[];
};

export function collectDefinitionTexts(
  translations: Pick<DictionaryTranslation, 'definitions'>[],
  examples: DictionaryExample[],
): DisplayDefinition[] {
  return translations
    .flatMap(({ definitions }) => definitions)
    .map(({ text, wordSenseStableKey, senseSection, source }) => ({
      text: formatChineseDefinition(text),
      senseSection,
      source,
      examples: wordSenseStableKey
        ? examples.filter((example) => example.wordSenseStableKey === wordSenseStableKey)
        : [],
    }))
    .filter(({ text }) => text);
}

/** Examples that people have chosen; those of the AI service only where there are no others. */
export function selectPreferredDictionaryExamples<Example extends Pick<DictionaryExample, 'sourceType'>>(
  examples: Example[],
): Example[] {
  const chosen = examples.filter(({ sourceType }) => sourceType === 'imported' || sourceType === 'manual');
  return chosen.length > 0 ? chosen : examples;
}

/** A note in parentheses with Russian words in it, such as "(кого-что)", is a hint at how the word is used. */
export type DefinitionTextPiece = { type: 'main' | 'russianHint'; text: string };

export function splitDefinitionText(text: string): DefinitionTextPiece[] {
  const pieces: DefinitionTextPiece[] = [];
  let end = 0;
  // Behind the last ")" each "(" would be followed to the end of the text.
  const closed = text.slice(0, text.lastIndexOf(')') + 1);
  for (const { 0: note, index } of closed.matchAll(/\([^)]*\)/g)) {
    if (!/\p{Script=Cyrillic}/u.test(note)) continue;
    if (index > end) pieces.push({ type: 'main', text: text.slice(end, index) });
    pieces.push({ type: 'russianHint', text: note });
    end = index + note.length;
  }
  if (end < text.length || !text) pieces.push({ type: 'main', text: text.slice(end) });
  return pieces;
}
