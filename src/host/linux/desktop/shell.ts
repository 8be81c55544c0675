import { spawn } from 'node:child_process';
import { access } from 'node:fs/promises';
import { dirname, resolve as resolvePath } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { HostShell } from '../../host.ts';
import type { Bus } from './message-bus.ts';
import { runProgram } from './run-program.ts';

/** Opens things in the programs that the desktop has for them. */
export function createShell(options: {
  sessionBus: Promise<Bus | undefined>;
  environment: NodeJS.ProcessEnv;
}): HostShell {
  const open = (target: string) => openInDesktop(target, options.environment);

  async function existing(path: string): Promise<string> {
    const absolute = resolvePath(path);
    await access(absolute);
    return absolute;
  }

  return {
    async openExternal(url) {
      const { href, protocol } = new URL(url);
      if (!(await hasProgramFor(protocol.slice(0, -1), options.environment))) {
        throw noProgram(href);
      }
      // Spelled so, it can't be taken for an option or a file.
      await open(href);
    },
    async openPath(path) {
      await open(await existing(path));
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

/**
 * On plain window managers "xdg-open" runs the program itself and ends only with it; by this time
 * it has failed if it was to fail.
 */
const failureTimeMs = 2_000;

function openInDesktop(target: string, environment: NodeJS.ProcessEnv): Promise<void> {
  return new Promise((resolve, reject) => {
    // Detached, so that the program outlives this application.
    const child = spawn('xdg-open', [target], {
      env: environment,
      detached: true,
      stdio: 'ignore',
    });
    child.unref();
    const started = setTimeout(resolve, failureTimeMs);
    child.once('error', (error) => {
      clearTimeout(started);
      reject(error);
    });
    child.once('exit', (code) => {
      clearTimeout(started);
      if (code === 0) resolve();
      else reject(noProgram(target));
    });
  });
}

/** For a scheme that nobody knows "xdg-open" shows an empty browser and reports success. */
async function hasProgramFor(scheme: string, env: NodeJS.ProcessEnv): Promise<boolean> {
  if (['http', 'https', 'file', 'mailto'].includes(scheme)) return true;
  const args = ['query', 'default', `x-scheme-handler/${scheme}`];
  const { stdout } = await runProgram('xdg-mime', args, { timeoutMs: 10_000, env });
  return stdout.trim() !== '';
}

/** Addresses may hold secrets behind their path, and errors get into logs. */
function noProgram(target: string): Error {
  return new Error(`The desktop has no program that opens ${target.replace(/[?#].*$/s, '')}`);
}
