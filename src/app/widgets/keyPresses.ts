import { isBrowser } from './isBrowser';

/** What the toolkit presses by Enter, but not by the space bar. */
const enterOnly = ['checkbox', 'radio', 'switch', 'tab'];

const steps: Readonly<Record<string, number | undefined>> = {
  ArrowDown: 1,
  ArrowRight: 1,
  ArrowUp: -1,
  ArrowLeft: -1,
};

/** Arrow keys go through the choices of a group. To go there is not to choose: that may be a command to the watch. */
function moveInGroup(event: KeyboardEvent): void {
  const { key, target } = event;
  const step = steps[key];
  if (!step || !(target instanceof HTMLElement) || target.getAttribute('role') !== 'radio') return;
  const group = target.closest('[role=radiogroup]');
  const choices = [...(group?.querySelectorAll<HTMLElement>('[role=radio]:not([aria-disabled=true])') ?? [])];
  event.preventDefault();
  choices.at((choices.indexOf(target) + step) % choices.length)?.focus();
}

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

if (isBrowser) {
  document.addEventListener('keydown', press);
  document.addEventListener('keydown', moveInGroup);
}
