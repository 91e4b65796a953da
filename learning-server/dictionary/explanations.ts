import type { MorphTag } from 'az';
import type {
  DictionaryAiExplanation,
  DictionaryAiExplanationSection,
} from '../../src/dictionary/dictionaryRecords';
import { findSenses, readWordKey } from './articles';
import { readContentBlocks } from './content';
import { pickForms } from './wordForms';
import { findLexeme, type Lexeme } from './morphology';
import { previewPhrase, type Lexicon } from './phrases';
import type { DictionaryWord } from './words';
import { buildWordDetail } from './wordDetail';

type Content = NonNullable<DictionaryAiExplanation['content']>;

/** The AI service takes its time: so often it is asked in vain. */
const ANSWERS_BEFORE_WRITTEN = 2;

let writtenSections: Map<string, DictionaryAiExplanationSection[]> | undefined;

export function createExplanations() {
  const askedTimes = new Map<string, number>();
  return {
    /** The commonest words were explained long ago. Others are when somebody first asks. */
    async ask(lexicon: Lexicon, word: DictionaryWord): Promise<DictionaryAiExplanation> {
      writtenSections ??= new Map(
        readContentBlocks('explanations').map(({ head, lines }) => [readWordKey(head), parseSections(lines)]),
      );
      const written = writtenSections.get(word.key);
      if (written) return { status: 'completed', content: { sections: written } };
      const times = askedTimes.get(word.key) ?? 0;
      askedTimes.set(word.key, times + 1);
      if (times < ANSWERS_BEFORE_WRITTEN) return { status: 'processing' };
      return { status: 'completed', content: await composeContent(lexicon, word) };
    },
  };
}

/** Lines that begin with "-" are items of the section whose title stands above them. */
function parseSections(lines: string[]): DictionaryAiExplanationSection[] {
  const sections: DictionaryAiExplanationSection[] = [];
  for (const line of lines) {
    if (line.startsWith('- ')) sections.at(-1)?.items.push(line.slice(2).trim());
    else sections.push({ title: line.trim(), items: [] });
  }
  return sections;
}

/** What the dictionary knows of a word, told as a teacher would. */
async function composeContent(lexicon: Lexicon, word: DictionaryWord): Promise<Content> {
  const lexeme = await findLexeme(word);
  const detail = await buildWordDetail(lexicon, word);
  const examples = detail.translations?.[0]?.examples ?? [];
  const listRelatives = (group: string) =>
    (detail.relations ?? [])
      .filter((relation) => relation.relationGroup === group)
      .flatMap((relation) => lexicon.words.findByKey(relation.targetWordStableKey ?? '') ?? [])
      .map((relative) => `${relative.stress} ${relative.meaning}`);
  const phrases = (detail.relatedPhrases ?? [])
    .flatMap((related) => lexicon.phrases.findByKey(related.phraseStableKey ?? '') ?? [])
    .map((phrase) => `${phrase.stress} ${previewPhrase(phrase)}`);

  const sections: DictionaryAiExplanationSection[] = [
    { title: '汉语', items: findSenses(word).map((sense) => sense.meaning) },
    { title: '词义解析', items: lexeme ? describeForms(word, lexeme, detail.grammarLabels ?? []) : [] },
    {
      title: '常用接格或固定搭配',
      items: phrases.length || !lexeme ? phrases : listPrepositionalForms(lexeme),
    },
    { title: '例句', items: examples.map(({ source, target }) => `${source} / ${target}`) },
    { title: '近义词及其辨析', items: listRelatives('synonym') },
    { title: '反义词', items: listRelatives('antonym') },
    { title: '拓展或关联词汇', items: [...listRelatives('aspect'), ...listRelatives('derivation')] },
  ];
  return {
    sections: sections.filter((section) => section.items.length > 0),
    senseExamples: examples.map(({ source, target = '' }) => ({ sourceText: source, targetText: target })),
  };
}

/** The forms that learners get wrong most. */
function describeForms(word: DictionaryWord, lexeme: Lexeme, labels: string[]): string[] {
  const find = (wanted: Partial<MorphTag>) => pickForms(lexeme.forms, wanted)[0];
  const forms = {
    单数二格: find({ POST: 'NOUN', CAse: 'gent', NMbr: 'sing' }),
    复数一格: find({ POST: 'NOUN', CAse: 'nomn', NMbr: 'plur' }),
    复数二格: find({ POST: 'NOUN', CAse: 'gent', NMbr: 'plur' }),
    я: find({ PErs: '1per', NMbr: 'sing' }),
    ты: find({ PErs: '2per', NMbr: 'sing', MOod: 'indc' }),
    они́: find({ PErs: '3per', NMbr: 'plur' }),
    过去时阴性: find({ TEns: 'past', GNdr: 'femn', MOod: 'indc' }),
    短尾阳性: find({ POST: 'ADJS', GNdr: 'masc' }),
    短尾阴性: find({ POST: 'ADJS', GNdr: 'femn' }),
    比较级: find({ POST: 'COMP' }),
  };
  const known = Object.entries(forms).flatMap(([name, form]) => (form ? `${name} ${form}` : []));
  return [
    ...(labels.length ? [`${word.stress}：${labels.join('，')}。`] : []),
    ...(known.length ? [`需要记住的形式：${known.join('，')}。`] : []),
  ];
}

function listPrepositionalForms({ tag, forms }: Lexeme): string[] {
  if (tag.POST !== 'NOUN') return [];
  const find = (CAse: string) => pickForms(forms, { CAse, loc2: undefined, gen2: undefined })[0];
  const [genitive, dative, prepositional = ''] = [find('gent'), find('datv'), find('loct')];
  const about = /^[аоуэи]/i.test(prepositional) ? 'об' : 'о';
  return [`без ${genitive}（二格）`, `благодаря́ ${dative}（三格）`, `${about} ${prepositional}（六格）`];
}
