import type { BrowserProcess } from './browser-process.ts';

/** What the developer tools of browsers show of a page. */
const categories = [
  'devtools.timeline',
  'v8.execute',
  'blink.user_timing',
  'loading',
  'disabled-by-default-devtools.timeline',
  'disabled-by-default-v8.cpu_profiler',
];

/** Records what all pages do until the returned function is called, which gives the events. */
export async function tracePages(browser: BrowserProcess): Promise<() => Promise<object[]>> {
  const events: object[] = [];
  const stopCollecting = browser.on('Tracing.dataCollected', ({ value }) => {
    for (const event of value) events.push(event);
  });
  const complete = new Promise<void>((resolve) => {
    const stopWaiting = browser.on('Tracing.tracingComplete', () => {
      stopWaiting();
      resolve();
    });
  });
  try {
    await browser.send('Tracing.start', {
      traceConfig: { recordMode: 'recordContinuously', includedCategories: categories },
    });
  } catch (error) {
    stopCollecting();
    throw error;
  }
  return async () => {
    try {
      await browser.send('Tracing.end', {});
      await Promise.race([complete, browser.ended]);
    } finally {
      stopCollecting();
    }
    return events;
  };
}
