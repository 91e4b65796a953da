import fs from 'node:fs';
import path from 'node:path';

/** Lines that belong together: the first says what about, the others say it. */
export type ContentBlock = { head: string; lines: string[] };

/** All blocks of a folder's text files, in the order of their names. */
export function readFolderBlocks(folder: string): ContentBlock[] {
  const files = fs.readdirSync(folder).filter((name) => name.endsWith('.txt'));
  return files.sort().flatMap((name) => parseContentBlocks(fs.readFileSync(path.join(folder, name), 'utf8')));
}

/** Blocks are divided by empty lines; a line that begins with "#" is a note. */
export function parseContentBlocks(text: string): ContentBlock[] {
  return text
    .normalize('NFC')
    .split(/\n\s*\n/)
    .map((block) => block.split('\n').filter((line) => line.trim() && !line.startsWith('#')))
    .flatMap(([head, ...lines]) => (head ? [{ head: head.trim(), lines }] : []));
}

/** «кни́га | noun»: what stands between the strokes. */
export function splitHead(head: string): string[] {
  return head.split('|').map((part) => part.trim());
}
