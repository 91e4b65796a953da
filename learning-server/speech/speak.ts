import { createHash } from 'node:crypto';
import fs from 'node:fs/promises';
import path from 'node:path';
import { MessageChannel, Worker } from 'node:worker_threads';
import { markStress } from './markStress';
import type { Recording, SpeechPiece } from './recordSpeech';

/** Git ignores it. */
const FOLDER = path.join(__dirname, '../../.cache/speech');
/** Raise it after a change to the voices or to `Recording`: what was kept before is then made anew. */
const FORMAT = 3;

const recordings = new Map<string, Promise<Recording>>();
let thread: Worker | undefined;

/** Speaks beside the server's other work, and each text once: later starts find it on the disk. */
export function speak(unmarked: SpeechPiece[]): Promise<Recording> {
  const pieces = unmarked.map((piece) =>
    'text' in piece ? { ...piece, text: markStress(piece.text) } : piece,
  );
  const name = createHash('sha256')
    .update(JSON.stringify([FORMAT, pieces]))
    .digest('hex');
  const recording = recordings.get(name) ?? readOrRecord(path.join(FOLDER, name), pieces);
  recordings.set(name, recording);
  recording.catch(() => recordings.delete(name));
  return recording;
}

async function readOrRecord(file: string, pieces: SpeechPiece[]): Promise<Recording> {
  try {
    const times = JSON.parse(await fs.readFile(`${file}.json`, 'utf8'));
    return { ...times, mp3: await fs.readFile(`${file}.mp3`) };
  } catch {
    const { mp3, ...times } = await record(pieces);
    await fs.mkdir(FOLDER, { recursive: true });
    await replaceFile(`${file}.mp3`, mp3);
    await replaceFile(`${file}.json`, JSON.stringify(times)); // Last: it says that the sound is there.
    return { mp3, ...times };
  }
}

/** Another server may be reading or writing the same file. */
async function replaceFile(file: string, content: Uint8Array | string): Promise<void> {
  const draft = `${file}.${process.pid}`;
  await fs.writeFile(draft, content);
  await fs.rename(draft, file);
}

async function record(pieces: SpeechPiece[]): Promise<Recording> {
  thread ??= startThread();
  const { port1, port2 } = new MessageChannel();
  thread.postMessage({ pieces, answer: port2 }, [port2]);
  const recording = await new Promise<Recording>((resolve, reject) => {
    port1.once('message', resolve);
    port1.once('close', () => reject(new Error('The speech could not be made.')));
  });
  return { ...recording, mp3: Buffer.from(recording.mp3) };
}

function startThread(): Worker {
  const worker = new Worker(path.join(__dirname, 'speechThread.ts'), { execArgv: ['--require', 'tsx/cjs'] });
  worker.unref();
  // A text that takes all its memory ends the thread, and only that: the next one is spoken by another.
  worker.once('error', (error) => {
    console.error('The speech thread has ended:', error);
    thread = undefined;
  });
  return worker;
}
