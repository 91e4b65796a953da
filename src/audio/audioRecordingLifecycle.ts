import { createSerialQueue } from '@/platform/serialQueue';

type Step<Result = unknown> = () => Promise<Result>;

export type AudioRecordingLifecycleCoordinator = ReturnType<typeof createAudioRecordingLifecycleCoordinator>;

/**
 * Keeps sound away from the microphone: from the moment that a recording is asked for until it has ended,
 * playback is refused, and the steps of both run one at a time.
 */
export function createAudioRecordingLifecycleCoordinator() {
  const enqueue = createSerialQueue();
  let requested: object | null = null;
  /** The learner may ask for the next recording while the last one is still being stopped. */
  const withdraw = (request: object | null) => {
    if (requested === request) requested = null;
  };

  return {
    startRecording: <Result>(steps: {
      stopPlayback: Step;
      configureRecording: Step;
      startRecorder: Step<Result>;
    }): Promise<Result> => {
      const request = {};
      requested = request;
      return enqueue(async () => {
        try {
          await steps.stopPlayback();
          await steps.configureRecording();
          return await steps.startRecorder();
        } catch (failure) {
          withdraw(request);
          throw failure;
        }
      });
    },

    finishRecording: <Result>(steps: {
      stopRecorder: Step<Result>;
      configurePlayback: Step;
    }): Promise<Result> => {
      const request = requested;
      return enqueue(async () => {
        try {
          return await steps.stopRecorder();
        } finally {
          withdraw(request);
          await steps.configurePlayback();
        }
      });
    },

    /** Answers whether it played. */
    runPlayback: async (isStillWanted: () => boolean, play: Step): Promise<boolean> => {
      const mayPlay = () => requested === null && isStillWanted();
      if (!mayPlay()) return false;
      return enqueue(async () => {
        if (!mayPlay()) return false;
        await play();
        return true;
      });
    },

    /** For what makes the next recording start sooner. Answers whether it was done. */
    runPrewarm: async (prepare: Step): Promise<boolean> => {
      if (requested !== null) return false;
      await enqueue(prepare);
      return true;
    },
  };
}
