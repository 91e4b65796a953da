/*
 * Turns a flat list of definitions into titled groups. One pass gathers them by section in a map,
 * the groups are then sorted by the section's order, and definitions without a usable section
 * follow in a last group. Within a group they keep the order they came in, and the list passed in
 * is left unchanged.
 */
import type { DictionarySenseSection } from '../dictionaryRecords';

/** Definitions under one heading; a list that has no sections has no title. */
export type DefinitionSectionGroup<Definition> = { key: string; title?: string; definitions: Definition[] };

/**
 * Looked up by exact, lower-case name: one that is not listed, such as "gerund", falls back to the
 * section's source label.
 */
const SECTION_PART_OF_SPEECH_LABELS = new Map([
  ['noun', '名词'],
  ['verb', '动词'],
  ['adjective', '形容词'],
  ['adverb', '副词'],
  ['numeral', '数词'],
  ['pronoun', '代词'],
  ['preposition', '前置词'],
  ['conjunction', '连接词'],
  ['particle', '小品词'],
  ['interjection', '感叹词'],
]);

/** Puts a word's definitions under the headings of their sections: "I · 名词", "II · 动词", "其他释义". */
export function groupDefinitionSections<Definition extends { senseSection?: DictionarySenseSection }>(
  definitions: Definition[],
): DefinitionSectionGroup<Definition>[] {
  // A map keeps the order of insertion and the sort is stable, so sections of equal order stay as
  // they first appeared.
  const sections = new Map<string, { section: DictionarySenseSection; definitions: Definition[] }>();
  const ungrouped: Definition[] = [];
  for (const definition of definitions) {
    const section = definition.senseSection;
    // An empty marker would leave a group without a name, and an order that is missing or NaN
    // would upset the sort below.
    if (!section?.marker || !Number.isInteger(section.order)) {
      ungrouped.push(definition);
      continue;
    }
    // The order is part of the key, so marker "I" with orders 1 and 3 makes two groups, "I:1" and
    // "I:3".
    const key = `${section.marker}:${section.order}`;
    const group = sections.get(key);
    // The section of the first definition stands for the group: a later one with the same key
    // doesn't change the title.
    if (group) group.definitions.push(definition);
    else sections.set(key, { section, definitions: [definition] });
  }

  const groups: DefinitionSectionGroup<Definition>[] = [...sections]
    .sort(([, a], [, b]) => a.section.order - b.section.order)
    .map(([key, group]) => ({
      key,
      title: formatSectionTitle(group.section),
      definitions: group.definitions,
    }));
  if (ungrouped.length > 0) {
    // This key can't clash with those of the sections, which all contain a colon. The title is
    // needed only to set the group off from sections before it.
    groups.push({
      key: 'ungrouped',
      ...(groups.length > 0 && { title: '其他释义' }),
      definitions: ungrouped,
    });
  }
  return groups;
}

function formatSectionTitle({ marker, partOfSpeech, sourceLabel }: DictionarySenseSection): string {
  // A missing part of speech becomes an empty string, which the map doesn't hold; a blank source
  // label ends as the marker alone.
  const label = SECTION_PART_OF_SPEECH_LABELS.get(partOfSpeech?.trim() ?? '') ?? sourceLabel?.trim();
  return label ? `${marker} · ${label}` : marker;
}
