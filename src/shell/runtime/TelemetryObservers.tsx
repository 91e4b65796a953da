import { useEffect, useState } from 'react';
import { AppState } from 'react-native';
import { useAppPathname } from '@/platform/router';
import { useAppSelector } from '@/session/sessionStore';
import {
  flush,
  identify,
  setTelemetryScreenName,
  trackAction,
  trackScreenLeave,
  trackScreenView,
} from '@/telemetry/telemetry';
import {
  createTelemetryObserverController,
  createTelemetryObserverLifecycleCoordinator,
} from '@/telemetry/telemetryObserver';
import { prepareTelemetryScreenPathname } from '@/telemetry/telemetryScreenPath';

/** Draws nothing. Exists only in builds that record telemetry. */
export function TelemetryObservers() {
  const screenName = prepareTelemetryScreenPathname(useAppPathname());
  const userId = useAppSelector(({ auth }) => auth.user?.id ?? null);
  const accessToken = useAppSelector(({ auth }) => auth.accessToken);
  const [{ controller, coordinator }] = useState(createObservers);

  useEffect(() => controller.visit(screenName), [controller, screenName]);
  useEffect(() => controller.authenticate(userId, accessToken), [controller, userId, accessToken]);
  useEffect(() => coordinator.setup(), [coordinator]);
  return null;
}

function createObservers() {
  const controller = createTelemetryObserverController({
    flush,
    identify,
    now: Date.now,
    setScreenName: setTelemetryScreenName,
    trackAction,
    trackScreenLeave,
    trackScreenView,
  });
  const coordinator = createTelemetryObserverLifecycleCoordinator({
    controller,
    currentState: () => AppState.currentState,
    scheduleFinalDispose(step) {
      const timer = setTimeout(step);
      return () => clearTimeout(timer);
    },
    subscribe: (listener) => AppState.addEventListener('change', listener),
  });
  return { controller, coordinator };
}
