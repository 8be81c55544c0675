import { join } from 'node:path';
import { decideSignIn } from '#cloud/sign-in.ts';
import {
  type ApplicationOptions,
  type RunningApplication,
  startApplication,
} from './application.ts';
import { openDesktop, temporaryFolder } from './desktop.ts';
import { noteOpenedAddress } from './note-opened-address.ts';

const patience = { timeout: 60_000 };

export interface SignedInOptions extends Omit<ApplicationOptions, 'desktop'> {
  /** One of the sample users. */
  email?: string;
}

export interface SignedInApplication extends RunningApplication {
  /** Waits until the application opens another page in the user's browser. */
  openedAddress(): Promise<string>;
}

/** The whole application with somebody signed in, for tests that begin after that. */
export async function startSignedIn({
  email = 'maya.lindqvist@brightwater.example',
  ...options
}: SignedInOptions = {}): Promise<SignedInApplication> {
  await using stack = new AsyncDisposableStack();
  const desktop = stack.use(await openDesktop());
  const folder = stack.use(await temporaryFolder());
  const openedAddress = await noteOpenedAddress(desktop, folder.path);
  const userDataPath = join(folder.path, 'data');
  const application = stack.use(await startApplication({ userDataPath, ...options, desktop }));

  const page = await application.page('main');
  await page.getByRole('button', { name: 'Sign up or log in' }).click(patience);
  const link = await decideSignIn(await openedAddress(), { allowAs: email });
  await application.startAgain(link);
  await page.getByRole('navigation').first().waitFor(patience);

  const owned = stack.move();
  return { ...application, openedAddress, [Symbol.asyncDispose]: () => owned.disposeAsync() };
}
