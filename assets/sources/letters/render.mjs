/**
 * Draws the letters of strokes.json:
 *   node render.mjs sheet              dist/alphabet.png, every letter with numbered strokes and arrows
 *   node render.mjs gifs [letters]     assets/gif/<name>.gif, capital and small letter being written
 *   node render.mjs outlines           assets/letterOutlines.json, the contours to trace
 * Needs: npm install --no-save @napi-rs/canvas@1.2.1 omggif@1.0.10 clipper-lib@6.4.2
 */
/* eslint-disable import/no-unresolved -- The packages are installed when a letter is to be changed. */
import { Buffer } from 'node:buffer';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { createCanvas } from '@napi-rs/canvas';
import clipper from 'clipper-lib';
import omggif from 'omggif';

const ROOT = new URL('../../../', import.meta.url);
const inRoot = (name) => new URL(name, ROOT);
const copybook = JSON.parse(readFileSync(new URL('strokes.json', import.meta.url), 'utf8'));

/** The capitals in alphabetical order, with the names of their animations. */
const CAPITALS = [...'АБВГДЕЁЖЗИЙКЛМНОПРСТУФХЦЧШЩЪЫЬЭЮЯ'];
const GIF_NAMES = [
  ...['01_A', '02_B', '03_V', '04_G', '05_D', '06_E', '07_YO', '08_ZH', '09_Z', '10_I', '11_I_SHORT'],
  ...['12_K', '13_L', '14_M', '15_N', '16_O', '17_P', '18_R', '19_S', '20_T', '21_U', '22_F', '23_KH'],
  ...['24_TS', '25_CH', '26_SH', '27_SHCH', '28_HARD_SIGN', '29_Y', '30_SOFT_SIGN', '31_E', '32_YU', '33_YA'],
];

const PAPER = '#ffffff';
const RULE = '#d4e9e2';
const GUIDE = '#ded8cf';
const INK = '#1e3932';
const PEN_TIP = '#cba258';
const MARK = '#c2410c';

// --- Strokes ---

const distance = (a, b) => Math.hypot(a.x - b.x, a.y - b.y);

/** The strokes of a letter as points so close that they pass for the curve, each with its way from the start. */
function readStrokes(letter) {
  return copybook.letters[letter].map((pathData) => {
    const numbers = pathData.match(/-?[\d.]+/g).map(Number);
    const points = [{ x: numbers[0], y: numbers[1], way: 0 }];
    for (let at = 0; at + 7 < numbers.length; at += 6) {
      for (let step = 1; step <= 32; step++) {
        const [t, u] = [step / 32, 1 - step / 32];
        const on = (axis) => {
          const [a, b, c, d] = [0, 2, 4, 6].map((i) => numbers[at + axis + i]);
          return a * u ** 3 + 3 * b * t * u ** 2 + 3 * c * t ** 2 * u + d * t ** 3;
        };
        const point = { x: on(0), y: on(1) };
        points.push({ ...point, way: points.at(-1).way + distance(point, points.at(-1)) });
      }
    }
    return points;
  });
}

/** The stroke up to some way from its start, its last point lying exactly there. */
function cutStroke(points, way) {
  const next = points.findIndex((point) => point.way > way);
  if (next < 1) return next ? points : points.slice(0, 1);
  const [a, b] = [points[next - 1], points[next]];
  const part = (way - a.way) / (b.way - a.way);
  return [...points.slice(0, next), { x: a.x + (b.x - a.x) * part, y: a.y + (b.y - a.y) * part, way }];
}

function measure(strokes) {
  const [xs, ys] = [strokes.flat().map(({ x }) => x), strokes.flat().map(({ y }) => y)];
  return { left: Math.min(...xs), right: Math.max(...xs), top: Math.min(...ys), bottom: Math.max(...ys) };
}

