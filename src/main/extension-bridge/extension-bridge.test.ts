/*
 * Drives the bridge from outside: a test process supplies account, flag and user metadata, and
 * real WebSocket clients play the extension on the port that the bridge opens. Tests steer it
 * through account$ and flag$, and read the nonces from metadata, which the bridge fills itself.
 * connect() only sends claims and records frames, while join() also ties a second set of services
 * to the socket. Both read port and nonces when they are called, so beforeEach has to have
 * finished.
 */
import { once } from 'node:events';
import { type AddressInfo, createServer } from 'node:net';
import { BehaviorSubject, type Subscription } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { createServices, runtime, type Services } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { startTestProcess, type TestProcess } from '#runtime/test-process.ts';
import { collectTelemetry } from '#runtime/test-telemetry.ts';
import type { FeatureValue } from '#services/experimentation/contract.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { addBridgedWindow } from '../bridge/bridged-windows.ts';
import { FakeHost } from '../windows/testing/fake-host.ts';
import { updateWorker } from '../workers/worker-table.ts';
import { bridgeSocket } from './bridge-socket.ts';
import { getExtensionVersion } from './extension-version.ts';
import { startExtensionBridge } from './start-extension-bridge.ts';

interface ExtensionServices extends Omit<Services, 'extension-tab-ingestion'> {
  'extension-tab-ingestion': { searchLocalIndex(query: string): string[] };
}

const patience = { timeout: 20_000 };
const [origin = ''] = buildSettings.extensionOrigins.split(',');
const takeTelemetry = collectTelemetry();
const account$ = new BehaviorSubject<Account | undefined>(undefined);
const flag$ = new BehaviorSubject<FeatureValue>('ON');
let metadata: Record<string, string>;
let main: TestProcess;
let bridge: Subscription;
let port: number;

beforeEach(async () => {
  metadata = {};
  main = startTestProcess();
  main.provide('vesk-auth', { listenForAccount: () => account$ });
  main.provide('experimentation', { listenForFeatureValue: () => flag$ });
  main.provide('user-metadata', {
    getUserMetadata: async ([key = '']) => ({ [key]: metadata[key] }),
    setUserMetadata: async (values) => void Object.assign(metadata, values),
  });
  // The first port of the range is taken.
  const other = createServer().listen(0, '127.0.0.1');
  // A server has no address before it listens, so the port can't be read any earlier.
  await once(other, 'listening');
  const { port: taken } = other.address() as AddressInfo;
  // The range begins with the taken port, so every test also passes through the step to the next
  // one: with 50000 taken, the bridge tries 50000, fails and goes on to 50001.
  Object.assign(buildSettings, { extensionFirstPort: taken, extensionLastPort: taken + 100 });
  // Both subjects outlive a test and keep their last value, so a test that switched the flag off
  // or signed out would otherwise decide the next one.
  flag$.next('ON');
  account$.next({ account_id: 'a', uid: '7' });
  await takeTelemetry();
  bridge = startExtensionBridge();
  port = await findPort();
  // Not sooner: the bridge could then get the first port after all.
  other.close();
  // The bridge listens first and obtains the nonces afterwards, so the port can be known while
  // metadata is still empty. A client of that moment would show an empty nonce and be refused.
  await vi.waitFor(() => expect(nonces()).toBeDefined(), patience);
});

afterEach(async () => {
  bridge.unsubscribe();
  // The version belongs to its module, and as long as it is set, newcomers are refused, those of
  // the next test too. It is undefined if nobody ever got in and "" after somebody left, hence
  // falsy.
  await vi.waitFor(() => expect(getExtensionVersion()).toBeFalsy(), patience);
  main.stop();
});

// Each row spoils one claim and leaves the others at defaults that are let in, so the refusal is
// due to that claim. The host goes only into the header; the socket still reaches the bridge. An
// empty string counts as given, so it doesn't bring back the default.
test.each<[string, Parameters<typeof connect>[0]]>([
  ['a web page', { origin: 'https://havlund.example' }],
  ['a page whose host name leads here', { host: 'rebound.example' }],
  ['a request for another port', { host: '127.0.0.1:1' }],
  ['another user', { uid: '8' }],
  ['a wrong nonce', { nonce: 'guessed' }],
  ['no nonce', { nonce: '' }],
  ['no version', { version: '' }],
  ['no surface', { surface: '' }],
])('%s is refused without a word', async (_, claims) => {
  const { socket, frames } = connect(claims);
  // Of those that aren't open no frame is read, however long.
  const opened = vi.fn();
  socket.on('open', opened);
  await closed(socket);
  expect(opened).not.toHaveBeenCalled();
  expect(frames).toEqual([]);
  expect(getExtensionVersion()).toBeFalsy();
});

