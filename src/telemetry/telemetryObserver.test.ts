import type { AppStateStatus } from 'react-native';
import {
  createTelemetryObserverController,
  createTelemetryObserverLifecycleCoordinator,
} from './telemetryObserver';
import { normalizeTelemetryPathname } from './telemetryScreenPath';

let log: unknown[];
let changeState: (state: AppStateStatus) => void;

const seconds = (count: number) => jest.advanceTimersByTime(count * 1_000);

function createObservers() {
  log = [];
  const controller = createTelemetryObserverController({
    flush: async () => void log.push('flush'),
    identify: () => {},
    now: Date.now,
    setScreenName: () => {},
    trackAction: ({ properties }) => log.push(properties?.state),
    trackScreenLeave: ({ screenName, durationMs }) => log.push(`leave ${screenName} ${durationMs}`),
    trackScreenView: ({ screenName }) => log.push(`view ${screenName}`),
  });
  const coordinator = createTelemetryObserverLifecycleCoordinator({
    controller,
    currentState: () => 'active',
    scheduleFinalDispose(step) {
      const timer = setTimeout(step);
      return () => clearTimeout(timer);
    },
    subscribe(listener) {
      changeState = listener;
      return { remove: () => (changeState = () => {}) };
    },
  });
  return { controller, coordinator };
}

beforeEach(() => jest.useFakeTimers());

test('a screen is looked at only while the application is in front', () => {
  const { controller, coordinator } = createObservers();
  coordinator.setup();
  controller.visit('reading');
  seconds(5);
  changeState('inactive');
  changeState('background');
  seconds(4);
  changeState('active');
  controller.visit('reading');
  seconds(1);
  controller.visit('home');
  expect(log).toEqual([
    'view reading',
    'inactive',
    'flush',
    'background',
    'flush',
    'active',
    'leave reading 6000',
    'view home',
  ]);
});

test('observers that are set up again at once go on with the visit; taken down for good, they end it', () => {
  const { controller, coordinator } = createObservers();
  const takeDown = coordinator.setup();
  controller.visit('home');
  takeDown();
  const takeDownForGood = coordinator.setup();
  seconds(2);
  expect(log).toEqual(['view home']);
  takeDownForGood();
  seconds(0);
  expect(log).toEqual(['view home', 'leave home 2000']);
});

test.each([
  { path: '/', screen: 'home' },
  { path: '/(tabs)/index?from=anna', screen: 'home' },
  { path: '/(tabs)/reading', screen: 'reading' },
  { path: '/podcast-detail/42#line', screen: 'podcast-detail' },
  { path: '/account-deletion', screen: 'unknown' },
])('the path $path leads to the screen "$screen"', ({ path, screen }) => {
  expect(normalizeTelemetryPathname(path)).toBe(screen);
});
