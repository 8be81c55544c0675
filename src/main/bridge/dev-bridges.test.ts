/*
 * Exercises the main process's side of the two developer bridges, with fake windows in place of
 * real ones. Emitting on `port$` stands for a page that has begun to listen, and emitting on
 * `received$` for a message from it. What this side sends before the main page listens has to wait
 * and still arrive.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { FakeHost, FakeWindow } from '../windows/testing/fake-host.ts';
import { addBridgedWindow } from './bridged-windows.ts';
import { installDevFetchBridge } from './dev-fetch-bridge.ts';
import { installDevLogProxy } from './dev-log-proxy.ts';

const patience = { timeout: 20_000 };
/**
 * Kept because installing the fetch bridge replaces the global `fetch`, which other tests would
 * then go on using.
 */
const fetchDirectly = globalThis.fetch;
afterEach(() => {
  globalThis.fetch = fetchDirectly;
  vi.restoreAllMocks();
});

function openWindow(isLauncher: boolean): FakeWindow {
  const window = new FakeWindow(new FakeHost(), {});
  addBridgedWindow({ window, isLauncher });
  return window;
}

test('log lines go both ways, those of this side to the main window', async () => {
  installDevLogProxy();
  const launcher = openWindow(true);
  const main = openWindow(false);
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const info = vi.spyOn(console, 'info').mockReturnValue();
  const log = (window: FakeWindow, method: string, isLauncher: boolean) =>
    window.page.received$.next({
      channel: 'dev-log-proxy',
      values: [{ method, args: ['text'], isLauncher }],
    });
  log(launcher, 'warn', true);
  // `success` is no console function, so it ends up in `info`. The prefix comes from the line's
  // `isLauncher`.
  log(main, 'success', false);
  expect(warn).toHaveBeenCalledWith('(launcher-renderer)', 'text');
  expect(info).toHaveBeenCalledWith('(persistent-renderer)', 'text');

  const send: unknown = Reflect.get(globalThis, 'sendLogToTheOtherSide');
  // Sent while no main page listens yet; the line must reach the page once its port is there.
  if (typeof send === 'function') void send('info', 'early');
  main.page.port$.next({} as never);
  await vi.waitFor(
    () => expect(main.page.sent).toEqual([['dev-log-proxy', { method: 'info', args: ['early'] }]]),
    patience,
  );
  // The main page is remembered in module state until its window closes. Left open, it could be
  // handed the requests of the next test.
  main.destroy();
});

test('the main window’s page makes the web requests of this process', async () => {
  installDevFetchBridge();
  const { page } = openWindow(false);
  const asked = [
    fetch('https://example.test/a', { method: 'POST', body: 'question', headers: { 'x-a': '1' } }),
    fetch('https://example.test/b'),
    fetch('https://example.test/c'),
  ] as const;
  page.port$.next({} as never);
  await vi.waitFor(() => expect(page.sent).toHaveLength(3), patience);
  const answer = (path: string, ...values: unknown[]) => {
    // Finds the request by the end of its address, not by order, and answers with the id that was
    // sent along, the second value of the message.
    const request = page.sent.find(([, , record]) => Object(record).url.endsWith(path));
    page.received$.next({
      channel: 'dev-fetch-bridge-response',
      values: [request?.[1], ...values],
    });
    return request?.[2];
  };
  // An answer with an id that nobody waits for must disturb none of the three requests.
  page.received$.next({ channel: 'dev-fetch-bridge-response', values: ['unknown'] });
  const body = new TextEncoder().encode('answer');
  const record = answer('/a', {
    body,
    status: 201,
    statusText: 'Created',
    headers: { 'x-b': '2' },
  });
  // The text given as body crosses to the page as bytes.
  expect(record).toMatchObject({ method: 'POST', body: new TextEncoder().encode('question') });
  expect(record).toHaveProperty(['headers', 'x-a'], '1');
  answer('/b', undefined, new Error('offline'));
  // Neither a response nor an error comes with this id, and the request must still end, with an
  // error of its own.
  answer('/c');

  const response = await asked[0];
  expect([response.status, response.headers.get('x-b')]).toEqual([201, '2']);
  expect(await response.text()).toBe('answer');
  await expect(asked[1]).rejects.toThrow('offline');
  await expect(asked[2]).rejects.toThrow('No response received');
});
