let handler = () => false;
let isEntryInFront = false;

export function pressBackKey(): boolean {
  return handler();
}

/**
 * The browser's own back button is the phone's back key too: a history entry kept in front catches it.
 * Browsers skip an entry that was made without a touch, so it is made at the first one.
 */
export function listenToBackKey(newHandler: () => boolean): void {
  handler = newHandler;
  window.addEventListener('pointerdown', keepEntryInFront, { capture: true });
  window.addEventListener('popstate', () => {
    isEntryInFront = false;
    if (pressBackKey()) keepEntryInFront();
  });
}

function keepEntryInFront(): void {
  if (isEntryInFront) return;
  isEntryInFront = true;
  window.history.pushState(null, '');
}
