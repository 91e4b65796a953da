// `npm run bench`: what the application costs, beside something that can't be beaten. Nothing here fails a test.
import { benchDictionary } from './benchDictionary';
import { benchFlashcards } from './benchFlashcards';
import { benchStart } from './benchStart';
import { exportSite } from './sites';

const APP_FOLDER = 'dist/bench-app';

async function bench() {
  exportSite('.', APP_FOLDER);
  await benchStart(APP_FOLDER);
  await benchDictionary(APP_FOLDER);
  await benchFlashcards(APP_FOLDER);
}

void bench();
