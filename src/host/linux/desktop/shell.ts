import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { access } from 'node:fs/promises';
import { dirname, resolve as resolvePath } from 'node:path';
import { pathToFileURL } from 'node:url';
import { dedupeConcurrentCalls } from '#runtime/dedupe-concurrent-calls.ts';
import { fileAddress, rawPath } from '#runtime/linux/raw-path.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import { findChromium } from '../../find-chromium.mjs';
import type { HostShell } from '../../host.ts';
import type { Bus } from './message-bus.ts';
import { runProgram } from './run-program.ts';
import { isApplicationEntry, startApplication } from './start-application.ts';

/** Milliseconds. A drive on the network may be silent for longer. */
const driveTimeLimitMs = 5_000;

/** Each question to a silent drive holds one of the few threads that read for the whole application. */
const askFor = dedupeConcurrentCalls((path: string) => access(path));

/**
 * Set by the command that started this application, or by itself. A terminal or an editor would hand it on to all
 * that the user starts there: large programs would be slow, and others keep their compiled code among ours.
 */
const ownVariables = /^(npm_.*|INIT_CWD|NODE|NODE_COMPILE_CACHE|MALLOC_ARENA_MAX)$/;
/** By these, desktops would take another program for this one's start, long ago, and leave its window behind others. */
const ownStart = /^(DESKTOP_STARTUP_ID|XDG_ACTIVATION_TOKEN)$/;

/** Opens things in the programs that the desktop has for them. */
export function createShell(options: {
  sessionBus: Promise<Bus | undefined>;
  environment: NodeJS.ProcessEnv;
}): HostShell {
  const environment = Object.fromEntries(
    Object.entries(options.environment).filter(
      ([name]) => !ownVariables.test(name) && !ownStart.test(name),
    ),
  );
  const open = (target: string, refusedLate?: (error: Error) => void) =>
    openInDesktop(target, environment, refusedLate);

  async function existing(path: string): Promise<string> {
    const absolute = resolvePath(path);
    await withTimeLimit(askFor(absolute), driveTimeLimitMs, 'The drive of the file is silent');
    return absolute;
  }

  return {
    async openExternal(url) {
      const { href, protocol } = new URL(url);
      if (!(await hasProgramFor(protocol.slice(0, -1), environment))) {
        throw noProgram(href);
      }
      const openAnyway = (error: unknown) => openInChromium(href, environment, error);
      try {
        // Spelled so, it can't be taken for an option or a file.
        await open(href, (error) => {
          if (!protocol.startsWith('http')) return;
          openAnyway(error).catch((failure) => console.error(failure));
        });
      } catch (error) {
        if (!protocol.startsWith('http')) throw error;
        await openAnyway(error);
      }
    },
    async openPath(path) {
      const file = await existing(path).catch((error: unknown) => {
        // Only now: it would wait for a silent drive, and the whole application with it.
        const known = isMissing(error) ? rawPath(resolvePath(path)) : path;
        if (typeof known === 'string') throw error;
        return known;
      });
      // No program takes such a name as it is.
      if (typeof file !== 'string') return open(fileAddress(file));
      // Desktops show an entry as text.
      if (isApplicationEntry(file, environment)) {
        await startApplication(file, environment);
      } else await open(file);
    },
    async showItemInFolder(path) {
      const file = await existing(path);
      const bus = await options.sessionBus;
      try {
        if (!bus) throw new Error('No session bus');
        await bus.call({
          service: 'org.freedesktop.FileManager1',
          path: '/org/freedesktop/FileManager1',
          interface: 'org.freedesktop.FileManager1',
          member: 'ShowItems',
          signature: 'ass',
          body: [[pathToFileURL(file).href], ''],
        });
      } catch {
        // No file manager that marks files: open the folder at least.
        await open(dirname(file));
      }
    },
  };
}

function isMissing(error: unknown): boolean {
  return error instanceof Error && 'code' in error && error.code === 'ENOENT';
}

/** On plain window managers "xdg-open" runs the program itself and ends only with it. Nobody waits longer. */
const failureTimeMs = 2_000;
/** A browser that refuses to start, as some do for root, may say so only now. */
const lateFailureTimeMs = 30_000;

/** Resolves when the program seems to run. What it says later goes to `refusedLate`. */
function openInDesktop(
  target: string,
  environment: NodeJS.ProcessEnv,
  refusedLate?: (error: Error) => void,
): Promise<void> {
  return new Promise((resolve, reject) => {
    // Detached, so that the program outlives this application.
    const child = spawn('xdg-open', [target], {
      env: environment,
      detached: true,
      stdio: 'ignore',
    });
    child.unref();
    const startedAt = performance.now();
    let isAwaited = true;
    const started = setTimeout(() => {
      isAwaited = false;
      resolve();
    }, failureTimeMs);
    child.once('error', (error) => {
      clearTimeout(started);
      reject(error);
    });
    child.once('exit', (code) => {
      clearTimeout(started);
      if (code === 0) resolve();
      else if (isAwaited) reject(noProgram(target));
      else if (performance.now() - startedAt < lateFailureTimeMs) refusedLate?.(noProgram(target));
    });
  });
}

/**
 * On a desktop that knows no browser, the program that draws our windows is one. It runs apart from
 * them, as the user's own, with the profile that it has for them.
 */
async function openInChromium(
  address: string,
  environment: NodeJS.ProcessEnv,
  failure: unknown,
): Promise<void> {
  const program = findChromium();
  if (!program) throw failure;
  const args = process.getuid?.() === 0 ? ['--no-sandbox', '--test-type'] : [];
  const options = { env: environment, detached: true, stdio: 'ignore' } as const;
  const child = spawn(program, [...args, '--no-first-run', address], options);
  await once(child, 'spawn');
  child.on('error', () => {});
  child.unref();
}

/** For a scheme that nobody knows "xdg-open" shows an empty browser and reports success. */
async function hasProgramFor(scheme: string, env: NodeJS.ProcessEnv): Promise<boolean> {
  if (['http', 'https', 'file', 'mailto'].includes(scheme)) return true;
  const args = ['query', 'default', `x-scheme-handler/${scheme}`];
  const { stdout } = await runProgram('xdg-mime', args, { timeoutMs: 10_000, env });
  return stdout.trim() !== '';
}

/**
 * Addresses may hold secrets behind their path, and errors get into logs. In quotes, they are known there as
 * places with all of their words.
 */
function noProgram(target: string): Error {
  return new Error(`The desktop has no program that opens '${target.replace(/[?#].*$/s, '')}'`);
}
