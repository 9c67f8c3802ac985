import { isBrowser } from './isBrowser';

/** What the toolkit presses by Enter, but not by the space bar. */
const rolesWithoutSpaceKey = ['checkbox', 'radio', 'switch', 'tab'];

const arrowKeySteps: Readonly<Record<string, number | undefined>> = {
  ArrowDown: 1,
  ArrowRight: 1,
  ArrowUp: -1,
  ArrowLeft: -1,
};

/** Arrow keys go through the choices of a group. To go there is not to choose: that may be a command to the watch. */
function moveFocusInRadioGroup(event: KeyboardEvent): void {
  const { key, target } = event;
  const step = arrowKeySteps[key];
  if (!step || !(target instanceof HTMLElement) || target.getAttribute('role') !== 'radio') return;
  const group = target.closest('[role=radiogroup]');
  const radioButtons = [
    ...(group?.querySelectorAll<HTMLElement>('[role=radio]:not([aria-disabled=true])') ?? []),
  ];
  event.preventDefault();
  radioButtons.at((radioButtons.indexOf(target) + step) % radioButtons.length)?.focus();
}

/** In browsers, Enter and the space bar press whatever has the focus, as they do on a phone with a keyboard. */
function clickFocusedElement(event: KeyboardEvent): void {
  const { key, target, repeat } = event;
  if (repeat || event.defaultPrevented || !(target instanceof HTMLElement)) return;
  const role = target.getAttribute('role') ?? '';
  // Links that are no anchors: the toolkit leaves their keys to the browser, which doesn't know them.
  const isLink = role === 'link' && target.tagName !== 'A';
  if (!(key === ' ' && rolesWithoutSpaceKey.includes(role)) && !(isLink && [' ', 'Enter'].includes(key)))
    return;
  event.preventDefault();
  target.click();
}

if (isBrowser) {
  document.addEventListener('keydown', clickFocusedElement);
  document.addEventListener('keydown', moveFocusInRadioGroup);
}
