import { AppState, type AppStateStatus } from 'react-native';

type Listener = (state: AppStateStatus) => void;
const listeners = new Set<Listener>();

// From its import on.
jest.spyOn(AppState, 'addEventListener').mockImplementation((_type, listener) => {
  listeners.add(listener as Listener);
  return { remove: () => listeners.delete(listener as Listener) } as ReturnType<
    typeof AppState.addEventListener
  >;
});

/** The learner turns to another application, or locks the phone. */
export const leaveApplication = () => changeAppState('background');
export const returnToApplication = () => changeAppState('active');

function changeAppState(state: AppStateStatus): void {
  AppState.currentState = state;
  for (const listener of [...listeners]) listener(state);
}
