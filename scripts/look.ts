import { mkdir } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { Page } from 'playwright-core';
import type { RunningApplication } from '#test/application.ts';
import { startSignedIn } from '#test/signed-in-application.ts';

/**
 * Starts the application on a screen of its own, signed in, and runs a script of yours against it:
 *
 *     export default async ({ main, launcher, shoot }) => {
 *       await main.getByText('Settings').click();
 *       await shoot('settings', main);
 *     };
 *
 *     npm run look -- my-script.mjs folder-for-pictures
 */
export interface Look {
  application: RunningApplication;
  main: Page;
  /** Hidden until `showLauncher`. */
  launcher: Page;
  showLauncher(): Promise<void>;
  /** Writes a picture of the page in both modes, "NAME-light.png" and "NAME-dark.png". */
  shoot(name: string, page?: Page): Promise<void>;
}

const [script, folder = 'looks'] = process.argv.slice(2);
await mkdir(folder, { recursive: true });
await using application = await startSignedIn();
const main = await application.page('main');
const launcher = await application.page('launcher');
const look: Look = {
  application,
  main,
  launcher,
  showLauncher: async () => void (await application.startAgain('--launcher')),
  async shoot(name, page = main) {
    for (const colorScheme of ['light', 'dark'] as const) {
      await page.emulateMedia({ colorScheme });
      const path = join(folder, `${name}-${colorScheme}.png`);
      await page.screenshot({ path });
      console.log(path);
    }
  },
};
const { default: run } = script
  ? await import(pathToFileURL(resolve(script)).href)
  : { default: ({ shoot }: Look) => shoot('main') };
await run(look);
