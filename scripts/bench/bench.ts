// `npm run bench`: what the application costs, beside something that can't be beaten. Nothing here fails a test.
import { benchStart } from './benchStart';

async function bench() {
  await benchStart();
}

void bench();
