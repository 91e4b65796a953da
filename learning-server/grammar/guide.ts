/*
 * Builds the list of grammar points from text files. `points.txt` gives the chapters and the order
 * of the titles, and the lessons folder gives a block of lines for each title, which is parsed
 * into rules, explanation, examples and questions. A lesson with a part missing throws instead of
 * being served. The finished list is kept in the module and shared by all callers, so nobody may
 * change it.
 */
import fs from 'node:fs';
import path from 'node:path';
import type {
  GrammarCategory,
  GrammarGuideExample,
  GrammarGuideQuizOption,
} from '../../src/dictionary/grammar/grammarGuideRecords';
import { parseContentBlocks, readFolderBlocks, splitHead } from '../contentText';

/** Written by the team; `content/README.md` explains the files. */
const CONTENT_FOLDER = path.join(__dirname, 'content');
const LESSONS_FOLDER = path.join(CONTENT_FOLDER, 'lessons');

export type GuideQuestion = {
  questionId: string;
  prompt: string;
  options: GrammarGuideQuizOption[];
  /**
   * The same object as the one among `options`.
   */
  correctOption: GrammarGuideQuizOption;
  answerExplanation: string;
};

type Lesson = {
  coreRules: string;
  explanation: string;
  examples: GrammarGuideExample[];
  questions: GuideQuestion[];
};

export type GuidePoint = Lesson & {
  id: string;
  code: string;
  chapter: string;
  category: GrammarCategory;
  title: string;
};

/**
 * Set only after every lesson has parsed, so a failed read leaves nothing behind.
 */
let points: GuidePoint[] | undefined;

/** Every point in the order of the guide. */
export function readGuide(): GuidePoint[] {
  if (points) return points;
  // A block's head must equal the trimmed title exactly; of two blocks with the same head the
  // later one wins.
  const lessons = new Map(readFolderBlocks(LESSONS_FOLDER).map(({ head, lines }) => [head, lines]));
  const chapters = parseContentBlocks(fs.readFileSync(path.join(CONTENT_FOLDER, 'points.txt'), 'utf8'));
  return (points = chapters.flatMap(({ head, lines }, chapterIndex) => {
    const [chapter = '', category = ''] = splitHead(head);
    return lines.map((line, index): GuidePoint => {
      const title = line.trim();
      // The third title of the second chapter gets the code 2.3 and the id grammar-2-3. Moving a
      // title therefore changes its id and those of its questions.
      const code = `${chapterIndex + 1}.${index + 1}`;
      const id = `grammar-${chapterIndex + 1}-${index + 1}`;
      // A title without a block parses as an empty lesson, so the check below reports all its
      // parts.
      const lesson = parseLesson(id, lessons.get(title) ?? []);
      const missing = listMissingParts(lesson);
      if (missing.length) {
        throw new Error(`The lesson "${title}" lacks ${missing.join(', ')}: write it in ${LESSONS_FOLDER}`);
      }
      return { id, code, chapter, category: category as GrammarCategory, title, ...lesson };
    });
  }));
}

/** What a learner would miss; the server doesn't start without it. */
function listMissingParts({ coreRules, explanation, examples, questions }: Lesson): string[] {
  // Texts and lists alike are missing when their length is 0.
  const parts = { rules: coreRules, 'an explanation': explanation, examples, questions };
  const missing = Object.entries(parts).flatMap(([name, part]) => (part.length ? [] : name));
  const unsolved = questions.filter(({ correctOption }) => !correctOption);
  return [...missing, ...unsolved.map(({ prompt }) => `a right answer to "${prompt}"`)];
}

function parseLesson(pointId: string, lines: string[]): Lesson {
  // The split keeps the "? " at the start of each question. Whatever comes first is the body, so a
  // question needs a line before it.
  const [body = [], ...questions] = lines
    .join('\n')
    .split(/\n(?=\? )/)
    .map((part) => part.split('\n'));
  return {
    coreRules: body.filter((line) => /^\d+\. /.test(line)).join('\n'),
    explanation: readMarked(body, '> ').join('\n'),
    examples: body
      .filter((line) => line.includes(' | '))
      .map((line, index) => {
        const [russianText = '', chineseText = '', analysis = ''] = splitHead(line);
        return { sortOrder: index + 1, russianText, chineseText, analysis };
      }),
    questions: questions.map((question, index) => parseQuestion(`${pointId}-${index + 1}`, question)),
  };
}

function parseQuestion(questionId: string, lines: string[]): GuideQuestion {
  const options = lines
    .filter((line) => /^[+-] /.test(line))
    .map((line, index) => {
      const optionKey = 'ABCD'.charAt(index);
      // The second option of grammar-2-3-1 becomes grammar-2-3-1-B, whichever mark it has.
      return { optionId: `${questionId}-${optionKey}`, optionKey, text: line.slice(2) };
    });
  // The right option is found again by its text. Without a "+ " line it is undefined despite the
  // `!` below, which `listMissingParts` looks for.
  const [correctText] = readMarked(lines, '+ ');
  return {
    questionId,
    prompt: readMarked(lines, '? ').join('\n'),
    options,
    correctOption: options.find(({ text }) => text === correctText)!,
    answerExplanation: readMarked(lines, '= ').join('\n'),
  };
}

function readMarked(lines: string[], mark: string): string[] {
  return lines.filter((line) => line.startsWith(mark)).map((line) => line.slice(mark.length));
}