/** Capital and small letter side by side, the pair centred on x = 0. */
function readPair(capital) {
  const pair = [capital, capital.toLocaleLowerCase('ru')].map(readStrokes);
  const [large, small] = pair.map(measure);
  const gap = 45;
  const width = large.right - large.left + gap + small.right - small.left;
  const shifts = [-width / 2 - large.left, width / 2 - small.right];
  return pair.map((strokes, i) =>
    strokes.map((points) => points.map((point) => ({ ...point, x: point.x + shifts[i] }))),
  );
}

// --- Drawing ---

function drawStroke(g, points, color, width = copybook.penWidth) {
  Object.assign(g, { strokeStyle: color, lineWidth: width, lineCap: 'round', lineJoin: 'round' });
  g.beginPath();
  for (const { x, y } of points) g.lineTo(x, y);
  if (points.length === 1) g.lineTo(points[0].x + 0.01, points[0].y);
  g.stroke();
}

function drawRules(g, width, heights) {
  g.fillStyle = RULE;
  for (const y of heights) g.fillRect(-width / 2, y - 0.75, width, 1.5);
}

function drawSheet() {
  const { baseline, xHeight, ascender, descender } = copybook;
  const [columns, width, height, scale] = [6, 640, 400, 0.8];
  const canvas = createCanvas(columns * width * scale, Math.ceil(CAPITALS.length / columns) * height * scale);
  const g = canvas.getContext('2d');
  g.fillStyle = PAPER;
  g.fillRect(0, 0, canvas.width, canvas.height);
  g.scale(scale, scale);
  CAPITALS.forEach((capital, i) => {
    g.save();
    g.translate(((i % columns) + 0.5) * width, Math.floor(i / columns) * height + 268);
    drawRules(g, width, [ascender, xHeight, baseline, descender]);
    for (const strokes of readPair(capital)) {
      for (const points of strokes) drawStroke(g, points, INK);
      drawArrows(g, strokes);
      drawNumbers(g, strokes);
    }
    g.restore();
  });
  mkdirSync(inRoot('dist/'), { recursive: true });
  writeFileSync(inRoot('dist/alphabet.png'), canvas.toBuffer('image/png'));
}

function drawArrows(g, strokes) {
  const heads = [];
  for (const points of strokes) {
    const end = points.at(-1).way;
    for (let way = Math.min(42, end * 0.6); way + 8 < end; way += 95) {
      const [tail, head] = [cutStroke(points, way - 8).at(-1), cutStroke(points, way + 8).at(-1)];
      if (heads.some((other) => distance(other, head) < 20)) continue;
      heads.push(head);
      const [x, y] = [(head.y - tail.y) / 2, (tail.x - head.x) / 2];
      g.fillStyle = MARK;
      g.beginPath();
      g.moveTo(head.x, head.y);
      g.lineTo(tail.x + x, tail.y + y);
      g.lineTo(tail.x - x, tail.y - y);
      g.fill();
    }
  }
}

/** Each number stands beside the start of its stroke, where it covers little, rather outside the letter than in it. */
function drawNumbers(g, strokes) {
  const numbers = [];
  const { left, right, top, bottom } = measure(strokes);
  const middle = { x: (left + right) / 2, y: (top + bottom) / 2 };
  Object.assign(g, { font: 'bold 17px sans-serif', textAlign: 'center', textBaseline: 'middle' });
  strokes.forEach(([start], order) => {
    const places = Array.from({ length: 16 }, (_, i) => (i * Math.PI) / 8).map((angle) => {
      const place = { x: start.x + 18 * Math.cos(angle), y: start.y + 18 * Math.sin(angle) };
      const room = Math.min(
        ...strokes.flat().map((point) => distance(point, place)),
        ...numbers.map((number) => distance(number, place) - 9),
        15,
      );
      return { ...place, merit: 10 * room + distance(place, middle) };
    });
    const best = places.reduce((a, b) => (b.merit > a.merit ? b : a));
    numbers.push(best);
    g.fillStyle = MARK;
    g.beginPath();
    g.arc(best.x, best.y, 11, 0, 2 * Math.PI);
    g.fill();
    g.fillStyle = PAPER;
    g.fillText(String(order + 1), best.x, best.y + 1);
  });
}

// --- Animations ---

