import type { AppStateStatus } from 'react-native';
import type * as telemetry from './telemetry';

type ControllerDependencies = Pick<
  typeof telemetry,
  'flush' | 'identify' | 'trackAction' | 'trackScreenLeave' | 'trackScreenView'
> & { now: () => number; setScreenName: (name: string) => void };

type TelemetryScreenVisit = {
  screenName: string;
  /** Only the time in the foreground counts. */
  accumulatedActiveMs: number;
  /** Undefined while the application is in the background. */
  activeStartedAt: number | undefined;
};

type TelemetryObserverController = ReturnType<typeof createTelemetryObserverController>;

/** Turns what happens to the application into events: which screen is looked at, for how long, and by whom. */
export function createTelemetryObserverController({
  flush,
  identify,
  now,
  setScreenName,
  trackAction,
  trackScreenLeave,
  trackScreenView,
}: ControllerDependencies) {
  let visit: TelemetryScreenVisit | undefined;
  let isPaused = false;

  /** The clock may have been set back meanwhile. */
  const measureActiveMs = ({ accumulatedActiveMs, activeStartedAt = now() }: TelemetryScreenVisit) =>
    accumulatedActiveMs + Math.max(now() - activeStartedAt, 0);

  function endVisit() {
    if (visit) trackScreenLeave({ screenName: visit.screenName, durationMs: measureActiveMs(visit) });
    visit = undefined;
  }

  return {
    visit(screenName: string) {
      setScreenName(screenName);
      if (visit?.screenName === screenName) return;
      endVisit();
      trackScreenView({ screenName });
      visit = { screenName, accumulatedActiveMs: 0, activeStartedAt: isPaused ? undefined : now() };
    },
    pause() {
      if (visit) {
        visit = { ...visit, accumulatedActiveMs: measureActiveMs(visit), activeStartedAt: undefined };
      }
      isPaused = true;
    },
    resume() {
      if (isPaused && visit) visit = { ...visit, activeStartedAt: now() };
      isPaused = false;
    },
    dispose: endVisit,
    /** A new token of the same learner counts too: the collector is asked with it from now on. */
    authenticate: (userId: string | null, _accessToken: string | null) => identify(userId),
    lifecycle(state: string) {
      const screenName = visit?.screenName ?? 'unknown';
      trackAction({ actionName: 'app.lifecycle', screenName, properties: { state } });
      if (isInBackground(state)) flush().catch(() => {});
    },
  };
}

function isInBackground(state: string): boolean {
  return state === 'background' || state === 'inactive';
}

type LifecycleDependencies = {
  controller: TelemetryObserverController;
  currentState: () => AppStateStatus;
  /** Schedules a step and returns its cancellation. */
  scheduleFinalDispose: (step: () => void) => () => void;
  subscribe: (listener: (state: AppStateStatus) => void) => { remove: () => void };
};

/** Ties the controller to the application's state. Taken down and set up again at once, it goes on as before. */
export function createTelemetryObserverLifecycleCoordinator({
  controller,
  currentState,
  scheduleFinalDispose,
  subscribe,
}: LifecycleDependencies) {
  let cancelFinalDispose: (() => void) | undefined;

  function follow(state: AppStateStatus) {
    if (state === 'active') controller.resume();
    else if (isInBackground(state)) controller.pause();
  }

  return {
    setup(): () => void {
      cancelFinalDispose?.();
      const subscription = subscribe((state) => {
        follow(state);
        controller.lifecycle(state);
      });
      follow(currentState());
      return () => {
        subscription.remove();
        cancelFinalDispose = scheduleFinalDispose(controller.dispose);
      };
    },
  };
}
