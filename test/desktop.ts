import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import type { Readable } from 'node:stream';

export interface Desktop extends AsyncDisposable {
  /** Such as ":3". */
  display: string;
  /**
   * The whole environment for programs on this desktop. Home, settings and session bus are its own,
   * so a program can register itself with the system without touching the real one.
   */
  env: NodeJS.ProcessEnv;
  /** Ends the desktop. Programs that run on it lose their display: end them first. */
  close(): Promise<void>;
}

/** A screen with a window manager and a session bus, for one test or one file of tests. */
export async function openDesktop({ width = 1440, height = 900 } = {}): Promise<Desktop> {
  const folder = await temporaryFolder();
  const started: ChildProcess[] = [];
  const close = async () => {
    for (const child of started.reverse()) await end(child);
    await folder.remove();
  };
  const start = (program: string, args: string[], env: NodeJS.ProcessEnv, outputs = 1) => {
    // Ends with this process even if that is killed and can't clean up.
    const child = spawn('setpriv', ['--pdeathsig', 'TERM', program, ...args], {
      env,
      stdio: ['ignore', 'pipe', 'ignore', ...(outputs > 1 ? (['pipe'] as const) : [])],
    });
    started.push(child);
    return child;
  };

  try {
    const env: NodeJS.ProcessEnv = {
      ...process.env,
      HOME: folder.path,
      XDG_CONFIG_HOME: join(folder.path, 'config'),
      XDG_DATA_HOME: join(folder.path, 'data'),
      XDG_CACHE_HOME: join(folder.path, 'cache'),
      XDG_STATE_HOME: join(folder.path, 'state'),
      XDG_RUNTIME_DIR: folder.path,
      WAYLAND_DISPLAY: undefined,
      XAUTHORITY: undefined,
    };
    const screen = ['-screen', '0', `${width}x${height}x24`, '-nolisten', 'tcp', '-noreset'];
    const server = start('Xvfb', ['-displayfd', '3', ...screen], env, 2);
    const display = `:${await firstLine(server, server.stdio[3] as Readable)}`;
    env.DISPLAY = display;

    const address = `unix:path=${join(folder.path, 'bus')}`;
    const busArguments = ['--session', '--nofork', '--nosyslog', '--print-address=1'];
    const bus = start('dbus-daemon', [...busArguments, `--address=${address}`], env);
    env.DBUS_SESSION_BUS_ADDRESS = await firstLine(bus, bus.stdout);

    // The window manager runs the command once it manages windows.
    const manager = start('openbox', ['--startup', 'echo ready'], env);
    await firstLine(manager, manager.stdout);

    return { display, env, close, [Symbol.asyncDispose]: close };
  } catch (error) {
    await close();
    throw error;
  }
}

export interface TemporaryFolder extends AsyncDisposable {
  path: string;
  remove(): Promise<void>;
}

/** An empty folder that only this user can read: `await using folder = await temporaryFolder()`. */
export async function temporaryFolder(): Promise<TemporaryFolder> {
  const path = await mkdtemp(join(tmpdir(), 'vesk-test-'));
  // A program that is just ending may still write into it.
  const remove = () => rm(path, { recursive: true, force: true, maxRetries: 10, retryDelay: 100 });
  return { path, remove, [Symbol.asyncDispose]: remove };
}

async function firstLine(child: ChildProcess, output: Readable | null): Promise<string> {
  if (!output) throw new Error('The program was started without this output');
  const lines = createInterface({ input: output });
  const gone = new AbortController();
  child.once('error', (error) => gone.abort(error));
  child.once('exit', (code, signal) =>
    gone.abort(new Error(`${child.spawnargs.join(' ')} ended with ${code ?? signal}`)),
  );
  const [line] = await once(lines, 'line', { signal: gone.signal }).catch((error: Error) => {
    throw error.cause instanceof Error ? error.cause : error;
  });
  // Nobody reads the rest; a full pipe would stop the program.
  output.resume();
  return String(line).trim();
}

async function end(child: ChildProcess): Promise<void> {
  if (child.pid === undefined || child.exitCode !== null || child.signalCode !== null) return;
  const ended = once(child, 'exit');
  const impatience = setTimeout(() => child.kill('SIGKILL'), 10_000);
  child.kill('SIGTERM');
  await ended;
  clearTimeout(impatience);
}