/** Every letter lies within the middle 70 % of the height, so a frame may cut the picture above and below. */
const GIF = { width: 640, height: 320, scale: 0.7, frameMs: 40, unitsPerSecond: 330 };

/** The moments of writing: the strokes that stand, the part of the next one that is drawn, and for how long. */
function* writePair(pair) {
  const written = [];
  for (const strokes of pair) {
    for (const points of strokes) {
      const way = points.at(-1).way;
      const frames = Math.ceil((way / GIF.unitsPerSecond + 0.2) * (1000 / GIF.frameMs));
      for (let frame = 0; frame < frames; frame++) {
        yield { written, current: cutStroke(points, way * easePen(frame / frames, way)), ms: GIF.frameMs };
      }
      yield { written, current: points, ms: 160 };
      written.push(points);
    }
    yield { written, current: [], ms: strokes === pair[0] ? 400 : 2000 };
  }
}

/** The pen starts and stops softly and keeps an even pace between. */
function easePen(time, way) {
  const soft = Math.min(0.5, 60 / way);
  if (time > 0.5) return 1 - easePen(1 - time, way);
  return (time < soft ? time ** 2 / (2 * soft) : time - soft / 2) / (1 - soft);
}

function animatePair(capital) {
  const pair = readPair(capital);
  const { top, bottom } = measure(pair.flat());
  const g = createCanvas(GIF.width, GIF.height).getContext('2d');
  g.translate(GIF.width / 2, GIF.height / 2);
  g.scale(GIF.scale, GIF.scale);
  g.translate(0, -(top + bottom) / 2);
  const frames = [];
  for (const { written, current, ms } of writePair(pair)) {
    g.fillStyle = PAPER;
    g.fillRect(-GIF.width, -GIF.height * 2, GIF.width * 2, GIF.height * 4);
    drawRules(g, GIF.width * 2, [copybook.xHeight, copybook.baseline]);
    for (const points of pair.flat()) drawStroke(g, points, GUIDE);
    for (const points of [...written, current]) drawStroke(g, points, INK);
    drawStroke(g, current.slice(-1), PEN_TIP, copybook.penWidth * 1.9);
    frames.push({ pixels: toPaletteIndexes(g.getImageData(0, 0, GIF.width, GIF.height).data), ms });
  }
  return encodeGif(frames);
}

/** The colours of the drawing and the steps between any two of them, for soft edges. */
const PALETTE = [PAPER, RULE, GUIDE, INK, PEN_TIP]
  .map((color) => [1, 3, 5].map((at) => parseInt(color.slice(at, at + 2), 16)))
  .flatMap((from, i, pure) => [
    from,
    ...pure
      .slice(i + 1)
      .flatMap((to) => [1, 2, 3, 4, 5].map((step) => from.map((v, c) => v + ((to[c] - v) * step) / 6))),
  ])
  .map((color) => color.map(Math.round));
const nearestInPalette = new Map();

function toPaletteIndexes(data) {
  const pixels = new Uint8Array(data.length / 4);
  for (let i = 0; i < pixels.length; i++) {
    const color = (data[4 * i] << 16) | (data[4 * i + 1] << 8) | data[4 * i + 2];
    if (!nearestInPalette.has(color)) nearestInPalette.set(color, findNearest(color));
    pixels[i] = nearestInPalette.get(color);
  }
  return pixels;
}

function findNearest(color) {
  const channels = [color >> 16, (color >> 8) & 255, color & 255];
  const off = PALETTE.map((other) => Math.hypot(...other.map((value, c) => value - channels[c])));
  return off.indexOf(Math.min(...off));
}

