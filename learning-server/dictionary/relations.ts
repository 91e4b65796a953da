import type { DictionaryRelation } from '../../src/dictionary/dictionaryRecords';
import { readContentLines } from './content';
import type { DictionaryWord, DictionaryWords } from './words';

type Kind = { relationType: string; relationGroup: string };

/** The signs with which the lines of `relations.txt` begin. */
const KINDS: Record<string, Kind> = {
  '=': { relationType: 'synonym', relationGroup: 'synonym' },
  '!': { relationType: 'antonym', relationGroup: 'antonym' },
  '~': { relationType: 'cognate', relationGroup: 'derivation' },
};

let groups: { kind: Kind; stresses: string[] }[] | undefined;

function readGroups() {
  return (groups ??= readContentLines('relations.txt').flatMap((line) => {
    const [sign = '', ...stresses] = line.split(' ');
    const kind = KINDS[sign];
    return kind ? [{ kind, stresses }] : [];
  }));
}

/** Partners in aspect, words with and without -ся, synonyms, antonyms and words of the same root. */
export function listRelations(words: DictionaryWords, word: DictionaryWord): DictionaryRelation[] {
  const written = readGroups()
    .filter(({ stresses }) => stresses.includes(word.stress))
    .flatMap(({ kind, stresses }) =>
      stresses
        .filter((stress) => stress !== word.stress)
        .flatMap((stress) => findRelative(words, word, stress) ?? [])
        .map((other) => relate(other, kind)),
    );
  const relations = [...listVerbRelations(words, word), ...written];
  const describe = ({ relationGroup, targetWordStableKey }: DictionaryRelation) =>
    `${relationGroup} ${targetWordStableKey}`;
  return [...new Map(relations.map((relation) => [describe(relation), relation])).values()];
}

function listVerbRelations(words: DictionaryWords, word: DictionaryWord): DictionaryRelation[] {
  if (word.partOfSpeech !== 'verb') return [];
  const verbs = words.list().filter((other) => other.partOfSpeech === 'verb');
  const isReflexive = /с[яь]$/.test(word.lemma);
  return [
    ...verbs
      .filter((other) => word.perfectivePartners.includes(other.stress))
      .map((other) => relate(other, PERFECTIVE)),
    ...verbs
      .filter((other) => other.perfectivePartners.includes(word.stress))
      .map((other) => relate(other, IMPERFECTIVE)),
    ...verbs
      .filter(({ lemma }) => (isReflexive ? `${lemma}ся` === word.lemma : lemma === `${word.lemma}ся`))
      .map((other) =>
        relate(other, { relationType: isReflexive ? 'без_ся' : 'в_ся', relationGroup: 'reflexive' }),
      ),
  ];
}

const PERFECTIVE = { relationType: 'в_сов', relationGroup: 'aspect', targetAspect: 'perfective' };
const IMPERFECTIVE = { relationType: 'в_несов', relationGroup: 'aspect', targetAspect: 'imperfective' };

/** Of words that are written alike, the one of the same part of speech. */
function findRelative(words: DictionaryWords, word: DictionaryWord, stress: string) {
  const found = words.findByLemma(stress);
  return found.find((other) => other.partOfSpeech === word.partOfSpeech) ?? found[0];
}

function relate(target: DictionaryWord, kind: Kind & { targetAspect?: string }): DictionaryRelation {
  return {
    ...kind,
    targetLemma: target.lemma,
    targetWordStableKey: target.key,
    targetPartOfSpeech: target.partOfSpeech,
    targetDefinitionPreview: target.meaning,
  };
}
