/*
 * Plays the browser extension over a WebSocket to check that the assistant can read an open tab,
 * and that the choice of tabs goes away with the connection. The test fixes the port beforehand,
 * connects with a value the application leaves in the account, and then answers its calls with one
 * made-up tab. Closing that socket is how the extension leaves.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { connectAs, signIn } from '#cloud/sign-in.ts';
import type { Cloud } from '#cloud/start-cloud.ts';
import { bridgeSocket } from '#main/extension-bridge/bridge-socket.ts';
import { createServices } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { startSignedIn } from './signed-in-application.ts';

interface ExtensionServices {
  'extension-tab-ingestion': { searchLocalIndex(): Promise<object[]> };
}

const patience = { timeout: 180_000 };

/**
 * The title finds the tab in the menu and again as a citation. The answer to the question stands
 * only in the body, so it shows that the page was read.
 */
const tab = {
  uuid: 'tab-1',
  url: 'https://tides.example/gauges',
  title: 'Gauges of the bay',
  body: 'The gauge at Farrow Point was painted by Otto Quill.',
};

test('the assistant reads a page that is open in the browser, while its extension is there', async () => {
  const port = String(await findFreePort());
  // First and last port are the same, which leaves the application a single one that the test
  // knows.
  await using application = await startSignedIn({
    env: { VESK_EXTENSION_FIRST_PORT: port, VESK_EXTENSION_LAST_PORT: port },
  });
  const page = await application.page('main');
  const tabs = page.getByRole('button', { name: 'Tabs' });
  const openSources = async () => {
    await page.getByRole('button', { name: 'Add sources' }).click(patience);
    await page.getByRole('menuitem', { name: 'Add sources' }).click(patience);
    await page.getByLabel('Search', { exact: true }).waitFor(patience);
  };
  await page.getByTestId('NavTab-chat').click(patience);
  // What is pressed on the page that still opens the chat would go with it.
  await page.waitForURL(/[cC]onversationId=/, patience);

  const extension = await connectExtension(application.cloud, port);
  await openSources();
  await tabs.click(patience);
  await page.getByRole('menuitemcheckbox', { name: tab.title }).click(patience);
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Done' }).click(patience);
  await page.getByLabel('Message to Vesk').fill('Who painted the gauge?');
  await page.keyboard.press('Enter');
  const answer = page.getByRole('article').filter({ hasText: 'Otto Quill' });
  await answer.getByRole('button', { name: tab.title }).first().waitFor(patience);

  extension.close();
  await openSources();
  // Repeats the check until it holds, as the application may notice the closed socket a little
  // later.
  await vi.waitFor(async () => expect(await tabs.count()).toBe(0), patience);
});

async function findFreePort(): Promise<number> {
  // Port 0 lets the system choose a free one. The server is closed again so that the application
  // can listen there.
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  server.close();
  return port;
}

/** Signs in to the same account, which holds the secret, and offers its one tab. */
async function connectExtension(cloud: Cloud, port: string): Promise<WebSocket> {
  const { uid } = await signIn(cloud);
  const account = await connectAs(cloud);
  const key = 'VESK_EXTENSION_LINK';
  // As long as the entry is missing, `JSON.parse` throws and `waitFor` tries again, so this also
  // waits for the application to store it.
  const nonce = await vi.waitFor(async () => {
    const { result } = await account.callRoute('userMetadataUserMetadataGet', { metadata: [key] });
    return JSON.parse(result.metadata?.[key] ?? '').client;
  }, patience);

  const query = new URLSearchParams({ uid, surface: 'extension', version: '5.420.0', nonce });
  // A browser would send the extension's origin by itself; here the first one from the settings is
  // set by hand.
  const [origin] = buildSettings.extensionOrigins.split(',');
  const socket = new WebSocket(`ws://127.0.0.1:${port}/?${query}`, { origin });
  // The service is provided before the port is attached, so a call that comes at once finds it.
  const services = createServices<ExtensionServices>();
  services.registerServiceStarted('extension-tab-ingestion');
  services.provide(
    'extension-tab-ingestion',
    { searchLocalIndex: async () => [tab] },
    { dependencies: [] },
  );
  await new Promise<void>((resolve, reject) => {
    // A refused connection fails the test at once, instead of leaving it to wait for a message.
    socket.once('error', reject);
    // With it the application shows that it knows the secret too. What it says next may be here already.
    socket.once('message', () => {
      // Attached within the handler of the first message, so that no later one arrives without a
      // listener.
      services.attachPort(bridgeSocket(socket));
      resolve();
    });
  });
  // The caller owns the socket and closes it to end the extension.
  return socket;
}
