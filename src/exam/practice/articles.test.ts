import type { ExamPaperQuestion } from '../examPaperRecords';
import { buildClozeArticle, buildWordFormationArticle } from './articles';
import {
  indentExerciseParagraphs,
  parseTranslationArticleSegments,
  tokenizeInlineFillBlankTemplate,
} from './inlineTemplate';

const choice = (prompt: string): ExamPaperQuestion => ({ id: prompt, questionType: 'choice', prompt });

test.each([
  {
    text: 'Это (1)____ и мама（2）＿＿.',
    prompts: ['第1空', '第 2 空'],
    template: 'Это {{blank:1}} и мама{{blank:2}}.',
    because: 'brackets and lines may be full-width',
  },
  { text: 'Это (1)_ дом.', prompts: ['第1空'], because: 'a single line is no gap' },
  {
    text: '(1)__ (3)__ (1)__',
    prompts: ['第1空'],
    template: '{{blank:1}} (3)__ (1)__',
    because: 'other numbers, and repeated ones, are text',
  },
  { text: '(1)__', prompts: ['第01空'], because: 'numbers compare as they are written' },
  { text: '(1)__', prompts: ['第1空', '第2空'], because: 'a question has lost its gap' },
  { text: '(1)__', prompts: ['第1空', '第 1 空'], because: 'two questions want one gap' },
  { text: '(1)__ и (2)__', prompts: ['第1空', 'Что?'], because: 'a question stands below the text' },
  { text: null, prompts: ['第1空'], because: 'there is no text' },
])('a cloze text: $because', ({ text, prompts, template }) => {
  expect(buildClozeArticle(text, prompts.map(choice))?.template).toBe(template);
});

const fillBlank = (key: string, placeholder?: string): ExamPaperQuestion => ({
  id: `q${key}`,
  questionType: 'fill_blank',
  prompt: ' читать ',
  blanks: [{ id: `b${key}`, key, ordinal: 1, placeholder }],
});

test.each([
  { text: 'Я ..... (1. читать) книгу.', keys: ['1'], template: 'Я {{blank:1}} книгу.' },
  { text: 'Я … (1. читать) книгу.', keys: ['1'], because: 'an ellipsis is no gap' },
  {
    text: 'Я ..... (1 . читать) книгу.',
    keys: ['1'],
    because: 'the number and its full stop belong together',
  },
  { text: '{{blank:1}} ... (2. идти)', keys: ['1', '2'], template: '{{blank:1}} {{blank:2}}' },
  { text: '... (1a. быть) ... (1.. жить)', keys: ['1.'], template: '... (1a. быть) {{blank:1.}}' },
  { text: '... (1. раз) ... ($&. два)', keys: ['$&'], template: '... (1. раз) {{blank:$&}}' },
])('a text for word formation: $text', ({ text, keys, template }) => {
  expect(
    buildWordFormationArticle(
      text,
      keys.map((key) => fillBlank(key)),
    )?.template,
  ).toBe(template);
});

test('a gap without a hint of its own shows the word that is asked for', () => {
  const text = '... (1. а) ... (2. б)';
  const article = buildWordFormationArticle(text, [fillBlank('1', ' форма '), fillBlank('2', ' ')]);
  expect(article?.blanks.map(({ placeholder }) => placeholder)).toEqual(['форма', 'читать']);
  expect(article?.questionIdByBlankId).toEqual({ b1: 'q1', b2: 'q2' });
});

test('a template is cut into words and gaps, and loses nothing', () => {
  expect(tokenizeInlineFillBlankTemplate(' A  {{blank:1}}B {{blank:}}')).toEqual([
    { type: 'text', value: ' ' },
    { type: 'text', value: 'A  ' },
    { type: 'blank', key: '1' },
    { type: 'text', value: 'B ' },
    { type: 'text', value: '{{blank:}}' },
  ]);
});

test.each([
  { text: 'a【【【b】】】c', segments: ['a', '*b', 'c'] },
  { text: 'a【【【】】】【【【b', segments: ['a', '【【【b'] },
])('$text: what is to be translated is bold', ({ text, segments }) => {
  const shown = parseTranslationArticleSegments(text).map(
    (segment) => (segment.bold ? '*' : '') + segment.text,
  );
  expect(shown).toEqual(segments);
});

test('paragraphs are indented once, empty lines never', () => {
  const indented = '\u3000\u3000abc\n\n\u3000\u3000def';
  expect(indentExerciseParagraphs('  abc\n\n def')).toBe(indented);
  expect(indentExerciseParagraphs(indented)).toBe(indented);
});
