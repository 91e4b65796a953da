import { parentPort, type MessagePort } from 'node:worker_threads';
import { recordSpeech, type SpeechPiece } from './recordSpeech';

parentPort?.on('message', async ({ pieces, answer }: { pieces: SpeechPiece[]; answer: MessagePort }) => {
  try {
    answer.postMessage(await recordSpeech(pieces));
  } catch (error) {
    console.error('A text could not be spoken:', error);
  }
  answer.close(); // Without an answer before it, the recording has failed.
});