// The first row is exactly the lowest version that may offer the service, the third lies just
// below it. 5.1000.2 shows that numbers are compared, for as text it would come before 5.373.0.
// "newest" is no version at all: it may still connect, but offers nothing.
test.each([
  ['5.373.0', ['extension-tab-ingestion']],
  ['5.1000.2', ['extension-tab-ingestion']],
  ['5.372.9', []],
  ['newest', []],
])('version %s calls services and may offer %o', async (version, offered) => {
  const extension = await join({ version });
  expect(extension.frames[0]).toBe(nonces()?.server);
  const before = runtime.discoveryInstance.availableServices();
  // "settings" is on no list of what the extension may offer, so it must be missing in every row.
  for (const name of ['extension-tab-ingestion', 'settings'] as const) {
    extension.services.registerServiceStarted(name);
    extension.services.provide(name, {} as never, { dependencies: [] });
  }
  // What the extension announced before its call has arrived by the time of the answer.
  await extension.services.getp('user-metadata').getUserMetadata(['A']);
  const now = runtime.discoveryInstance.availableServices();
  expect([...now].filter((name) => !before.has(name))).toEqual(offered);
});

test('one extension at a time, and the next when it has left', async () => {
  const first = await join();
  const second = connect();
  await closed(second.socket);
  expect(second.frames).toEqual([]);
  expect(getExtensionVersion()).toBe('5.400.0');
  first.socket.close();
  // The bridge hears of the end later than this side asks for it, and until then the next one
  // would be refused.
  await vi.waitFor(() => expect(getExtensionVersion()).toBe(''), patience);
  await join({ version: '5.401.0' });
  expect(getExtensionVersion()).toBe('5.401.0');
});

test('two that connect at the same moment: one gets in', async () => {
  const both = [connect(), connect()];
  // Both can pass the check before either is admitted, and the loser is then closed after it has
  // opened. So it is the frames that tell who got in: the winner alone receives the server nonce.
  await Promise.race(both.map(({ socket }) => closed(socket)));
  await vi.waitFor(
    () => expect(both.filter(({ frames }) => frames.length > 0)).toHaveLength(1),
    patience,
  );
});

test.each([
  ['the flag is off', () => flag$.next('OFF')],
  ['the user signs out', () => account$.next(undefined)],
])('when %s, the connection ends and nobody gets another', async (_, change) => {
  const { socket } = await join();
  change();
  await once(socket, 'close');
  const again = connect();
  // once() rejects when the socket emits "error". The port is still the old one, where nothing
  // listens any more.
  await expect(once(again.socket, 'open')).rejects.toThrow('ECONNREFUSED');
});

test('when another user signs in, the connection ends and theirs is awaited', async () => {
  const { socket } = await join();
  account$.next({ account_id: 'b', uid: '8' });
  await once(socket, 'close');
  // The bridge closed its server and listens anew, perhaps on another port, as the first of the
  // range is free by now.
  port = await findPort();
  await vi.waitFor(() => expect(getExtensionVersion()).toBe(''), patience);
  // The slot is empty and the nonce still fits, since metadata here is the same for both users.
  // Only uid 7 is left as the reason.
  await expect(join()).rejects.toThrow('Refused');
  await join({ uid: '8' });
});

