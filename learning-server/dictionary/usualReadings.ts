import { readContentLines } from './content';
import type { DictionaryWord, DictionaryWords } from './words';

let readings: Map<string, string> | undefined;

/** Words by the forms that `content/readings.txt` names; a name has none. */
function readReadings() {
  if (readings) return readings;
  const entries = readContentLines('readings.txt').flatMap((line) => {
    const [word = '', forms = ''] = line.split(': ');
    return forms.split(/\s+/).map((form): [string, string] => [form, word === 'name' ? '' : word]);
  });
  return (readings = new Map(entries));
}

/** What the form usually is in a text; nothing for most, of which the tables tell it. */
export function findUsualReading(words: DictionaryWords, form: string): DictionaryWord[] | undefined {
  const stress = readReadings().get(form) ?? readReadings().get(form.toLowerCase());
  return stress === undefined ? undefined : words.findByLemma(stress);
}

/** With the word that each is said to be. */
export function listReadings(): [form: string, stress: string][] {
  return [...readReadings()];
}
