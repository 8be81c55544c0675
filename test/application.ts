import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { chmod, readdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { type Browser, chromium, type Page } from 'playwright-core';
import { type Cloud, startCloud } from '#cloud/start-cloud.ts';
import { findChromium } from '#host/find-chromium.mjs';
import { type Desktop, openDesktop, temporaryFolder } from './desktop.ts';

const root = join(import.meta.dirname, '..');
const program = join(root, 'dist/main/main.js');
/** As the start command has it. */
const node = ['--disable-warning=ExperimentalWarning', '--max-semi-space-size=1', program];
/** A busy machine can take this long for what usually takes a second. */
const patienceMs = 180_000;

export interface ApplicationOptions {
  /** Shared with other tests; else one of its own, which ends with the application. */
  desktop?: Desktop;
  cloud?: Cloud;
  /** What earlier runs have left; else an empty folder, which goes away again. */
  userDataPath?: string;
  arguments?: readonly string[];
  env?: Readonly<Record<string, string>>;
}

/** The whole application, built, as users have it: its own screen, data and cloud. */
export interface RunningApplication extends AsyncDisposable {
  readonly desktop: Desktop;
  readonly cloud: Cloud;
  readonly userDataPath: string;
  /** Waits for the page of a window. The launcher's is there soon after the start, but hidden. */
  page(window: 'main' | 'launcher'): Promise<Page>;
  /** Starts the application once more beside this one, and answers the exit code of that. */
  startAgain(...args: string[]): Promise<number | null>;
  /** Ids of its main processes. Another one comes when it starts itself again. */
  processIds(): Promise<number[]>;
  /** All that it has written, also after it has started itself again. */
  output(): string;
  /** Asks it to end and waits until all of it has. */
  quit(): Promise<void>;
}

/**
 * Starts the application and resolves at once: wait for what the test is about. Builds it first if
 * its sources have changed.
 *
 *     await using application = await startApplication();
 *     const page = await application.page('main');
 */
export async function startApplication(
  options: ApplicationOptions = {},
): Promise<RunningApplication> {
  await using stack = new AsyncDisposableStack();
  const desktop = options.desktop ?? stack.use(await openDesktop());
  const folder = stack.use(await temporaryFolder());
  const cloud = options.cloud ?? stack.adopt(await startCloud(), (own) => own.close());
  const userDataPath = options.userDataPath ?? join(folder.path, 'data');
  await build();

  const env: NodeJS.ProcessEnv = {
    ...desktop.env,
    VESK_USER_DATA: userDataPath,
    VESK_CLOUD_ORIGIN: cloud.origin,
    VESK_CHROMIUM: await debuggableBrowser(folder.path),
    ...options.env,
  };
  const start = (args: readonly string[]) =>
    spawn(process.execPath, [...node, ...args], { env, stdio: ['ignore', 'pipe', 'pipe'] });
  const child = start(options.arguments ?? []);
  const output = collectOutput(child);
  // Only when the last process has ended that writes there, however often it started itself again.
  const ended = once(child, 'close');
  const processIds = () => findProcesses(`VESK_USER_DATA=${userDataPath}`);

  const quit = async () => {
    for (const id of await processIds()) end(id, 'SIGTERM');
    const force = setTimeout(async () => {
      for (const id of await processIds()) end(id, 'SIGKILL');
    }, patienceMs);
    await ended;
    clearTimeout(force);
  };
  stack.defer(quit);
  const browsers = stack.use(new BrowserConnections(join(userDataPath, 'browser')));

  const owned = stack.move();
  return {
    desktop,
    cloud,
    userDataPath,
    page: (window) => browsers.page(window === 'launcher', output),
    async startAgain(...args) {
      const other = start(args);
      collectOutput(other);
      const [exitCode] = await once(other, 'close');
      return exitCode;
    },
    processIds,
    output,
    quit,
    [Symbol.asyncDispose]: () => owned.disposeAsync(),
  };
}

let building: Promise<void> | undefined;

/** Once for each file of tests: somebody may be working on the sources meanwhile. */
function build(): Promise<void> {
  building ??= buildNow().catch((error: unknown) => {
    building = undefined;
    throw error;
  });
  return building;
}

async function buildNow(): Promise<void> {
  const child = spawn(process.execPath, ['scripts/run.mjs', 'build'], { cwd: root });
  const output = collectOutput(child);
  const [exitCode] = await once(child, 'close');
  if (exitCode !== 0) throw new Error(`The build ended with ${exitCode}: ${output()}`);
}

function collectOutput({ stdout, stderr }: ChildProcess): () => string {
  let output = '';
  for (const stream of [stdout, stderr]) {
    stream?.setEncoding('utf8').on('data', (text: string) => {
      output += text;
    });
  }
  return () => output;
}

/** The application drives its browser through a pipe; this one listens to tests as well. */
async function debuggableBrowser(folder: string): Promise<string> {
  const file = join(folder, 'chromium');
  await writeFile(file, `#!/bin/sh\nexec '${findChromium()}' --remote-debugging-port=0 "$@"\n`);
  await chmod(file, 0o700);
  return file;
}

/** Follows the application's browser, which is another one after each start. */
class BrowserConnections implements AsyncDisposable {
  readonly #profilePath: string;
  #current: { address: string; browser: Browser } | undefined;

  constructor(profilePath: string) {
    this.#profilePath = profilePath;
  }

  async page(isLauncher: boolean, output: () => string): Promise<Page> {
    const deadline = performance.now() + patienceMs;
    let failure: unknown;
    while (performance.now() < deadline) {
      try {
        for (const page of await this.#pages()) {
          const marker = await page.evaluate(() => Reflect.get(globalThis, 'IS_LAUNCHER'));
          if (page.url().includes('index.html') && Boolean(marker) === isLauncher) return page;
        }
      } catch (error) {
        // The browser is just starting, ending or loading.
        failure = error;
      }
      await wait(100);
    }
    throw new Error(`The page did not appear. ${output()}`, { cause: failure });
  }

  async #pages(): Promise<Page[]> {
    // The browser writes it once it listens.
    const text = await readFile(join(this.#profilePath, 'DevToolsActivePort'), 'utf8');
    const [port, path] = text.split('\n');
    const address = `ws://127.0.0.1:${port}${path}`;
    if (this.#current?.address !== address || !this.#current.browser.isConnected()) {
      await this[Symbol.asyncDispose]();
      this.#current = { address, browser: await chromium.connectOverCDP(address) };
    }
    return this.#current.browser.contexts().flatMap((context) => context.pages());
  }

  async [Symbol.asyncDispose](): Promise<void> {
    const { browser } = this.#current ?? {};
    this.#current = undefined;
    // Only lets go of it.
    await browser?.close().catch(() => undefined);
  }
}

/** Main processes of the application with this variable in their environment. */
async function findProcesses(variable: string): Promise<number[]> {
  const ids = (await readdir('/proc')).map(Number).filter(Number.isInteger);
  const found = await Promise.all(
    ids.map(async (id) => {
      const read = (name: string) => readFile(`/proc/${id}/${name}`, 'utf8').catch(() => '');
      const commandLine = await read('cmdline');
      if (!commandLine.split('\0').includes(program)) return false;
      return (await read('environ')).split('\0').includes(variable);
    }),
  );
  return ids.filter((_, index) => found[index]);
}

function end(processId: number, signal: NodeJS.Signals): void {
  try {
    process.kill(processId, signal);
  } catch {
    // The process has ended by itself.
  }
}
