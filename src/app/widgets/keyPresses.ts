import { inBrowser } from './inBrowser';

/** What the toolkit presses by Enter, but not by the space bar. */
const enterOnly = ['checkbox', 'radio', 'switch', 'tab'];

/** In browsers, Enter and the space bar press whatever has the focus, as they do on a phone with a keyboard. */
function press(event: KeyboardEvent): void {
  const { key, target, repeat } = event;
  if (repeat || event.defaultPrevented || !(target instanceof HTMLElement)) return;
  const role = target.getAttribute('role') ?? '';
  // Links that are no anchors: the toolkit leaves their keys to the browser, which doesn't know them.
  const isLink = role === 'link' && target.tagName !== 'A';
  if (!(key === ' ' && enterOnly.includes(role)) && !(isLink && [' ', 'Enter'].includes(key))) return;
  event.preventDefault();
  target.click();
}

if (inBrowser) document.addEventListener('keydown', press);
