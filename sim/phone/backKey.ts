let backKeyHandler = () => false;
let hasHistoryEntry = false;

export function pressBackKey(): boolean {
  return backKeyHandler();
}

/**
 * Sets the handler of the phone's back key, which is Escape or the browser's back button. An additional history entry
 * catches the back button. Browsers skip entries that were added without user input, so it is added at the first touch.
 */
export function listenToBackKey(newHandler: () => boolean): void {
  backKeyHandler = newHandler;
  window.addEventListener('pointerdown', addHistoryEntry, { capture: true });
  // Text fields don't pass their key events on, so this listens in the capture phase. The timer gives other handlers of
  // Escape the chance to call `preventDefault` first.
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
