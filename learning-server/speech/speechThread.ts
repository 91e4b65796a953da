import { parentPort, type MessagePort } from 'node:worker_threads';
import { createDictionaryWords } from '../dictionary/words';
import { createStressMarker } from './markStress';
import { recordSpeech, type SpeechPiece } from './recordSpeech';

const marker = createStressMarker(createDictionaryWords().list());

parentPort?.on('message', async ({ pieces, answer }: { pieces: SpeechPiece[]; answer: MessagePort }) => {
  answer.postMessage(await recordSpeech(pieces, await marker));
  answer.close();
});
