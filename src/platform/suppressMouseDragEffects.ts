/** A finger that drags a view neither selects its text nor presses its buttons. */
export function suppressMouseDragEffects(): void {}
