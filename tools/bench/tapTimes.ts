import type { Locator, Page } from 'playwright-core';

/**
 * Runs in the page. Returns the milliseconds from a tap until the page has changed, without the time for which the app
 * waits for the cloud.
 */
function tapAndMeasure(button: HTMLElement | SVGElement, selector: string): Promise<number> {
  performance.clearResourceTimings();
  return new Promise((resolve) => {
    const start = performance.now();
    const observer = new MutationObserver(() => {
      if (!document.querySelector(selector)) return;
      observer.disconnect();
      const end = performance.now();
      let networkTime = 0;
      let latestResponseEnd = start;
      const requests = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
      for (const { startTime, responseEnd } of requests.sort((a, b) => a.startTime - b.startTime)) {
        networkTime += Math.max(0, Math.min(end, responseEnd) - Math.max(latestResponseEnd, startTime));
        latestResponseEnd = Math.max(latestResponseEnd, responseEnd);
      }
      resolve(end - start - networkTime);
    });
    observer.observe(document.querySelector(selector) ?? document.body, {
      childList: true,
      subtree: true,
      attributes: true,
    });
    (button as HTMLElement).click();
  });
}

/**
 * Taps a button, and measures the time until the element with this selector changes or, if it doesn't exist yet,
 * appears.
 */
export const measureTap = (button: Locator, selector: string) => button.evaluate(tapAndMeasure, selector);

/** Runs in the page. Returns the milliseconds that the browser currently needs to render a plain list. */
function renderAndMeasurePlainList(): number {
  const start = performance.now();
  const list = document.createElement('div');
  for (let index = 0; index < 5000; index++) {
    const row = document.createElement('div');
    row.textContent = `Row ${index}`;
    list.append(row);
  }
  document.body.append(list);
  const height = list.offsetHeight;
  list.remove();
  return height > 0 ? performance.now() - start : Number.NaN;
}

/** Returns a time to compare the app's times with. */
export const measurePlainList = (page: Page) => page.evaluate(renderAndMeasurePlainList);
