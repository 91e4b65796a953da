import type { SubscribeToBackAction } from './backAction.types';

/** What the application needs of the browser's Navigation API. Where it is missing, going back always leaves the page. */
type Navigation = EventTarget & { currentEntry: { index: number } };
type NavigateEvent = Event & {
  navigationType: string;
  destination: { index: number };
  userInitiated: boolean;
};

const { navigation } = globalThis as { navigation?: Navigation };
const handlers = new Set<() => void>();

export const subscribeToBackAction: SubscribeToBackAction = (handler) => {
  const ownHandler = () => handler();
  handlers.add(ownHandler);
  return () => void handlers.delete(ownHandler);
};

function takeOver(event: Event): void {
  const handler = [...handlers].at(-1);
  if (!handler || !event.cancelable || event.defaultPrevented) return;
  event.preventDefault();
  // Once the browser has given up its own step: one that the handler takes would count from there.
  setTimeout(handler);
}

// On its way down: text fields let no key pass upwards.
document.addEventListener(
  'keydown',
  (event) => {
    // While Chinese is being composed, Escape belongs to the input method. In Safari only this code tells.
    if (event.key === 'Escape' && !event.isComposing && event.keyCode !== 229) takeOver(event);
  },
  true,
);

// A browser's button, or a phone's gesture. After one that was taken over, the browser lets the next one pass unless
// the learner has touched the page meanwhile: nobody is kept from leaving.
navigation?.addEventListener('navigate', (event) => {
  const { navigationType, destination, userInitiated } = event as NavigateEvent;
  const isBack = navigationType === 'traverse' && destination.index < navigation.currentEntry.index;
  // Where the application itself goes back, it means the page.
  if (isBack && userInitiated) takeOver(event);
});
