import { parentPort, type MessagePort } from 'node:worker_threads';
import { recordSpeech, type SpeechPiece } from './recordSpeech';

parentPort?.on('message', async ({ pieces, answer }: { pieces: SpeechPiece[]; answer: MessagePort }) => {
  answer.postMessage(await recordSpeech(pieces));
  answer.close();
});
