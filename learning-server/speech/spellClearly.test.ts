import { spellClearly } from './spellClearly';

// As the engine pronounces them by itself.
const PHONEMES: Record<string, string> = {
  бы: 'b y',
  эр: "'E r",
  ци: "ts 'I",
  ел: "j 'e l",
  ель: "j 'e l",
  язык: "ja z 'y k",
  десять: "d; 'e s; V t;",
  лью: "l j 'ju",
  сонце: "s 'o n ts y",
  съел: "s j j 'e l",
};

test.each([
  { text: 'бы', spelled: "[[b|'y:]]", because: 'a particle has no stress' },
  { text: 'эр', spelled: "[['E:|r]]", because: 'it would be over at once' },
  { text: 'ци', spelled: "[[ts|'y:]]", because: 'ц is never soft' },
  { text: 'ель', spelled: "[[j|'e|l^]]", because: '«ел» has another л' },
  { text: 'язы́к', spelled: "[[j|I|z|'y|k]]", because: 'я is weak before the stress' },
  { text: 'де́сять', spelled: "[[d;|'e|s;|I|t;]]", because: 'and after it, but for the end of a word' },
  { text: 'лью', spelled: "[[l|;|j|'u:]]", because: 'ь makes the л soft' },
  { text: 'со́лнце', spelled: "[[s|'o|n|ts|y]]", because: 'its л is silent' },
  { text: 'съел', spelled: "[[s|j|'e|l]]", because: 'there is one й' },
])('beginners hear «$text» as $spelled: $because', ({ text, spelled }) => {
  expect(spellClearly(text, (word) => PHONEMES[word]!.split(' '))).toBe(spelled);
});
