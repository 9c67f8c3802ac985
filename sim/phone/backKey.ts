let handler = () => false;
let isEntryInFront = false;

export function pressBackKey(): boolean {
  return handler();
}

/**
 * Escape is the phone's back key, and so is the browser's own back button: a history entry kept in front catches it.
 * Browsers skip an entry that was made without a touch, so it is made at the first one.
 */
export function listenToBackKey(newHandler: () => boolean): void {
  handler = newHandler;
  window.addEventListener('pointerdown', keepEntryInFront, { capture: true });
  // A field keeps its keys from the window, and whoever takes Escape for itself says so before the timer ends.
  const press = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.isComposing) return;
    setTimeout(() => event.defaultPrevented || pressBackKey());
  };
  window.addEventListener('keydown', press, { capture: true });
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
