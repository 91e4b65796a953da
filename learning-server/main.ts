import { startLearningServer } from './server';

const PORT = Number(process.env.LEARNING_SERVER_PORT ?? 3000);
const HOST = process.env.LEARNING_SERVER_HOST ?? '0.0.0.0';

startLearningServer({ host: HOST, port: PORT }).then(
  () => console.log(`learning-server listens on port ${PORT}`),
  (error: Error) => {
    console.error(`The stand-in server could not start: ${error.message}`);
    process.exitCode = 1;
  },
);
