/*
 * Checks that workers of later features start only after the first page is drawn, and that this
 * wait ends by itself when no window is visible or the preparation has failed.
 */
import { expect, test } from 'vitest';
import { FakeHost } from '../windows/testing/fake-host.ts';
import { holdLaterWorkers, turnOf } from '../workers/worker-turns.ts';
import { firstPageIsDrawn } from './first-page.ts';

test('workers of later features leave the first page the time to draw', async () => {
  const fake = new FakeHost();
  const { windows } = fake.host;
  const shown = Promise.withResolvers<void>();
  const events: string[] = [];
  holdLaterWorkers(firstPageIsDrawn(windows, shown.promise));
  const later = turnOf('search')?.then(() => events.push('search'));
  // This worker gets no promise to wait for, so the hold doesn't touch it.
  expect(turnOf('hvk-api')).toBeUndefined();

  const window = await windows.create({});
  await window.show();
  const [{ page } = expect.fail('There is no window')] = fake.created;
  page.isDrawn$.next(false);
  shown.resolve();
  // Lets callbacks of promises that are already settled run first. A search that started too early
  // would then stand before 'drawn' in the list.
  await new Promise(setImmediate);
  events.push('drawn');
  page.isDrawn$.next(true);
  await later;
  expect(events).toEqual(['drawn', 'search']);
});

test('nobody waits for a window that stays hidden, or never came', async () => {
  const { windows } = new FakeHost().host;
  await windows.create({});
  await firstPageIsDrawn(windows, Promise.reject(new Error('broken')));
});
