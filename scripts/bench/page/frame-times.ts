/*
 * Records the gaps between a page's animation frames while the given work runs. A global function
 * carries them from the first evaluate to the second.
 */
import type { Page } from 'playwright-core';

/** How long each frame takes while something goes on, in milliseconds. */
export async function frameTimes(page: Page, until: () => Promise<unknown>): Promise<number[]> {
  await page.evaluate(() => {
    const times: number[] = [];
    let last = performance.now();
    const next = (now: number) => {
      times.push(now - last);
      last = now;
      request = requestAnimationFrame(next);
    };
    let request = requestAnimationFrame(next);
    Object.assign(globalThis, {
      endFrames: () => {
        cancelAnimationFrame(request);
        // The first gap began between two frames, so it is dropped.
        return times.slice(1);
      },
    });
  });
  await until();
  return page.evaluate('endFrames()');
}
