import { compareTexts } from '../compareTexts';
import type {
  DictionaryRelation,
  DictionaryTranslation,
  GrammarFormSection,
  GrammarStructuredDetail,
} from '../dictionaryRecords';
import { getPartOfSpeechLabel } from './grammarLabels';

/** One detail for a headword that the sources describe several times. The first by key lends what can't be joined. */
export function mergeGrammarStructuredDetails(
  details: [GrammarStructuredDetail, ...GrammarStructuredDetail[]],
): GrammarStructuredDetail {
  const base = details.reduce((first, detail) =>
    compareTexts(detail.wordStableKey ?? '', first.wordStableKey ?? '') < 0 ? detail : first,
  );
  return {
    ...base,
    displayPartOfSpeechLabel: dropRepeats(
      details.map(({ partOfSpeech }) => getPartOfSpeechLabel(partOfSpeech)),
    ).join(' · '),
    grammarLabels: dropRepeats(details.flatMap(({ grammarLabels = [] }) => grammarLabels)),
    relations: dropRepeats(
      details.flatMap(({ relations = [] }) => relations),
      identifyRelation,
    ),
    sections: details.flatMap((detail) => claimSections(detail, details.length > 1)),
    translations: mergeTranslations(details.flatMap(({ translations = [] }) => translations)),
    reverseTranslations: mergeTranslations(
      details.flatMap(({ reverseTranslations = [] }) => reverseTranslations),
    ),
    warnings: dropRepeats(details.flatMap(({ warnings }) => warnings)),
  };
}

/** Names each section after its owner, as two details may use one key and one title. */
function claimSections(
  { wordStableKey, partOfSpeech, sections }: GrammarStructuredDetail,
  isOneOfSeveral: boolean,
): GrammarFormSection[] {
  return sections.map((section) => ({
    ...section,
    key: `${wordStableKey || partOfSpeech}:${section.key}`,
    title: isOneOfSeveral ? `${getPartOfSpeechLabel(partOfSpeech)} · ${section.title}` : section.title,
  }));
}

function mergeTranslations(translations: DictionaryTranslation[]): DictionaryTranslation[] | undefined {
  const [first] = translations;
  if (!first) return undefined;
  return [
    {
      ...first,
      definitions: dropRepeats(
        translations.flatMap(({ definitions }) => definitions),
        ({ text, senseSection }) => [text, senseSection?.marker, senseSection?.order],
      ),
      examples: dropRepeats(
        translations.flatMap(({ examples }) => examples),
        ({ source, target }) => [source, target],
      ),
      references: dropRepeats(translations.flatMap(({ references }) => references)),
      referenceDetails: dropRepeats(
        translations.flatMap(({ referenceDetails = [] }) => referenceDetails),
        ({ wordStableKey, phraseStableKey, text }) => [wordStableKey || phraseStableKey, text],
      ),
    },
  ];
}

function identifyRelation(relation: DictionaryRelation): unknown[] {
  return [
    relation.relationType || relation.type,
    relation.targetWordStableKey || relation.targetLemma,
    relation.direction,
  ];
}

/** Items are the same when their identities are, where a missing part counts as an empty one. */
function dropRepeats<Item>(items: Item[], identify: (item: Item) => unknown[] = (item) => [item]): Item[] {
  const seen = new Set<string>();
  return items.filter((item) => {
    const identity = JSON.stringify(identify(item).map((part) => part ?? ''));
    return seen.has(identity) ? false : seen.add(identity);
  });
}
