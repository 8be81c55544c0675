/*
 * Takes the application through a sign-in, several mishaps, a second run on the same data and a
 * change of user. Signing in leads out of the application and back: it opens an address in the
 * desktop's browser, decideSignIn answers that with a link, and a further start brings the link to
 * the running application. The first run has to recover from a lost network, a reload, a crashed
 * page and a crashed worker. The second must find the user still signed in, as it shares the data
 * folder and the cloud with the first.
 */
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { decideSignIn } from '#cloud/sign-in.ts';
import { startCloud } from '#cloud/start-cloud.ts';
import { type RunningApplication, startApplication } from './application.ts';
import { openDesktop, temporaryFolder } from './desktop.ts';
import { noteOpenedAddress } from './note-opened-address.ts';
import { takeMesh } from './page-mesh.ts';

const patience = { timeout: 180_000 };

// Four starts of the application.
test('a user signs in once, and signs out for the next one', async () => {
  // What is declared later is disposed first: the applications, then the cloud, the folder and at
  // last the desktop that they ran on.
  await using desktop = await openDesktop();
  await using folder = await temporaryFolder();
  await using stack = new AsyncDisposableStack();
  const cloud = stack.adopt(await startCloud(), (own) => own.close());
  const userDataPath = join(folder.path, 'data');
  const openedAddress = await noteOpenedAddress(desktop, folder.path);

  const signIn = async (application: RunningApplication, email: string) => {
    const page = await application.page('main');
    await page.getByRole('button', { name: 'Sign up or log in' }).click(patience);
    const link = await decideSignIn(await openedAddress(), { allowAs: email });
    // This is the exit code of the further start, which ends by itself while the first application
    // goes on.
    expect(await application.startAgain(link)).toBe(0);
  };

  // The end of this block closes the first run, which must be over before the next one takes the
  // same data folder.
  {
    const env = { VESK_NETWORK_PROBE_INTERVAL_MS: '500', VESK_NETWORK_RETRY_INTERVAL_MS: '500' };
    await using first = await startApplication({ desktop, cloud, userDataPath, env });
    await signIn(first, 'maya.lindqvist@brightwater.example');
    const page = await first.page('main');
    await page.getByRole('button', { name: 'Account Maya' }).waitFor(patience);
    await outlivesMishaps(first);
  }

  await using application = await startApplication({ desktop, cloud, userDataPath });
  let page = await application.page('main');
  await page.getByRole('button', { name: 'Account Maya' }).waitFor(patience);
  await page.getByRole('button', { name: 'Account' }).click();
  // Listens before the click on "Log out", because the page closes in the course of it and the
  // event would not come twice.
  const restarted = page.waitForEvent('close', patience);
  // The cloud leaves one call without an answer. That keeps the notice up long enough to be seen,
  // and logging out has to come to its end all the same.
  await cloud.control.setFault('authTokenRevoke', { kind: 'hang', times: 1 });
  await page.getByRole('menuitem', { name: 'Log out' }).click();
  await page.getByText('Logging out…').waitFor(patience);
  await restarted;

  await signIn(application, 'oliver.ashworth@brightwater.example');
  // The old page closed with the restart, so the variable needs the new one.
  page = await application.page('main');
  await page.getByRole('button', { name: 'Account Oliver' }).waitFor(patience);
  // count() doesn't wait. It proves something only because Oliver's button is there already.
  expect(await page.getByText('Maya').count()).toBe(0);
});

/**
 * Causes one mishap after another and waits for the recovery each time, so that each begins with a
 * working application.
 */
async function outlivesMishaps({ cloud, page }: RunningApplication): Promise<void> {
  const before = await page('main');
  const notice = before.getByText('Could not connect to the Internet');
  await cloud.control.setFault('checkApp', { kind: 'break' });
  await notice.waitFor(patience);
  await cloud.control.clearFaults();
  await notice.waitFor({ ...patience, state: 'hidden' });

  // A page that the user has touched may load itself again, though it can't be closed.
  const readMark = () => before.evaluate(() => Reflect.get(globalThis, 'mark'));
  await before.evaluate(() => {
    Reflect.set(globalThis, 'mark', true);
    location.reload();
  });
  // The mark belongs to the old document, so undefined means that a new one has loaded. Between
  // the two, evaluate may fail; that counts as true, which is "not yet".
  await expect.poll(() => readMark().catch(() => true), patience).toBeUndefined();

  // Not awaited, since goto fails when the page crashes, and the listener on the next line must be
  // in place before that.
  before.goto('chrome://crash').catch(() => {});
  await before.waitForEvent('crash', patience);
  const after = await page('main');
  await after.getByRole('button', { name: 'Account Maya' }).waitFor(patience);

  // The thread that holds the sign-in. Calls on their way are lost with it.
  const launcher = await page('launcher');
  await takeMesh(launcher);
  await launcher.evaluate(() => testMesh.getp('pelloc-worker-health').crashWorker('hvk-api'));
  await expect
    .poll(async () => {
      // Gives false while the worker's restartCount is 0, and the account's address once it is 1
      // or more. Only the address contains "maya", so an answer from before the crash can't end
      // the wait.
      const health = launcher.evaluate(async () => {
        const workers = await testMesh.getp('pelloc-worker-health').getWorkerHealth();
        const isBack = workers.some(({ name, restartCount }) => name === 'hvk-api' && restartCount);
        return isBack && (await testMesh.getp('vesk-auth').getCurrentAccount())?.email;
      });
      return health.catch(() => undefined);
    }, patience)
    .toContain('maya');
  // Until the new thread answers, the page may take the network for gone.
  await after.getByRole('button', { name: 'Account Maya' }).waitFor(patience);
}
