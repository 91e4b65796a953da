import { AbortController, AbortSignal } from 'abort-controller';
import { DOMException } from 'expo/src/winter/DOMException';
import { installAbortSignalPatch } from 'expo/src/winter/AbortSignal';

// What a phone cancels with, in place of Node's own: React Native's signals, which forget why they fired, and what
// Expo adds to them.
Object.assign(globalThis, { AbortController, AbortSignal, DOMException });
installAbortSignalPatch(globalThis.AbortSignal);
