import fs from 'node:fs';
import path from 'node:path';
import { decode } from 'jpeg-js';
import { splitHead } from '../contentText';

const FOLDER = path.join(__dirname, 'content/pictures');

/** How far a colour may stray, of 255, in a picture that was cropped and compressed anew. */
const COLOUR_TOLERANCE = 4;
/** So much of a printed page is paper, also where a headline fills it. Photographed paper is never as even. */
const PAPER_SHARE = 0.4;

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
  const pixels = readPixels(jpeg);
  return readSamplePictures().find(({ paper }) => measureShare(pixels, paper) > PAPER_SHARE);
}

/** Red, green, blue and opacity of each; none of a file that is no JPEG. */
function readPixels(jpeg: Buffer): Uint8Array {
  try {
    return decode(jpeg, { useTArray: true, maxResolutionInMP: 50, maxMemoryUsageInMB: 2048 }).data;
  } catch {
    return new Uint8Array();
  }
}

/** How much of the picture has the colour, such as #f6e2e2. */
function measureShare(pixels: Uint8Array, colour: string): number {
  const channels = [1, 3, 5].map((place) => parseInt(colour.slice(place, place + 2), 16));
  // Some of them tell enough.
  const step = 4 * Math.ceil(pixels.length / 400_000);
  let count = 0;
  for (let pixel = 0; pixel < pixels.length; pixel += step) {
    const isAlike = channels.every(
      (value, channel) => Math.abs(value - pixels[pixel + channel]!) <= COLOUR_TOLERANCE,
    );
    if (isAlike) count += 1;
  }
  return (step * count) / pixels.length;
}
