/*
 * Starts the signed-in application and a bare Chromium window in turn, and sets their start times
 * and memory side by side. A sign-in beforehand fills the user data folder that the later starts
 * of the application share, so each round opens an account that is already there. Start times are
 * the difference of two moments on the epoch's clock: the largest paint, told by the page, and the
 * beginning of the process, told by the kernel. That and the memory come from `/proc`, which ties
 * the measurement to Linux.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { chromium, type Page } from 'playwright-core';
import { decideSignIn } from '#cloud/sign-in.ts';
import { type Cloud, startCloud } from '#cloud/start-cloud.ts';
import { findChromium } from '#host/find-chromium.mjs';
import { startApplication } from '#test/application.ts';
import { type Desktop, openDesktop, temporaryFolder } from '#test/desktop.ts';
import { noteOpenedAddress } from '#test/note-opened-address.ts';
import type { Measurement } from './figure.ts';

const rounds = 5;
/** Of these, in how many the windows are left alone until they have come to rest. */
const restRounds = 2;
/** Until then the launcher is loaded as well, and the browser has cleared away what the start left behind. */
const restMs = 60_000;

interface Start {
  /** From the start of the first process until the window shows what it is for. */
  startMs: number;
  /** Absent where nobody waited for it. */
  rest?: { memoryMB: number };
}

interface OurStart extends Start {
  rest?: {
    memoryMB: number;
    /** Scripts and styles that the two windows have loaded, in MB. */
    main: number;
    launcher: number;
  };
}

/** The application of somebody who is signed in: how soon it can be used, and what it takes then. */
const measureApplicationStart: Measurement = async () => {
  // Disposal runs backwards and also after an error: the cloud is closed first, then the folder
  // goes, then the desktop.
  await using desktop = await openDesktop();
  await using folder = await temporaryFolder();
  await using stack = new AsyncDisposableStack();
  const cloud = stack.adopt(await startCloud(), (own) => own.close());
  const userDataPath = join(folder.path, 'data');
  // Has to come before the rounds, because `startSignedIn` waits for the account button.
  await signIn(desktop, cloud, userDataPath, folder.path);

  const ours: OurStart[] = [];
  const reference: Start[] = [];
  for (let round = 0; round < rounds; round += 1) {
    // Rounds 0 and 1 rest, 2 to 4 don't: five samples of the start, but two of the memory.
    const comesToRest = round < restRounds;
    ours.push(await startSignedIn(desktop, cloud, userDataPath, comesToRest));
    // The same profile in each round: the first start creates it, the later ones find it filled.
    const profilePath = join(folder.path, 'browser-data');
    reference.push(await startEmptyWindow(desktop, profilePath, comesToRest));
  }
  // Rounds without a rest become an empty list here and so drop out.
  const ourRests = ours.flatMap(({ rest }) => rest ?? []);
  const memoryOfReference = reference.flatMap(({ rest }) => rest?.memoryMB ?? []);
  const name = 'A window of the bare browser';
  return [
    {
      name: 'Start to usable main window, signed in',
      unit: 'ms',
      samples: ours.map(({ startMs }) => startMs),
      reference: { name, samples: reference.map(({ startMs }) => startMs) },
      aim: 1500,
    },
    {
      name: 'Memory at rest, all processes, proportional set',
      unit: 'MB',
      samples: ourRests.map(({ memoryMB }) => memoryMB),
      reference: { name, samples: memoryOfReference },
      aim: 600,
    },
    {
      name: 'Scripts and styles of the main window at rest',
      unit: 'MB',
      samples: ourRests.map(({ main }) => main),
      reference: { name: 'The launcher', samples: ourRests.map(({ launcher }) => launcher) },
    },
  ];
};
export default measureApplicationStart;

async function signIn(desktop: Desktop, cloud: Cloud, userDataPath: string, folder: string) {
  // Prepared before the click, as the address is asked for only after it.
  const openedAddress = await noteOpenedAddress(desktop, folder);
  await using application = await startApplication({ desktop, cloud, userDataPath });
  const page = await application.page('main');
  await page.getByRole('button', { name: 'Sign up or log in' }).click();
  const email = 'maya.lindqvist@brightwater.example';
  await application.startAgain(await decideSignIn(await openedAddress(), { allowAs: email }));
  // Leaving earlier would dispose of the application before the account has arrived.
  await page.getByRole('button', { name: 'Account Maya' }).waitFor();
}

async function startSignedIn(
  desktop: Desktop,
  cloud: Cloud,
  userDataPath: string,
  comesToRest: boolean,
): Promise<OurStart> {
  // As the start command has it.
  const env = {
    NODE_COMPILE_CACHE: join(import.meta.dirname, '../../dist/compile-cache'),
    MALLOC_ARENA_MAX: '2',
  };
  await using application = await startApplication({ desktop, cloud, userDataPath, env });
  const page = await application.page('main');
  await page.getByRole('button', { name: 'Account Maya' }).waitFor();
  // The first process is taken as the root of all others. If there is none, the id 0 makes
  // `startTime` fail, as `/proc` has no such entry.
  const [processId = 0] = await application.processIds();
  const startMs = (await lastLargePaint(page)) - (await startTime(processId));
  if (!comesToRest) return { startMs };
  await wait(restMs);
  const memoryMB = await memoryOf(processId);
  const main = await loadedBy(page);
  const launcher = await loadedBy(await application.page('launcher'));
  return { startMs, rest: { memoryMB, main, launcher } };
}

