/** What the phone shows in the app's place. */
export interface SystemPage {
  title: string;
  text: string;
}

const LOOK = `position:fixed;inset:0;z-index:2147483647;display:flex;flex-direction:column;gap:12px;
  align-items:center;justify-content:center;padding:32px;border:0;background:#f2f0f4;color:#2c2f34;
  font:16px/1.4 system-ui,sans-serif;text-align:center;cursor:pointer`;

let cover: HTMLElement | undefined;

/**
 * Lays a page of the system over the app, which then is in the background and is told so, as on a phone;
 * or takes it away again. A tap on the page opens the app.
 */
export function showInsteadOfApp(page: SystemPage | undefined, openApp: () => void): void {
  if (typeof document === 'undefined') return;
  cover?.remove();
  cover = page && drawCover(page, openApp);
  if (cover) Object.defineProperty(document, 'visibilityState', { configurable: true, value: 'hidden' });
  else Reflect.deleteProperty(document, 'visibilityState');
  document.dispatchEvent(new Event('visibilitychange'));
}

function drawCover({ title, text }: SystemPage, openApp: () => void): HTMLElement {
  const page = document.createElement('button');
  page.style.cssText = LOOK;
  page.onclick = openApp;
  const heading = document.createElement('strong');
  heading.textContent = title;
  page.append(heading, text);
  document.body.append(page);
  return page;
}
