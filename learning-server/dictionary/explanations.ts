import type {
  DictionaryAiExplanation,
  DictionaryAiExplanationSection,
} from '../../src/dictionary/dictionaryRecords';
import { findSenses, readWordKey } from './articles';
import { readContentBlocks } from './content';
import type { Lexicon } from './phrases';
import type { DictionaryWord } from './words';
import { buildWordDetail } from './wordDetail';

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
      return { status: 'completed', content: { sections: await composeSections(lexicon, word) } };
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

async function composeSections(
  lexicon: Lexicon,
  word: DictionaryWord,
): Promise<DictionaryAiExplanationSection[]> {
  const { grammarLabels = [], relations = [], relatedPhrases = [] } = await buildWordDetail(lexicon, word);
  const senses = findSenses(word);
  const sections = [
    { title: '汉语', items: senses.map((sense) => sense.meaning) },
    {
      title: '词义解析',
      items: grammarLabels.length ? [`${word.stress}：${grammarLabels.join('，')}。`] : [],
    },
    {
      title: '常用接格或固定搭配',
      items: relatedPhrases.map((phrase) => `${phrase.text} ${phrase.definitionPreview}`),
    },
    {
      title: '例句',
      items: senses.flatMap((sense) =>
        sense.examples.map(({ russian, chinese }) => `${russian} / ${chinese}`),
      ),
    },
    {
      title: '拓展或关联词汇',
      items: relations.map((relation) => `${relation.targetLemma} ${relation.targetDefinitionPreview}`),
    },
  ];
  return sections.filter((section) => section.items.length > 0);
}
