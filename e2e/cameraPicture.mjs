import { Buffer } from 'node:buffer';
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import path from 'node:path';

const WIDTH = 640;
const HEIGHT = 480;

/** Four quarters, each of one colour. Tests read them too. */
const CAMERA_COLOURS = JSON.parse(readFileSync(new URL('cameraColours.json', import.meta.url), 'utf8'));

/** Writes the film that Chromium takes in place of a camera, and gives its path. */
export function writeCameraPicture() {
  const file = path.resolve('.cache/camera.y4m');
  if (existsSync(file)) return file;
  const planes = [0, 1, 2].map((plane) => {
    const scale = plane === 0 ? 1 : 2;
    const width = WIDTH / scale;
    return Buffer.from(
      Array.from({ length: (width * HEIGHT) / scale }, (_, place) => {
        const isLeft = place % width < width / 2;
        const isTop = place < (width * HEIGHT) / scale / 2;
        const { topLeft, topRight, bottomLeft, bottomRight } = CAMERA_COLOURS;
        const quarter = isTop ? (isLeft ? topLeft : topRight) : isLeft ? bottomLeft : bottomRight;
        return quarter.yuv[plane];
      }),
    );
  });
  const head = `YUV4MPEG2 W${WIDTH} H${HEIGHT} F10:1 Ip A1:1 C420jpeg\nFRAME\n`;
  mkdirSync(path.dirname(file), { recursive: true });
  // Runs side by side may be writing it too.
  writeFileSync(`${file}.${process.pid}`, Buffer.concat([Buffer.from(head), ...planes]));
  renameSync(`${file}.${process.pid}`, file);
  return file;
}
