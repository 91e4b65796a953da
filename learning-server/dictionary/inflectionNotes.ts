import { stripRussianStressMarks } from '../../src/contracts';
import { readContentLines } from './content';
import type { DictionaryWord } from './words';

/** What `content/inflection.txt` says of a word. */
export type InflectionNotes = {
  /** `noun b: стол` and `noun inan: язы́к`: a pattern of stress, and what tells the word from others spelled so. */
  marks: string[];
  /** `стул = сту́лья`: forms by their spelling. They win over others in their place; a mark wins over the pattern. */
  forms: Map<string, string>;
  /** `е́хать = езжай>поезжа́й`: what stands instead of a form. */
  replaced: Map<string, string>;
  /** `мно́го = gent:мно́гих`, `прие́хать = impr:приезжа́й`: forms that the tables lack, by their case or mood. */
  added: { place: string; text: string }[];
};

let notes: { marks: Map<string, string[]>; forms: Map<string, string[]> } | undefined;

function readNotes() {
  if (notes) return notes;
  const marks = new Map<string, string[]>();
  const forms = new Map<string, string[]>();
  for (const line of readContentLines('inflection.txt')) {
    const [head = '', words = ''] = line.split(/ = |: /);
    const list = words.split(/\s+/);
    const [partOfSpeech = '', mark = ''] = head.split(' ');
    if (line.includes(' = ')) forms.set(head, list);
    else for (const word of list) addTo(marks, `${word} ${partOfSpeech}`, mark);
  }
  return (notes = { marks, forms });
}

function addTo(lists: Map<string, string[]>, key: string, item: string) {
  const list = lists.get(key);
  if (list) list.push(item);
  else lists.set(key, [item]);
}

export function findInflectionNotes({ stress, partOfSpeech }: DictionaryWord): InflectionNotes {
  const { marks, forms } = readNotes();
  const listed = forms.get(`${stress} | ${partOfSpeech}`) ?? forms.get(stress) ?? [];
  const single = listed.filter((form) => !/[>:]/.test(form));
  return {
    marks: marks.get(`${stress} ${partOfSpeech}`) ?? [],
    forms: new Map(single.map((form) => [stripRussianStressMarks(form), form])),
    replaced: new Map(
      listed.flatMap((form) => {
        const [old = '', other] = form.split('>');
        return other === undefined ? [] : [[old, other]];
      }),
    ),
    added: listed.flatMap((form) => {
      const [place = '', text] = form.split(':');
      return text ? [{ place, text }] : [];
    }),
  };
}

/** «стул», or «стул noun» where the part of speech is given. */
export function listNotedWords(): string[] {
  const { marks, forms } = readNotes();
  return [...marks.keys(), ...[...forms.keys()].map((head) => head.replace(' | ', ' '))];
}
