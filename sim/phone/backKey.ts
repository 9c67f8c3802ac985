let handler = () => false;
let hasHistoryEntry = false;

export function pressBackKey(): boolean {
  return handler();
}

/**
 * Escape is the phone's back key, and so is the browser's own back button: a history entry kept in front catches it.
 * Browsers skip an entry that was made without a touch, so it is made at the first one.
 */
export function listenToBackKey(newHandler: () => boolean): void {
  handler = newHandler;
  window.addEventListener('pointerdown', addHistoryEntry, { capture: true });
  // A field keeps its keys from the window, and whoever takes Escape for itself says so before the timer ends.
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.isComposing) return;
    setTimeout(() => event.defaultPrevented || pressBackKey());
  };
  window.addEventListener('keydown', onKeyDown, { capture: true });
  window.addEventListener('popstate', () => {
    hasHistoryEntry = false;
    if (pressBackKey()) addHistoryEntry();
  });
}

function addHistoryEntry(): void {
  if (hasHistoryEntry) return;
  hasHistoryEntry = true;
  window.history.pushState(null, '');
}
