import { AbortController, AbortSignal } from 'abort-controller';
import { DOMException } from 'expo/src/winter/DOMException';
import { installAbortSignalPatch } from 'expo/src/winter/AbortSignal';

// What a phone cancels with, in place of Node's own: React Native's signals, which forget why they fired, and what
// Expo adds to them.
Object.assign(globalThis, { AbortController, AbortSignal, DOMException });
installAbortSignalPatch(globalThis.AbortSignal);

// Node's own requests take no other signals than its own; a phone's take these.
const NodeRequest = globalThis.Request;
globalThis.Request = class extends NodeRequest {
  constructor(input: RequestInfo | URL, init?: RequestInit) {
    super(input, { ...init, signal: undefined });
  }
};
