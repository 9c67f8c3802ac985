import type { Locator, Page } from 'playwright-core';

/** All times are in milliseconds since the page was opened. */
interface TapMeasurement {
  start: number;
  end: number;
  requests: { startTime: number; responseEnd: number }[];
}

/** Runs in the page. Taps a button, and returns when the page had changed and which requests the app sent. */
function tapAndMeasure(button: HTMLElement | SVGElement, selector: string): Promise<TapMeasurement> {
  performance.clearResourceTimings();
  return new Promise((resolve) => {
    const start = performance.now();
    const observer = new MutationObserver(() => {
      if (!document.querySelector(selector)) return;
      observer.disconnect();
      const end = performance.now();
      const entries = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
      const requests = entries.map(({ startTime, responseEnd }) => ({ startTime, responseEnd }));
      resolve({ start, end, requests });
    });
    observer.observe(document.querySelector(selector) ?? document.body, {
      childList: true,
      subtree: true,
      attributes: true,
    });
    (button as HTMLElement).click();
  });
}

/** Returns how long the app waited for the cloud. The time of overlapping requests counts only once. */
function getNetworkTime({ start, end, requests }: TapMeasurement): number {
  let networkTime = 0;
  let latestResponseEnd = start;
  for (const { startTime, responseEnd } of requests.sort((a, b) => a.startTime - b.startTime)) {
    networkTime += Math.max(0, Math.min(end, responseEnd) - Math.max(latestResponseEnd, startTime));
    latestResponseEnd = Math.max(latestResponseEnd, responseEnd);
  }
  return networkTime;
}

/**
 * Taps a button. Returns the milliseconds until the element with this selector changes or, if it doesn't exist yet,
 * appears. The time for which the app waits for the cloud doesn't count.
 */
export async function measureTap(button: Locator, selector: string): Promise<number> {
  const measurement = await button.evaluate(tapAndMeasure, selector);
  return measurement.end - measurement.start - getNetworkTime(measurement);
}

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
