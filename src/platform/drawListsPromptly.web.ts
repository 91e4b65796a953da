import { InteractionManager } from 'react-native';

/** As much work as fits between two frames. */
const WORK_MS = 8;

/**
 * In a browser, lists wait for an idle moment before they draw further rows. One that is scrolled while its page still
 * loads may never get any. With a limit to the work at a time they don't wait.
 */
export function drawListsPromptly(): void {
  InteractionManager.setDeadline(WORK_MS);
}
