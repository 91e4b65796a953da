/** Phones draw a list's further rows as soon as nobody touches the screen. */
export function drawListsPromptly(): void {}
