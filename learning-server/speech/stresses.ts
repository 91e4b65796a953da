import fs from 'node:fs';
import path from 'node:path';
import { stripRussianStressMarks } from '../../src/contracts';

/** How a word may be stressed: the usual way first. */
type Stresses = { forms: string[]; genitive?: string };

let stresses: Map<string, Stresses> | undefined;

/** The words of `stresses.txt`, by their spelling. */
export function readStresses(): Map<string, Stresses> {
  if (stresses) return stresses;
  const text = fs.readFileSync(path.join(__dirname, 'stresses.txt'), 'utf8').normalize('NFC');
  const entries = text.replace(/^#.*$/gm, '').split(/\s+/).filter(Boolean);
  return (stresses = new Map(
    entries.map((entry) => {
      const forms = entry.split('/');
      const genitive = forms.find((form) => form.endsWith('*'))?.slice(0, -1);
      const plain = forms.map((form) => form.replace('*', ''));
      return [stripRussianStressMarks(plain[0] ?? ''), { forms: plain, genitive }];
    }),
  ));
}
