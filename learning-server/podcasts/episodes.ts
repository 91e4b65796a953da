import fs from 'node:fs';
import path from 'node:path';
import type { SpeechPiece } from '../speech/recordSpeech';

type EpisodeLine = { russian: string; chinese: string };

export type Episode = {
  id: string;
  title: string;
  chineseTitle: string;
  publishedAt: string;
  /** What is heard: voices, music and silence. */
  script: SpeechPiece[];
  /** What each voice says, in order. */
  lines: EpisodeLine[];
  studyWords: { word: string; definition: string }[];
};

const DAY_MS = 86_400_000;
const PAUSE_MS = 1500;
const VOWEL = /[аеёиоуыэюя]/gi;
/** Right to a tenth. */
const VOWEL_LASTS_MS = 315;

/** «уже [уже́]»: the word as it is written, then as it is said. */
const SPOKEN_FORM = /[\p{L}-]+ \[([^\]]+)\]/gu;

/** The episodes of a folder, the newest first. The format is described beside them. */
export function readEpisodes(folder: string): Episode[] {
  return fs
    .readdirSync(folder)
    .filter((name) => name.endsWith('.txt'))
    .map((name) => parseEpisode(name.replace('.txt', ''), fs.readFileSync(path.join(folder, name), 'utf8')))
    .sort((a, b) => b.publishedAt.localeCompare(a.publishedAt));
}

function parseEpisode(id: string, text: string): Episode {
  const [head = [], speakers = [], lines = [], words = []] = text
    .normalize('NFC')
    .trim()
    .split(/\n\n/)
    .map((block) => block.split('\n'));
  const { title, chineseTitle, daysAgo } = readPairs(head);
  const voices = readPairs(speakers);
  const said = lines.filter((line) => !line.startsWith('*')).map(readLine);
  return {
    id,
    title: title ?? '',
    chineseTitle: chineseTitle ?? '',
    publishedAt: new Date(Date.now() - Number(daysAgo) * DAY_MS).toISOString(),
    script: lines.map((line): SpeechPiece => {
      if (line === '* music') return { tune: true };
      if (line === '* pause') return { silenceMs: PAUSE_MS };
      const { speaker, russian } = readLine(line);
      const voice = voices[speaker]?.replace(', ', ' ') as Extract<SpeechPiece, { text: string }>['voice'];
      return { voice, text: russian.replace(SPOKEN_FORM, '$1') };
    }),
    lines: said.map(({ russian, chinese }) => ({ russian: russian.replace(/ \[[^\]]+\]/g, ''), chinese })),
    studyWords: words.map((line) => {
      const [word = '', ...definition] = line.split(' | ');
      return { word, definition: definition.join(' ') };
    }),
  };
}

/** Lines "name: value". */
function readPairs(lines: string[]): Record<string, string | undefined> {
  return Object.fromEntries(lines.map((line) => line.split(/: (.*)/s)));
}

/** «Вэй: Алло? | 喂？» */
function readLine(line: string): EpisodeLine & { speaker: string } {
  const [, speaker = '', russian = '', chinese = ''] = /^(.*?): (.*) \| (.*)$/.exec(line) ?? [];
  return { speaker, russian, chinese };
}

/** How long an episode will be that nobody has spoken yet. */
export function estimateDurationMs({ lines }: Episode): number {
  const vowels = lines.reduce((count, { russian }) => count + (russian.match(VOWEL)?.length ?? 0), 0);
  return vowels * VOWEL_LASTS_MS;
}
