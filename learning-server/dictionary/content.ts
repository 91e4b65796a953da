import fs from 'node:fs';
import path from 'node:path';
import { readFolderBlocks, splitHead, type ContentBlock } from '../contentText';

/** Written by the team; `content/README.md` explains the files. */
const CONTENT_FOLDER = path.join(__dirname, 'content');

export function readContentBlocks(folder: string): ContentBlock[] {
  return readFolderBlocks(path.join(CONTENT_FOLDER, folder));
}

/** The lines of one file; an indented line goes on with the one before it. */
export function readContentLines(fileName: string): string[] {
  const text = fs.readFileSync(path.join(CONTENT_FOLDER, fileName), 'utf8').normalize('NFC');
  return text
    .replace(/\n +/g, ' ')
    .split('\n')
    .filter((line) => line && !line.startsWith('#'));
}

/** Russian and Chinese. */
export type ExamplePair = { russian: string; chinese: string };
export type Sense = { meaning: string; examples: ExamplePair[] };

/** Lines that begin with "-" are meanings; the examples of each follow it. */
export function parseSenses(lines: string[]): Sense[] {
  const senses: Sense[] = [];
  for (const line of lines) {
    if (line.startsWith('- ')) senses.push({ meaning: line.slice(2).trim(), examples: [] });
    else senses.at(-1)?.examples.push(parseExample(line));
  }
  return senses;
}

function parseExample(line: string): ExamplePair {
  const [russian = '', chinese = ''] = splitHead(line);
  return { russian, chinese };
}
