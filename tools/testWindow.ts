import * as util from 'node:util';
import { deserialize, serialize } from 'node:v8';

/** What every browser has and the tests' window lacks. */
globalThis.ResizeObserver ??= class {
  observe() {}
  unobserve() {}
  disconnect() {}
};
globalThis.TextEncoder ??= util.TextEncoder;
globalThis.TextDecoder ??= util.TextDecoder as typeof TextDecoder;
globalThis.structuredClone ??= (value: unknown) => deserialize(serialize(value));
