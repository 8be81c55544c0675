import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { settledUsers } from '#cloud/sample-team.ts';
import { decideSignIn } from '#cloud/sign-in.ts';
import {
  type ApplicationOptions,
  type RunningApplication,
  startApplication,
} from './application.ts';
import { openDesktop, temporaryFolder } from './desktop.ts';
import { noteOpenedAddress } from './note-opened-address.ts';

const patience = { timeout: 180_000 };

export interface SignedInOptions extends ApplicationOptions {
  /** One of the sample users. */
  email?: string;
  /** Who has never signed in before is left at the first page of their onboarding. */
  staysInOnboarding?: boolean;
}

export interface SignedInApplication extends RunningApplication {
  /** Waits until the application opens another page in the user's browser. */
  openedAddress(): Promise<string>;
}

/** The whole application with somebody signed in, for tests that begin after that. */
export async function startSignedIn({
  email = 'maya.lindqvist@brightwater.example',
  staysInOnboarding = false,
  ...options
}: SignedInOptions = {}): Promise<SignedInApplication> {
  await using stack = new AsyncDisposableStack();
  const desktop = options.desktop ?? stack.use(await openDesktop());
  const folder = stack.use(await temporaryFolder());
  const openedAddress = await noteOpenedAddress(desktop, folder.path);
  const userDataPath = join(folder.path, 'data');
  const isSettled = settledUsers.some((user) => user.email === email);
  // Newcomers see the start page first where it takes longer to learn that they are new.
  const env = {
    ...(!isSettled && { VESK_SIGN_IN_FIRST_PAGE_TIME_LIMIT_MS: '60000' }),
    ...options.env,
  };
  const application = stack.use(await startApplication({ userDataPath, ...options, env, desktop }));

  const page = await application.page('main');
  await page.getByRole('button', { name: 'Sign up or log in' }).click(patience);
  const link = await decideSignIn(await openedAddress(), { allowAs: email });
  await application.startAgain(link);
  if (isSettled) {
    await page.getByRole('navigation').first().waitFor(patience);
  } else {
    await page.getByTestId('onboarding-step').waitFor(patience);
    if (!staysInOnboarding) await passOnboarding(page);
  }

  const owned = stack.move();
  return { ...application, openedAddress, [Symbol.asyncDispose]: () => owned.disposeAsync() };
}

/** As somebody who wants to begin: chooses nothing that needn't be. */
async function passOnboarding(page: Page): Promise<void> {
  await page.getByRole('radio', { name: 'Other' }).check(patience);
  const progress = page.getByRole('progressbar');
  const last = Number(await progress.getAttribute('aria-valuemax', patience));
  for (let step = 1; step <= last; step += 1) {
    await page.locator(`[role="progressbar"][aria-valuenow="${step}"]`).waitFor(patience);
    await page.getByRole('button', { name: /^(Continue|Start Vesk)$/ }).click(patience);
  }
  // The navigation may lie behind an introduction, where nobody finds it.
  await page.getByTestId('onboarding-step').waitFor({ ...patience, state: 'detached' });
}
