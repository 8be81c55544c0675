/*
 * Connects, reconnects and refuses apps the way a user does, with a real browser beside the
 * application. The main window opens an address, the browser visits it and decides there, and the
 * link that it is led to is handed to a second start of the application, which passes the result
 * on. The launcher window is never clicked: it only listens, to show that the news reaches other
 * windows. Each visit needs the address opened just before it.
 */
import { type Browser, chromium, type Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { findChromium } from '#host/find-chromium.mjs';
import { takeMesh } from './page-mesh.ts';
import { startSignedIn } from './signed-in-application.ts';

const patience = { timeout: 180_000 };

test('an app that is connected in the browser is connected in every window', async () => {
  await using stack = new AsyncDisposableStack();
  const application = stack.use(await startSignedIn());
  const executablePath = findChromium() ?? '';
  // Adopted after the application, so the browser is closed first.
  const browser = stack.adopt(await chromium.launch({ executablePath }), (own) => own.close());
  const main = await application.page('main');
  const launcher = await application.page('launcher');
  await takeMesh(launcher);
  await launcher.evaluate(() => {
    // Lives in the launcher's page, since the callback runs there; the test reads it later through
    // the global object. The subscription starts before anything is connected, so no change can be
    // missed.
    const names: (string | undefined)[] = [];
    Object.assign(globalThis, { names });
    testMesh
      .get('vesk-connectors')
      .listenForConnections()
      .subscribe((list) => names.push(...list.map(({ branding }) => branding?.display_name)));
  });
  await main.getByRole('navigation').getByText('Settings').click(patience);
  await main.getByRole('tab', { name: 'Apps', exact: true }).click(patience);

  // Goes only as far as the decision in the browser. The application doesn't know the outcome
  // until the caller hands it the link with comesBack.
  const connect = async (app: string, decision: 'Allow' | "Don't allow") => {
    await rowOf(main, app).getByRole('button', { name: 'Connect' }).click(patience);
    await main.getByRole('dialog').getByRole('button', { name: 'Connect' }).click(patience);
    return visitApp(browser, await application.openedAddress(), decision);
  };
  /** Notices go after a few seconds, and on a busy machine the second start may take longer to end. */
  const comesBack = (link: string, notice: string) =>
    Promise.all([main.getByText(notice).waitFor(patience), application.startAgain(link)]);
  const asana = await connect('Asana', 'Allow');
  await comesBack(asana.link, 'Asana was successfully connected');
  await rowOf(main, 'Asana').getByRole('button', { name: 'Connected' }).waitFor(patience);
  // The function runs in the page and can't see the test's variables, so it gets the names from
  // the global object.
  await launcher.waitForFunction(
    () => Reflect.get(globalThis, 'names').includes('Asana'),
    undefined,
    patience,
  );
  await asana.page.getByText('Asana is now connected').waitFor(patience);

  // Done in the cloud, behind the application's back, so the page has to ask again before it can
  // show the problem.
  await application.cloud.control.expireConnections('maya.lindqvist@brightwater.example', 'jira');
  // The apps ask for news when they are opened, and they aren't left before the other tab is there.
  await main.getByRole('tab', { name: 'General' }).click();
  await main.getByRole('heading', { name: 'Language' }).waitFor(patience);
  await main.getByRole('tab', { name: 'Apps', exact: true }).click();
  await main.getByText('Your Jira connection had some issues.').waitFor(patience);
  await main.getByRole('button', { name: 'Reconnect' }).click();
  const jira = await visitApp(browser, await application.openedAddress(), 'Allow');
  await comesBack(jira.link, 'Jira has been reconnected');
  await rowOf(main, 'Jira').getByRole('button', { name: 'Connected' }).waitFor(patience);

  const figma = await connect('Figma', "Don't allow");
  await figma.page.getByText('Failed to connect').waitFor(patience);
  // Both ids are empty after a refusal, so the link names no connection that the application could
  // find.
  expect(figma.link).toMatch(/connector_id=&connection_id=$/);
  await comesBack(figma.link, 'Could not detect new Figma connection');
  await rowOf(main, 'Figma').getByRole('button', { name: 'Connect' }).waitFor(patience);
});

function rowOf(page: Page, app: string) {
  return page.getByRole('listitem').filter({ hasText: app });
}

/** Decides there as the user, and answers the link that leads back to the application. */
async function visitApp(browser: Browser, address: string, decision: string) {
  const page = await browser.newPage();
  // Waiting starts before the page is opened, because the request may follow the click at once and
  // would otherwise be missed.
  const link = page.waitForRequest(/^vesk:/, patience);
  // If a step below fails first, nobody awaits this promise any more, and its later failure would
  // count as unhandled. The await at the end still gets the error.
  link.catch(() => {});
  await page.goto(address);
  await page.getByRole('button', { name: decision, exact: true }).click(patience);
  // What went well leads back by itself.
  if (decision !== 'Allow')
    await page.getByRole('button', { name: 'Close window' }).click(patience);
  // The page stays open for callers that check what it says; it goes when the browser is closed.
  return { page, link: (await link).url() };
}
