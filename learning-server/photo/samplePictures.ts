import fs from 'node:fs';
import path from 'node:path';
import { decode } from 'jpeg-js';
import { splitHead } from '../contentText';

const FOLDER = path.join(__dirname, 'content/pictures');

/** How far a colour may stray, of 255, in a picture that was cropped and compressed anew. */
const COLOUR_TOLERANCE = 8;

export type SamplePicture = {
  /** Of its files. */
  key: string;
  /** What it shows, in Chinese. */
  name: string;
  /** No two have the same: the picture is known by it. */
  paper: string;
  /** As printed, with empty lines. */
  lines: { russian: string; chinese: string }[];
};

let pictures: SamplePicture[] | undefined;

export function readSamplePictures(): SamplePicture[] {
  return (pictures ??= fs
    .readdirSync(FOLDER)
    .filter((file) => file.endsWith('.txt'))
    .map((file) => {
      const text = fs.readFileSync(path.join(FOLDER, file), 'utf8').normalize('NFC').trimEnd();
      const [name = '', paper = '', ...lines] = text.split('\n');
      return {
        key: path.parse(file).name,
        name: name.replace('name: ', ''),
        paper: paper.replace('paper: ', ''),
        lines: lines.map((line) => {
          const [russian = '', chinese = ''] = splitHead(line);
          return { russian, chinese };
        }),
      };
    }));
}

/** The sample that a JPEG shows, or a part of; by nothing but the colour of its paper. */
export function recognizeSamplePicture(jpeg: Buffer): SamplePicture | undefined {
  const paper = measureCommonestColour(jpeg);
  return readSamplePictures().find((picture) =>
    paper?.every((value, channel) => {
      const expected = parseInt(picture.paper.slice(1 + 2 * channel, 3 + 2 * channel), 16);
      return Math.abs(value - expected) <= COLOUR_TOLERANCE;
    }),
  );
}

/** Of each channel the middle value: more than half of a printed page is paper. */
function measureCommonestColour(jpeg: Buffer): number[] | undefined {
  let pixels: Uint8Array;
  try {
    pixels = decode(jpeg, { useTArray: true, maxMemoryUsageInMB: 2048 }).data;
  } catch {
    return undefined;
  }
  return [0, 1, 2].map((channel) => {
    const values = pixels.filter((_, place) => place % 4 === channel).sort();
    return values[values.length >> 1] ?? 0;
  });
}
