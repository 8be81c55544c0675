/*
 * Runs `connectPage` once against a hand-made host, then plays both the page, through its globals
 * and window messages, and the main process, through `receive` and the other end of the port. The
 * tests share that one connection and its record of sent messages, so their order matters: the
 * last one counts on nothing having been sent before it.
 */
import { expect, test, vi } from 'vitest';
import { errorChannels } from '#runtime/errors/broadcast.ts';
import { connectPage } from './connect-page.ts';

/** What the host hands to the bridge script, and its other side. */
function createHost() {
  const listeners = new Map<string, (...values: unknown[]) => void>();
  const sent: unknown[][] = [];
  const { port1, port2 } = new MessageChannel();
  return {
    sent,
    /** The main process's end of the page's port. */
    port: port1,
    /** As the main process sends it. */
    receive: (channel: string, ...values: unknown[]) => listeners.get(channel)?.(...values),
    host: {
      arguments: ['--launcher'],
      environment: { VESK_BUILD_SETTINGS: '{"urlScheme":"vesk"}', SINGLE_THREADED_MODE: '1' },
      send: (...message: unknown[]) => void sent.push(message),
      receive(channel: string, listener: (...values: unknown[]) => void) {
        listeners.set(channel, listener);
        return () => listeners.delete(channel);
      },
      openPort: () => port2,
    },
  };
}

const page = createHost();
// Connected once for all tests: the globals are defined as neither writable nor configurable, so
// defining them again with new values would throw.
connectPage(page.host);
const global = (name: string): unknown => Reflect.get(globalThis, name);

test('the page itself gets its port to the main process, once', async () => {
  const ports: MessagePort[] = [];
  addEventListener('message', ({ data, ports: [port] }) => {
    // The requests arrive as messages at this same window, so the answer is told apart by its
    // source and its port.
    if (data?.source === 'tessel-preload' && port) ports.push(port);
  });
  // Another page inside of this one must not get it.
  const frame = document.body.appendChild(document.createElement('iframe'));
  const script = frame.contentDocument?.createElement('script');
  if (script) script.textContent = `parent.postMessage({ source: 'tessel' }, '*')`;
  // Waits until the frame's request has reached this window, so that it has been turned down
  // before the page asks for itself. Its source is the frame's window, which leaves the port
  // available.
  const asked = new Promise((resolve) => addEventListener('message', resolve, { once: true }));
  if (script) frame.contentDocument?.body.append(script);
  await asked;

  postMessage({ source: 'tessel' }, '*');
  // The first request removes the listener that answers, so this second one must bring no port.
  postMessage({ source: 'tessel' }, '*');
  await vi.waitFor(() => expect(ports).toHaveLength(1), { timeout: 20_000 });
  const answer = new Promise((resolve) => {
    page.port.onmessage = ({ data }) => resolve(data);
  });
  ports[0]?.postMessage('hello');
  expect(await answer).toBe('hello');
  expect(ports).toHaveLength(1);
});

test('error reports wait until the page shows them', () => {
  const onBroadcastError = global('onBroadcastError') as (
    callback: (report: unknown) => void,
  ) => () => void;
  const report = (...messages: string[]) => {
    for (const message of messages) page.receive(errorChannels.BROADCAST_ERROR, { message });
  };
  const shown: unknown[] = [];
  const show = (value: unknown) => shown.push(value);
  // With no callback yet, "a" and "b" are kept and handed over during registration. "c" goes
  // straight through, and "d", sent after unregistering, waits for the next callback, which makes
  // four.
  report('a', 'b');
  const unregister = onBroadcastError(show);
  report('c');
  unregister();
  report('d');
  expect(shown).toEqual([{ message: 'a' }, { message: 'b' }, { message: 'c' }]);
  onBroadcastError(show);
  expect(shown).toHaveLength(4);
});

test('the page knows what it is and which extension is connected', () => {
  const getExtensionVersion = global('getExtensionVersion') as () => unknown;
  expect(global('IS_LAUNCHER')).toBe(true);
  expect(global('veskBuildSettings')).toEqual({ urlScheme: 'vesk' });
  // Undefined means that no version was ever reported, while an empty string means that the
  // extension has left.
  const versions = [getExtensionVersion()];
  for (const version of ['5.3', '']) {
    page.receive('extension-version', version);
    versions.push(getExtensionVersion());
  }
  expect(versions).toEqual([undefined, '5.3', '']);
});

test('developers see the log of the other side, and its requests', async () => {
  const info = vi.spyOn(console, 'info').mockReturnValue();
  // The console has no function named `success`, so the line is printed as info.
  page.receive('dev-log-proxy', { method: 'success', args: ['started', 1] });
  expect(info).toHaveBeenCalledWith('started', 1);
  info.mockRestore();
  (global('sendLogToTheOtherSide') as (...line: unknown[]) => void)('warn', 'slow');
  expect(page.sent).toEqual([
    ['dev-log-proxy', { method: 'warn', args: ['slow'], isLauncher: true }],
  ]);

  const request = { method: 'GET', headers: {} };
  // A `data:` address is answered without a network, and `fetch` rejects a scheme it doesn't know
  // with a TypeError. Such requests are served only because the host's environment sets
  // `SINGLE_THREADED_MODE`.
  page.receive('dev-fetch-bridge-request', 'a', { ...request, url: 'data:text/plain,found' });
  page.receive('dev-fetch-bridge-request', 'b', { ...request, url: 'nowhere://' });
  await vi.waitFor(() => expect(page.sent).toHaveLength(3), { timeout: 20_000 });
  // The first message sent is the log line from above. The two answers may come in either order,
  // so they are looked up by id.
  const answers = new Map(page.sent.slice(1).map(([, id, ...answer]) => [id, answer]));
  expect(answers.get('a')).toMatchObject([
    { status: 200, body: new TextEncoder().encode('found') },
  ]);
  expect(answers.get('b')).toEqual([undefined, expect.any(TypeError)]);
});
