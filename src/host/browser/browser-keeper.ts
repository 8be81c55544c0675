import { mkdirSync, readFileSync, readlinkSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { Subject } from 'rxjs';
import type { ChildProcessGone } from '../host.ts';
import { type BrowserEnd, type BrowserProcess, startBrowser } from './browser-process.ts';
import { createRecoveryLimit } from './recovery-limit.ts';

/** Keeps a browser running for as long as the application does. */
export interface BrowserKeeper {
  start(): void;
  /** The running browser, or the one that is being started or will be. */
  current(): Promise<BrowserProcess>;
  /** One of the browser's processes died, or the whole browser, which then is started again. */
  readonly gone$: Subject<ChildProcessGone>;
  /** The browser that ran is gone, and all its windows. */
  readonly lost$: Subject<void>;
  /** Another one has taken its place. */
  readonly replaced$: Subject<void>;
  /** The browser ends again and again, or doesn't start any more. Says why. */
  readonly failed$: Subject<Error>;
  close(): Promise<void>;
}

export interface BrowserKeeperOptions {
  program: string;
  /** The arguments are asked for at each start. */
  args(): readonly string[];
  env: NodeJS.ProcessEnv;
  profilePath: string;
  /** What each new browser needs before its first page. */
  prepare(browser: BrowserProcess): Promise<void>;
}

export function keepBrowser(options: BrowserKeeperOptions): BrowserKeeper {
  const { program, env, profilePath } = options;
  const recoveries = createRecoveryLimit();
  const gone$ = new Subject<ChildProcessGone>();
  const lost$ = new Subject<void>();
  const replaced$ = new Subject<void>();
  const failed$ = new Subject<Error>();
  const first = Promise.withResolvers<BrowserProcess>();
  let isStarted = false;
  let isClosing = false;
  let current = first.promise;
  // Whoever needs the browser hears of a failed start by `current`.
  current.catch(() => undefined);

  async function launch(): Promise<BrowserProcess> {
    await endLeftOver(profilePath);
    writePreferences(profilePath);
    const browser = await startBrowser(program, options.args(), env);
    browser.errors$.subscribe((line) => {
      const exitCode = line.match(/GPU process exited unexpectedly: exit_code=(-?\d+)/)?.[1];
      if (exitCode) gone$.next({ type: 'GPU', reason: 'crashed', exitCode: Number(exitCode) });
    });
    await Promise.all([
      browser.send('Target.setDiscoverTargets', { discover: true }),
      options.prepare(browser),
    ]);
    void browser.ended.then(restart);
    return browser;
  }

  async function restart(end: BrowserEnd) {
    if (isClosing) return;
    const reason = end.signal === 'SIGKILL' ? 'killed' : 'crashed';
    lost$.next();
    gone$.next({ type: 'Browser', reason, exitCode: end.exitCode ?? -1 });
    let why = end.lastWords;
    while (recoveries.mayTryAgain() && !isClosing) {
      current = launch();
      try {
        await current;
        replaced$.next();
        return;
      } catch (error) {
        why = String(error);
      }
    }
    failed$.next(new Error(`The browser has ended again and again. ${why}`));
  }

  return {
    start() {
      if (isStarted) return;
      isStarted = true;
      first.resolve(launch());
    },
    current: () => current,
    gone$,
    lost$,
    replaced$,
    failed$,
    async close() {
      isClosing = true;
      if (!isStarted) return;
      await current.then(
        (browser) => browser.close(),
        () => undefined,
      );
    },
  };
}

/** How long the browser of an application that was killed may take to end by itself. */
const leftOverTimeMs = 3_000;

/**
 * Waits for a browser that still uses the profile, and ends it if it stays. Nobody else may use the
 * profile, so it belongs to an application that was killed.
 */
async function endLeftOver(profilePath: string) {
  // Here and below files are read at once: at the start this process has so much to do that each
  // wait would hold up the browser, which takes longest.
  const owner = () => {
    // "host-1234"
    const lock = orElse('', () => readlinkSync(join(profilePath, 'SingletonLock')));
    const processId = Number(lock.slice(lock.lastIndexOf('-') + 1));
    if (!processId) return undefined;
    const command = orElse('', () => readFileSync(`/proc/${processId}/cmdline`, 'utf8'));
    // The number may belong to another program by now.
    return command.includes(`--user-data-dir=${profilePath}`) ? processId : undefined;
  };
  const deadline = performance.now() + leftOverTimeMs;
  for (;;) {
    const processId = owner();
    if (processId === undefined) return;
    // The process may end by itself at this moment.
    if (performance.now() > deadline) orElse(false, () => process.kill(processId, 'SIGKILL'));
    await delay(20);
  }
}

/** Settings that have no flag. The browser keeps the others that it finds in the file. */
function writePreferences(profilePath: string) {
  const folder = join(profilePath, 'Default');
  const file = join(folder, 'Preferences');
  const preferences = orElse({}, () => JSON.parse(readFileSync(file, 'utf8')));
  const settings = {
    // The window manager draws title bars; only so can a window be without one.
    browser: { custom_chrome_frame: false },
    credentials_enable_service: false,
    autofill: { profile_enabled: false, credit_card_enabled: false },
    translate: { enabled: false },
    signin: { allowed: false, allowed_on_next_startup: false },
  };
  for (const [name, value] of Object.entries(settings)) {
    const isGroup = typeof value === 'object';
    preferences[name] = isGroup ? { ...preferences[name], ...value } : value;
  }
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  writeFileSync(file, JSON.stringify(preferences), { mode: 0o600 });
}

function orElse<Value>(fallback: Value, read: () => Value): Value {
  try {
    return read();
  } catch {
    return fallback;
  }
}
