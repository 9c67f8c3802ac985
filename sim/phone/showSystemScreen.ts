/** A screen of the system that covers the app. */
export interface SystemScreen {
  title: string;
  text: string;
}

const SCREEN_STYLE = `position:fixed;inset:0;z-index:2147483647;display:flex;flex-direction:column;gap:12px;
  align-items:center;justify-content:center;padding:32px;border:0;background:#f2f0f4;color:#2c2f34;
  font:16px/1.4 system-ui,sans-serif;text-align:center;cursor:pointer`;

let screenElement: HTMLElement | undefined;

/**
 * Covers the app with a screen of the system, or removes that screen. As on a phone, the app is notified that it is in
 * the background. A tap on the screen opens the app.
 */
export function showSystemScreen(systemScreen: SystemScreen | undefined, openApp: () => void): void {
  if (typeof document === 'undefined') return;
  screenElement?.remove();
  screenElement = systemScreen && createScreenElement(systemScreen, openApp);
  if (screenElement)
    Object.defineProperty(document, 'visibilityState', { configurable: true, value: 'hidden' });
  else Reflect.deleteProperty(document, 'visibilityState');
  document.dispatchEvent(new Event('visibilitychange'));
}

function createScreenElement({ title, text }: SystemScreen, openApp: () => void): HTMLElement {
  const element = document.createElement('button');
  element.style.cssText = SCREEN_STYLE;
  element.onclick = openApp;
  const heading = document.createElement('strong');
  heading.textContent = title;
  element.append(heading, text);
  document.body.append(element);
  return element;
}