test('broken frames change nothing', async () => {
  const { socket, services } = await join();
  await takeTelemetry();
  const nodes = () => [...runtime.discoveryInstance.availableServices()];
  const before = nodes();
  const frames = [
    'hello',
    '',
    '{"type":"identity"',
    'null',
    '[]',
    '{"type":"identity","payload":{"id":1,"nodes":[]}}',
    '{"type":"add-service","payload":{"id":"x"}}',
    '{"type":"relay","payload":{"destination":"__proto__","source":"x"}}',
    '{"__proto__":{"type":"remove-node"},"payload":null}',
    Buffer.from([0, 1, 2]),
  ];
  // Ten frames in turn, so each is sent a hundred times. Three aren't JSON and get logged, the
  // binary one is dropped, and the others parse and reach the mesh.
  for (let count = 0; count < 1000; count += 1) socket.send(frames[count % frames.length] ?? '');
  // Frames keep their order, so the answer means that those before it have been handled, and that
  // the connection survived them.
  await services.getp('user-metadata').getUserMetadata(['A']);
  expect(nodes()).toEqual(before);
  const { lines } = await takeTelemetry();
  expect(lines.map(({ message }) => message).join()).toContain(
    'Failed to parse Server WebSocket message',
  );
  expect(JSON.stringify(lines)).not.toContain('hello');
});

test('pages and workers learn the version, also those that start later', async () => {
  const fake = new FakeHost();
  const window = await fake.host.windows.create({});
  const [created] = fake.created;
  addBridgedWindow({ window, isLauncher: false });
  const { socket } = await join({ version: '5.400.1' });
  created?.page.port$.next({} as never);
  const postMessage = vi.fn();
  updateWorker('search', { isRunning: true, thread: { postMessage } as never });
  // Another change of the table must not tell "search" the same version twice; the exact list of
  // calls below would show it.
  updateWorker('other', { isRunning: true });
  socket.close();
  // Only the last three count, because a window is also told the current version when it is added,
  // if there is one. The three come from the connection, the new port and the departure.
  await vi.waitFor(
    () =>
      expect(created?.page.sent.slice(-3)).toEqual(
        ['5.400.1', '5.400.1', ''].map((version) => ['extension-version', version]),
      ),
    patience,
  );
  expect(postMessage.mock.calls).toEqual(
    ['5.400.1', ''].map((version) => [{ type: 'extension-version', version }]),
  );
  window.destroy();
  updateWorker('search', { isRunning: false, thread: undefined });
});

function nonces(): { client: string; server: string } | undefined {
  // The bridge stores a single entry, so its key needn't be known here.
  const [text] = Object.values(metadata);
  return text === undefined ? undefined : JSON.parse(text);
}

/** From the log: other programs may listen in the range as well. */
function findPort(): Promise<number> {
  return vi.waitFor(async () => {
    const { lines } = await takeTelemetry();
    const text = lines.map(({ message }) => message).join();
    // Depends on the wording of the message in listenOnFreePort; if that changes, no test gets
    // past its setup.
    const [, digits] = /successfully created on port (\d+)/.exec(text) ?? [];
    if (!digits) throw new Error('It does not listen yet');
    return Number(digits);
  }, patience);
}

/**
 * The defaults are worked out at each call and describe an extension that is let in.
 */
function connect({
  origin: from = origin,
  host = `127.0.0.1:${port}`,
  uid = '7',
  surface = 'extension',
  version = '5.400.0',
  nonce = nonces()?.client ?? '',
} = {}) {
  const query = new URLSearchParams({ uid, surface, version, nonce });
  const socket = new WebSocket(`ws://127.0.0.1:${port}/?${query}`, {
    origin: from,
    headers: { host },
  });
  const frames: string[] = [];
  socket.on('message', (data) => frames.push(String(data)));
  // "close" comes after it.
  socket.on('error', () => {});
  return { socket, frames };
}

/** Also after a refusal, which is an error first. */
function closed(socket: WebSocket): Promise<unknown> {
  // once() would reject on the error that precedes the close.
  return new Promise((resolve) => socket.on('close', resolve));
}

/** Connects and joins the mesh. */
async function join(claims: Parameters<typeof connect>[0] = {}) {
  const { socket, frames } = connect(claims);
  const services = createServices<ExtensionServices>();
  await new Promise<void>((resolve, reject) => {
    // The first frame is the server nonce, which isn't meant for the mesh. bridgeSocket adds its
    // listener while that frame is being delivered, and Node calls only those that were there
    // before, so the port never sees it.
    socket.once('message', () => {
      services.attachPort(bridgeSocket(socket));
      resolve();
    });
    socket.once('close', () => reject(new Error('Refused')));
  });
  return { socket, frames, services };
}
