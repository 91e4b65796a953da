import fs from 'node:fs';
import path from 'node:path';
import {
  createExamPaperPracticeCategoryKey,
  QUESTION_CONTENT_CATEGORY_LABELS,
  type ExamPaperCatalogType,
  type ExamPaperPracticeCategoryKey,
  type QuestionContentCategory,
} from '../../src/contracts';
import { parseContentBlocks, splitHead } from '../contentText';
import { parseUnits, POOLS, type PoolName, type PoolUnit } from './pools';

/** `content/README.md` explains the files. */
const CONTENT_FOLDER = path.join(__dirname, 'content');

export type PaperGroup = PoolUnit & { id: string; paper: Paper; category: QuestionContentCategory };

type PaperCategory = {
  key: ExamPaperPracticeCategoryKey;
  label: string;
  category: QuestionContentCategory;
  groups: PaperGroup[];
};

export type Paper = {
  id: string;
  title: string;
  description: string;
  types: ExamPaperCatalogType[];
  tags: string[];
  categories: PaperCategory[];
};

type PaperHead = Pick<Paper, 'id' | 'title' | 'description' | 'types' | 'tags'>;
type PaperPart = { label: string; pool: PoolName; units: ((id: string) => PoolUnit)[] };

export const listGroups = ({ categories }: Paper) => categories.flatMap(({ groups }) => groups);

/** Only where a paper has nothing but single questions can a learner say how many make a lesson. */
export function canCustomizeLessons({ categories }: Paper): boolean {
  return categories.every(({ category }) => category === 'grammar');
}

export function countQuestions(groups: PaperGroup[]): number {
  return groups.reduce((count, { questions }) => count + questions.length, 0);
}

/** All papers, in the order of the catalogue. */
export function readPapers(): Paper[] {
  const takeUnits = openPools();
  const blocks = parseContentBlocks(fs.readFileSync(path.join(CONTENT_FOLDER, 'papers.txt'), 'utf8'));
  return blocks.map(({ head, lines }, place) => {
    const rows = [head, ...lines].map((line) => line.split(/: (.*)/s) as [name: string, value: string]);
    const { title = '', types = '', tags = '', about = '', silent } = Object.fromEntries(rows);
    const parts = rows
      .filter(([name]) => !['title', 'types', 'tags', 'about', 'silent'].includes(name))
      .flatMap(([label, sources]) =>
        sources.split(', ').map((source): PaperPart => {
          const [pool, level, count] = source.split(' ') as [PoolName, string, string];
          return { label, pool, units: takeUnits(pool, level, Number(count)) };
        }),
      );
    const fields = { id: `paper-${place + 1}`, title, description: about, tags: tags.split(', ') };
    const paper = composePaper({ ...fields, types: types.split(', ') as ExamPaperCatalogType[] }, parts);
    const silentGroup = listGroups(paper)[Number(silent) - 1];
    if (silentGroup) silentGroup.script = [];
    return paper;
  });
}

/** A paper of the given units; parts of one name make one practice category. */
export function composePaper(head: PaperHead, parts: PaperPart[]): Paper {
  const paper: Paper = { ...head, categories: [] };
  let groupCount = 0;
  for (const { label, pool, units } of parts) {
    const { category } = POOLS[pool];
    const customLabel = label === QUESTION_CONTENT_CATEGORY_LABELS[category] ? null : label;
    const key = createExamPaperPracticeCategoryKey(category, customLabel);
    let part = paper.categories.find((each) => each.key === key);
    if (!part) paper.categories.push((part = { key, label, category, groups: [] }));

    for (const buildUnit of units) {
      const id = `${paper.id}-${(groupCount += 1)}`;
      const unit = buildUnit(id);
      const instructions = readInstructions()[pool] ?? null;
      part.groups.push({ ...unit, id, paper, category, material: { ...unit.material, instructions } });
    }
  }
  return paper;
}

let instructionsByPool: Record<string, string> | undefined;

function readInstructions(): Record<string, string> {
  return (instructionsByPool ??= Object.fromEntries(
    fs
      .readFileSync(path.join(CONTENT_FOLDER, 'instructions.txt'), 'utf8')
      .split('\n')
      .filter((line) => line && !line.startsWith('#'))
      .map(splitHead),
  ));
}

/** Hands out units where the last paper stopped, and begins again after the last one. */
function openPools() {
  const pools = new Map<string, { units: PaperPart['units']; taken: number }>();
  return (pool: PoolName, level: string, count: number) => {
    const file = path.join(CONTENT_FOLDER, pool, `${level}.txt`);
    const opened = pools.get(file) ?? { units: parseUnits(pool, fs.readFileSync(file, 'utf8')), taken: 0 };
    pools.set(file, { ...opened, taken: opened.taken + count });
    return Array.from(
      { length: count },
      (_, place) => opened.units[(opened.taken + place) % opened.units.length]!,
    );
  };
}
