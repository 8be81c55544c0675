/*
 * Stores a record in IndexedDB from a page on a local server, then closes that browser. A second
 * browser reads the profile that is left behind. The server counts its requests, which tells
 * whether the reading ever asked it.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { chromium } from 'playwright-core';
import { expect, test } from 'vitest';
import { temporaryFolder } from '#test/desktop.ts';
import { findChromium } from '../find-chromium.mjs';
import { readStoredRecords } from './read-stored-records.ts';

test('reads what a page has stored, without the page', async () => {
  await using folder = await temporaryFolder();
  let visits = 0;
  const server = createServer((_request, response) => {
    visits += 1;
    response.setHeader('content-type', 'text/html').end('<title>The page itself</title>');
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}/client`;
  const user = await chromium.launchPersistentContext(folder.path, {
    executablePath: findChromium() ?? '',
    args: process.getuid?.() === 0 ? ['--no-sandbox'] : [],
  });
  const page = await user.newPage();
  await page.goto(address);
  await page.evaluate(
    () =>
      new Promise<void>((resolve) => {
        const opening = indexedDB.open('things', 3);
        opening.onupgradeneeded = () => {
          opening.result.createObjectStore('store').put({ name: 'Zoe', secret: 1 }, 'key');
        };
        opening.onsuccess = () => {
          opening.result.close();
          resolve();
        };
      }),
  );
  // The reader starts a browser of its own on this profile, so the first must have let go of it.
  await user.close();
  const before = visits;

  const read = (database: string) =>
    readStoredRecords({
      profilePath: folder.path,
      address,
      database,
      store: 'store',
      // Goes to the page as source text, so it can't use variables of this test. The title comes
      // back empty because the served page isn't there.
      pick: (records: { name: string }[]) => [records.map(({ name }) => name), document.title],
      timeLimitMs: 60_000,
    });
  expect(await read('things')).toEqual([['Zoe'], '']);
  // Opening a missing database would create it; the reader aborts that upgrade, which ends in this
  // error.
  await expect(read('others')).rejects.toThrow('Failed to open IndexedDB');
  expect(visits).toBe(before);
  server.close();
});
