/** A browser's gestures need nothing around them. */
export { Fragment as GestureRoot } from 'react';
