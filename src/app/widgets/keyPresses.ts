import { isBrowser } from './isBrowser';

/** Roles of elements that React Native presses when the user hits Enter, but not when they hit the space bar. */
const rolesWithoutSpaceKey = ['checkbox', 'radio', 'switch', 'tab'];

const arrowKeySteps: Readonly<Record<string, number | undefined>> = {
  ArrowDown: 1,
  ArrowRight: 1,
  ArrowUp: -1,
  ArrowLeft: -1,
};

/**
 * Arrow keys move the focus within a radio group. They don't select, because selecting may send a command to the watch.
 */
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

/** Makes Enter and the space bar press the focused element in browsers, as on a phone with a keyboard. */
function clickFocusedElement(event: KeyboardEvent): void {
  const { key, target, repeat } = event;
  if (repeat || event.defaultPrevented || !(target instanceof HTMLElement)) return;
  const role = target.getAttribute('role') ?? '';
  const pressesControl = key === ' ' && rolesWithoutSpaceKey.includes(role);
  // React Native leaves the keys of links to the browser, which handles them only for anchor elements.
  const pressesLink = [' ', 'Enter'].includes(key) && role === 'link' && target.tagName !== 'A';
  if (!pressesControl && !pressesLink) return;
  event.preventDefault();
  target.click();
}

if (isBrowser) {
  document.addEventListener('keydown', clickFocusedElement);
  document.addEventListener('keydown', moveFocusInRadioGroup);
}
