import * as util from 'node:util';
import { deserialize, serialize } from 'node:v8';

/** Adds what browsers have, but the window of the tests doesn't. */
globalThis.ResizeObserver ??= class {
  observe() {}
  unobserve() {}
  disconnect() {}
};
globalThis.TextEncoder ??= util.TextEncoder;
globalThis.TextDecoder ??= util.TextDecoder as typeof TextDecoder;
globalThis.structuredClone ??= (value: unknown) => deserialize(serialize(value));