/**
 * Sizes are those after decompression: files of 500,000 and 1,500,000 bytes give 2, however small
 * they travelled. An address that goes on after `.js` or `.css`, as with a query, isn't counted.
 */
function loadedBy(page: Page): Promise<number> {
  return page.evaluate(() =>
    performance
      .getEntriesByType('resource')
      .filter(({ name }) => /\.(?:js|css)$/.test(name))
      .reduce(
        (sum, entry) =>
          sum + (entry instanceof PerformanceResourceTiming ? entry.decodedBodySize : 0) / 1e6,
        0,
      ),
  );
}

async function startEmptyWindow(
  desktop: Desktop,
  profilePath: string,
  comesToRest: boolean,
): Promise<Start> {
  // With port 0 the browser picks a free one and names it on stderr, which is why that stream
  // alone is piped. As root, Chromium doesn't start with its sandbox.
  const child = spawn(
    String(findChromium()),
    [
      `--user-data-dir=${profilePath}`,
      '--remote-debugging-port=0',
      '--no-first-run',
      '--password-store=basic',
      ...(process.getuid?.() === 0 ? ['--no-sandbox', '--test-type'] : []),
      '--app=data:text/html,<p>Nothing',
    ],
    { env: desktop.env, stdio: ['ignore', 'ignore', 'pipe'] },
  );
  // Listens from the beginning, since an exit that came before the listener would never be heard
  // of.
  const ended = once(child, 'exit');
  const address = await new Promise<string>((resolve) => {
    let output = '';
    child.stderr.setEncoding('utf8').on('data', (text: string) => {
      output += text;
      const [, found] = /listening on (ws:\S+)/.exec(output) ?? [];
      if (found) resolve(found);
    });
  });
  const browser = await chromium.connectOverCDP(address);
  const [page] = browser.contexts().flatMap((context) => context.pages());
  if (!page) throw new Error('The browser shows no page');
  const processId = child.pid ?? 0;
  const startMs = (await lastLargePaint(page)) - (await startTime(processId));
  if (comesToRest) await wait(restMs);
  const memoryMB = await memoryOf(processId);
  // Over CDP, `close` merely disconnects; `kill` ends the process. Its exit is awaited because the
  // next round opens the same profile.
  await browser.close();
  child.kill();
  await ended;
  // Spreading `false` adds nothing, so without a rest the memory read above is left out.
  return { startMs, ...(comesToRest && { rest: { memoryMB } }) };
}

/** When the page's largest part so far came on the screen: milliseconds since the epoch. */
function lastLargePaint(page: Page): Promise<number> {
  return page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        // `buffered` also delivers paints from before the observer existed. Each new entry is
        // larger than those before it, so the last one counts. With a time origin of 1,000,000 and
        // a paint at 350 the answer is 1,000,350.
        new PerformanceObserver((list) => {
          const last = list.getEntries().at(-1);
          if (last) resolve(performance.timeOrigin + last.startTime);
        }).observe({ type: 'largest-contentful-paint', buffered: true });
      }),
  );
}

/** Milliseconds since the epoch. */
async function startTime(processId: number): Promise<number> {
  // Behind the name the fields start with the state at index 0, so index 19 is the start time and,
  // in `memoryOf`, index 1 the parent.
  const stat = await readFile(`/proc/${processId}/stat`, 'utf8');
  // The name before may hold blanks. Counted in hundredths of a second since the machine started.
  const ticks = Number(stat.slice(stat.lastIndexOf(')') + 2).split(' ')[19]);
  const uptime = Number((await readFile('/proc/uptime', 'utf8')).split(' ')[0]);
  // Now less the uptime is when the machine started. At 1,000,000 with 500 seconds of uptime that
  // is 500,000; 49,000 ticks later is 990,000.
  return Date.now() - uptime * 1000 + ticks * 10;
}

/** Of a process and all that came from it. Memory that several use counts once. */
async function memoryOf(processId: number): Promise<number> {
  const children = new Map<number, number[]>();
  for (const id of (await readdir('/proc')).map(Number).filter(Number.isInteger)) {
    // A process may end between the listing and this read. Its empty text gives the parent `NaN`,
    // a key that `sum` never looks up.
    const stat = await readFile(`/proc/${id}/stat`, 'utf8').catch(() => '');
    const parent = Number(stat.slice(stat.lastIndexOf(')') + 2).split(' ')[1]);
    children.set(parent, [...(children.get(parent) ?? []), id]);
  }
  const sum = async (id: number): Promise<number> => {
    const rollup = await readFile(`/proc/${id}/smaps_rollup`, 'utf8').catch(() => '');
    // Pss divides each shared page among its users: 90 MB used by three processes count as 30 in
    // each. A file that can't be read counts as 0, but the children are still added.
    const own = Number(/^Pss:\s+(\d+)/m.exec(rollup)?.[1] ?? 0);
    const below = await Promise.all((children.get(id) ?? []).map(sum));
    return below.reduce((total, one) => total + one, own);
  };
  // The kernel gives kB: 204,800 become 200.
  return (await sum(processId)) / 1024;
}