/** Each frame holds only the rectangle that differs from the one before: that keeps the files small. */
function encodeGif(frames) {
  const { width, height } = GIF;
  const parts = [{ left: 0, top: 0, right: width - 1, bottom: height - 1, ...frames[0] }];
  for (let i = 1; i < frames.length; i++) {
    const changed = { left: width, top: height, right: -1, bottom: -1, ...frames[i] };
    for (let at = 0; at < width * height; at++) {
      if (frames[i].pixels[at] === frames[i - 1].pixels[at]) continue;
      const [x, y] = [at % width, Math.floor(at / width)];
      changed.left = Math.min(changed.left, x);
      changed.right = Math.max(changed.right, x);
      changed.top = Math.min(changed.top, y);
      changed.bottom = Math.max(changed.bottom, y);
    }
    if (changed.right < 0) parts.at(-1).ms += changed.ms;
    else parts.push(changed);
  }
  const palette = Array.from({ length: 64 }, (_, i) =>
    (PALETTE[i] ?? [0, 0, 0]).reduce((sum, value) => sum * 256 + value),
  );
  const bytes = Buffer.alloc(width * height * 4);
  const gif = new omggif.GifWriter(bytes, width, height, { palette, loop: 0 });
  for (const { left, top, right, bottom, pixels, ms } of parts) {
    const inside = pixels.filter((_, at) => {
      const [x, y] = [at % width, Math.floor(at / width)];
      return x >= left && x <= right && y >= top && y <= bottom;
    });
    gif.addFrame(left, top, right - left + 1, bottom - top + 1, inside, { delay: Math.round(ms / 10) });
  }
  return bytes.subarray(0, gif.end());
}

function writeGifs(wanted) {
  mkdirSync(inRoot('assets/gif/'), { recursive: true });
  CAPITALS.forEach((capital, i) => {
    if (wanted && !wanted.toLocaleUpperCase('ru').includes(capital)) return;
    writeFileSync(inRoot(`assets/gif/${GIF_NAMES[i]}.gif`), animatePair(capital));
  });
}

// --- Outlines ---

const OUTLINE = { box: 256, size: 200, penWidth: 4, cornerRadius: 1.5 };

/** The edge of the written letter, centred in the box, its larger side 200 long. */
function outlineLetter(letter) {
  const fine = 1000; // The clipper counts in whole numbers.
  const strokes = readStrokes(letter);
  const { left, right, top, bottom } = measure(strokes);
  const scale = ((OUTLINE.size - OUTLINE.penWidth) / Math.max(right - left, bottom - top)) * fine;
  const lines = strokes.map((points) =>
    points.map(({ x, y }) => ({ X: Math.round(x * scale), Y: Math.round(y * scale) })),
  );
  // First too wide, then back: this rounds the corners between strokes, where a drawn edge would throw spikes.
  const wide = widen(lines, 'etOpenRound', (OUTLINE.penWidth / 2 + OUTLINE.cornerRadius) * fine);
  const contours = widen(wide, 'etClosedPolygon', -OUTLINE.cornerRadius * fine).map((contour) =>
    clipper.Clipper.CleanPolygon(contour, 0.1 * fine).map(({ X, Y }) => ({ x: X, y: Y })),
  );
  const edge = measure(contours);
  const fit = OUTLINE.size / Math.max(edge.right - edge.left, edge.bottom - edge.top);
  const place = (value, from, to) =>
    Math.round((OUTLINE.box / 2 + (value - (from + to) / 2) * fit) * 10) / 10;
  return contours.map((contour) =>
    [...contour, contour[0]].map(({ x, y }) => [
      place(x, edge.left, edge.right),
      place(y, edge.top, edge.bottom),
    ]),
  );
}

function widen(paths, ends, by) {
  const widened = new clipper.Paths();
  const offset = new clipper.ClipperOffset(2, 30);
  offset.AddPaths(paths, clipper.JoinType.jtRound, clipper.EndType[ends]);
  offset.Execute(widened, by);
  return widened;
}

function writeOutlines() {
  const lines = Object.keys(copybook.letters).map(
    (letter) => `"${letter}": ${JSON.stringify(outlineLetter(letter))}`,
  );
  writeFileSync(inRoot('assets/letterOutlines.json'), `{\n${lines.join(',\n')}\n}\n`);
}

const [task, wanted] = process.argv.slice(2);
if (task === 'sheet') drawSheet();
else if (task === 'gifs') writeGifs(wanted);
else if (task === 'outlines') writeOutlines();
else console.log('node render.mjs sheet | gifs [letters] | outlines');
