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

let points: GuidePoint[] | undefined;

/** Every point in the order of the guide. */
export function readGuide(): GuidePoint[] {
  if (points) return points;
  const lessons = new Map(readFolderBlocks(LESSONS_FOLDER).map(({ head, lines }) => [head, lines]));
  const chapters = parseContentBlocks(fs.readFileSync(path.join(CONTENT_FOLDER, 'points.txt'), 'utf8'));
  return (points = chapters.flatMap(({ head, lines }, chapterIndex) => {
    const [chapter = '', category = ''] = splitHead(head);
    return lines.map((line, index): GuidePoint => {
      const [title = '', gist = ''] = splitHead(line);
      const code = `${chapterIndex + 1}.${index + 1}`;
      const id = `grammar-${chapterIndex + 1}-${index + 1}`;
      const lesson = lessons.get(title);
      return {
        id,
        code,
        chapter,
        category: category as GrammarCategory,
        title,
        ...(lesson ? parseLesson(id, lesson) : buildShortLesson(gist)),
      };
    });
  }));
}

/** For a point whose lesson is still to be written. */
function buildShortLesson(gist: string): Lesson {
  return {
    coreRules: gist,
    explanation: '这一节的详细讲解、例句和练习正在编写中。',
    examples: [],
    questions: [],
  };
}

function parseLesson(pointId: string, lines: string[]): Lesson {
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
      return { optionId: `${questionId}-${optionKey}`, optionKey, text: line.slice(2) };
    });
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
