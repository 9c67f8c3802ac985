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

/** Scrolls at once and reports it, as browsers do. Otherwise, a wheel wouldn't know its initial row. */
function scroll(this: Element, { top = this.scrollTop, left = this.scrollLeft }: ScrollToOptions): void {
  Object.assign(this, { scrollTop: top, scrollLeft: left });
  this.dispatchEvent(new Event('scroll'));
}
// Some tests run without a window.
if (globalThis.Element) Object.assign(Element.prototype, { scroll });
