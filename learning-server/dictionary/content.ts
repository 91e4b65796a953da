import fs from 'node:fs';
import path from 'node:path';

/** Written by the team; `content/README.md` explains the files. */
const CONTENT_FOLDER = path.join(__dirname, 'content');

/** Lines that belong together: the first says what about, the others say it. */
export type ContentBlock = { head: string; lines: string[] };

export function readContentBlocks(folder: string): ContentBlock[] {
  const directory = path.join(CONTENT_FOLDER, folder);
  const files = fs.readdirSync(directory).filter((name) => name.endsWith('.txt'));
  return files
    .sort()
    .flatMap((name) => parseContentBlocks(fs.readFileSync(path.join(directory, name), 'utf8')));
}

export function parseContentBlocks(text: string): ContentBlock[] {
  return text
    .normalize('NFC')
    .split(/\n\s*\n/)
    .map((block) => block.split('\n').filter((line) => line.trim() && !line.startsWith('#')))
    .flatMap(([head, ...lines]) => (head ? [{ head: head.trim(), lines }] : []));
}

/** The lines of one file; an indented line goes on with the one before it. */
export function readContentLines(fileName: string): string[] {
  const text = fs.readFileSync(path.join(CONTENT_FOLDER, fileName), 'utf8').normalize('NFC');
  return text
    .replace(/\n +/g, ' ')
    .split('\n')
    .filter((line) => line && !line.startsWith('#'));
}

/** «кни́га | noun»: the word with its stress, and its part of speech. */
export function splitHead(head: string): string[] {
  return head.split('|').map((part) => part.trim());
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
