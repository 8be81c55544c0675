import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { build } from 'vite';
import type { get, getp } from '#mesh/services.ts';

/** The mesh as the page has it. */
export interface PageMesh {
  get: typeof get;
  getp: typeof getp;
}

/**
 * Loads the page again without its interface, so that a test may call services from it:
 *
 *     await takeMesh(page);
 *     await page.evaluate(() => testMesh.getp('settings').getAll());
 */
export async function takeMesh(page: Page): Promise<void> {
  const result = await build({
    configFile: false,
    publicDir: false,
    logLevel: 'warn',
    build: {
      write: false,
      lib: {
        entry: join(import.meta.dirname, 'page-mesh/page.ts'),
        formats: ['iife'],
        name: 'pageMesh',
      },
    },
  });
  const outputs = [result].flat().flatMap((bundle) => ('output' in bundle ? bundle.output : []));
  const [script] = outputs.flatMap((output) => ('code' in output ? output.code : []));
  await page.addInitScript({ content: script ?? '' });
  // The browser's own reload may wait for an answer whether the page can be left.
  await page.evaluate(() => location.reload());
  await page.waitForFunction(() => 'testMesh' in globalThis, undefined, { timeout: 60_000 });
}

declare global {
  /** In a page after `takeMesh`. */
  var testMesh: PageMesh;
}
