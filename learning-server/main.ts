import { lookUpDetail } from './dictionary/wordDetail';
import { SAMPLE_SIGN_IN_CODE } from './learners';
import { startLearningServer } from './server';

const PORT = Number(process.env.LEARNING_SERVER_PORT ?? 3000);

startLearningServer({ host: '0.0.0.0', port: PORT }).then(
  ({ world }) => {
    console.log(`  Sign in with the code   ${SAMPLE_SIGN_IN_CODE}\n  Its learning server     port ${PORT}\n`);
    // The first look-up reads the dictionary, which takes a second: so it is nobody's.
    void lookUpDetail(world.dictionary, { query: 'дом' });
  },
  (error: Error) => {
    console.error(`The stand-in learning server could not start: ${error.message}`);
    process.exitCode = 1;
  },
);
