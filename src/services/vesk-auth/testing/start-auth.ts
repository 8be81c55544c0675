import { BehaviorSubject, defer, firstValueFrom, Subject } from 'rxjs';
import { decideSignIn } from '#cloud/sign-in.ts';
import { type PromiseHandle, runtime } from '#mesh/services.ts';
import { setEnvironmentContext } from '#runtime/environment.ts';
import type { BuildChannel } from '#runtime/environment-context.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess, type TestProcess } from '#runtime/test-process.ts';
import { collectTelemetry } from '#runtime/test-telemetry.ts';
import * as logoutClient from '#services/logout/client.ts';
import type { LogoutReason } from '#services/logout/contract.ts';
import { startAuthService } from '../auth-service.ts';
import type { AuthState, VeskAuthService } from '../contract.ts';
import { createTokenCipher } from '../token-cipher.ts';

export interface AuthRun extends Disposable {
  /** The process that calls the service and offers what the service needs. */
  main: TestProcess;
  auth: PromiseHandle<VeskAuthService>;
  /** What the service has announced since it started. */
  states: AuthState[];
  /** Where the user's browser went. */
  openedURLs: string[];
  /** What the user was signed out for. */
  logouts: LogoutReason[];
}

export interface AuthOptions {
  /** What an earlier run has left. */
  storage?: KvNamespace;
  region?: string;
  makeRoom?: () => Promise<void>;
}

/** Who an application is decides which back ends it may ask. */
export function runAs(buildChannel: BuildChannel): void {
  setEnvironmentContext({
    version: '1.2.3',
    platform: 'linux',
    environment: 'production',
    buildChannel,
    surface: 'desktop',
    veskExperience: 'vesk_native',
    appPath: '/',
    discoveryProfilerEnabled: false,
  });
}

/** What the service has logged and measured since the last call. */
export const takeTelemetry = collectTelemetry();

export const testCipher = createTokenCipher(Buffer.alloc(32, 'key').toString('base64'));

/** A storage for several runs. */
export async function createStorage(
  values: Readonly<Record<string, unknown>> = {},
): Promise<KvNamespace> {
  const openNamespace = await openKvStorage(':memory:');
  const storage = openNamespace('sign-in');
  for (const [key, value] of Object.entries(values)) await storage.set(key, value);
  return storage;
}

/** Runs the service in the test's process, for another process to call. One at a time. */
export async function startAuth(
  cloud: { origin: string },
  { storage, region = '', makeRoom }: AuthOptions = {},
): Promise<AuthRun> {
  const main = startTestProcess();
  const openedURLs: string[] = [];
  const logouts: LogoutReason[] = [];
  const states: AuthState[] = [];

  const reasons$ = new Subject<LogoutReason>();
  const completed$ = new Subject<string>();
  const registered = Promise.withResolvers<void>();
  main.provide('logout', {
    registerService: () =>
      defer(() => {
        registered.resolve();
        return reasons$;
      }),
    completeService: (name) => completed$.next(name),
    async logout(reason) {
      logouts.push(reason);
      await registered.promise;
      const completed = firstValueFrom(completed$);
      reasons$.next(reason);
      await completed;
    },
  });
  main.provide('settings', { listenForSettings: () => new BehaviorSubject<object>({ region }) });
  main.provide('product-logging', { batchReportQepEvents: async () => {} });

  const stop = await startAuthService(
    storage ?? (await createStorage()),
    {
      clientId: 'vesk-desktop',
      clientSecret: '',
      oauthRedirectURL: 'vesk://oauth-redirect',
      domain: cloud.origin,
      cipher: testCipher,
      openURL: async (url) => void openedURLs.push(url),
      getRttSignature: async () => ({ http: [] }),
      ...(makeRoom && { makeRoom }),
    },
    logoutClient,
  );
  const auth = main.getp('vesk-auth');
  const listening = main
    .get('vesk-auth')
    .listen()
    .subscribe((state) => states.push(state));
  // Calls arrive in their order.
  await auth.getSessionId();
  return {
    main,
    auth,
    states,
    openedURLs,
    logouts,
    [Symbol.dispose]() {
      listening.unsubscribe();
      stop();
      runtime.discoveryInstance.remove('vesk-auth');
      main.stop();
    },
  };
}

/** Begins a sign-in and allows it in the browser. The link back to the application brings this code. */
export async function getCode({ auth, openedURLs }: AuthRun, email: string): Promise<string> {
  await auth.authenticate();
  const link = await decideSignIn(openedURLs.at(-1) ?? '', { allowAs: email });
  return new URL(link).searchParams.get('code') ?? '';
}
