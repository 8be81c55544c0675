import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { accessSync, constants } from 'node:fs';
import { Subject } from 'rxjs';
import type { Cancellable, HostWindow } from '../host.ts';
import { createCancellable } from '../windows/cancellable.ts';

export interface ApplicationEndOptions {
  windows(): readonly HostWindow[];
  /**
   * Closes all that is open, in order. Absent when nothing is: then the process ends at once. Calls
   * `closed` when only the lock is left that keeps other starts away.
   */
  release?(closed: () => void): Promise<void>;
  /** Program and fixed arguments that start the application. */
  startCommand: readonly string[];
  arguments: readonly string[];
}

/** How long closing everything may take before the process ends anyway. */
const releaseTimeMs = 10_000;

/** Seconds in which a process that has closed everything is gone, unless something holds it. */
const endTimeSeconds = 5;

interface Start {
  program: string;
  args: readonly string[];
  /** What it has besides our own environment, into which the release may still put something. */
  env: Readonly<Record<string, string>> | undefined;
}

/** The ways in which the application ends. */
export class ApplicationEnd {
  readonly beforeQuit$ = new Subject<Cancellable>();
  readonly willQuit$ = new Subject<Cancellable>();
  readonly quit$ = new Subject<{ exitCode: number }>();
  readonly closed$ = new Subject<void>();

  readonly #options: ApplicationEndOptions;
  /** "finishing": somebody still has something to do, and quits again when that is done. */
  #state: 'running' | 'quitting' | 'finishing' | 'ending' = 'running';
  #exitCode = 0;
  /** Starts the application again when this process has closed everything. */
  #successor: Start | undefined;

  constructor(options: ApplicationEndOptions) {
    this.#options = options;
  }

  /** The last window has closed, or we are on our way out and closed it ourselves. */
  get isQuitting() {
    return this.#state !== 'running';
  }

  /** No run of the application follows this one by itself. */
  get isLast() {
    return this.isQuitting && !this.#successor;
  }

  quit = () => {
    if (this.#state === 'running' || this.#state === 'finishing') this.#state = 'quitting';
    // Whoever asks for the end is still at work.
    setImmediate(() => {
      // Whoever ends the application while it starts again doesn't want it back.
      if (this.#state === 'ending') this.#successor = undefined;
      if (this.#state !== 'quitting') return;
      if (!this.#areWindowsClosed()) {
        this.#state = 'running';
        return;
      }
      const willQuit = createCancellable();
      this.willQuit$.next(willQuit);
      if (willQuit.isPrevented) {
        this.#state = 'finishing';
        return;
      }
      this.quit$.next({ exitCode: 0 });
      this.exit(0);
    });
  };

  /** Asks every window. */
  #areWindowsClosed(): boolean {
    const beforeQuit = createCancellable();
    this.beforeQuit$.next(beforeQuit);
    if (beforeQuit.isPrevented) return false;
    for (const window of this.#options.windows()) {
      window.close();
      if (!window.isDestroyed()) return false;
    }
    return true;
  }

  exit = (exitCode = 0) => {
    if (!this.#options.release) process.exit(exitCode);
    if (this.#state === 'ending' && !this.#successor) return;
    this.#successor = undefined;
    this.#exitCode = exitCode;
    this.#end();
  };

  relaunch = (changes: { arguments?: readonly string[]; env?: Record<string, string> } = {}) => {
    if (this.#state === 'ending') return;
    const [program = process.execPath, ...fixed] = this.#options.startCommand;
    const args = [...fixed, ...(changes.arguments ?? this.#options.arguments)];
    this.#successor = { program, args, env: changes.env };
    this.#end();
  };

  /** The next start finds nothing of ours in its way. */
  #end() {
    if (this.#state === 'ending') return;
    this.#state = 'ending';
    const limit = new Promise((resolve) => setTimeout(resolve, releaseTimeMs));
    const closed = () => {
      if (!this.#successor) this.closed$.next();
    };
    Promise.race([this.#options.release?.(closed), limit])
      .catch((error: unknown) => console.error('While ending:', error))
      .then(() => watchEnd(this.#successor))
      .then(() => {
        if (this.#successor) startInstead(this.#successor);
        else process.exit(this.#exitCode);
      });
  }
}

/**
 * A thread that asks a silent network drive keeps its process from ending, and from becoming another
 * program. Then somebody else has to end it and to start what comes next. They know by a pipe, which
 * closes with this process.
 */
async function watchEnd(next: Start | undefined): Promise<void> {
  const wait = `timeout ${endTimeSeconds} cat <&3; [ $? = 124 ] || exit`;
  const act = `kill -KILL ${process.pid}; [ $# = 0 ] || exec "$@" 3<&-`;
  // In the background of a shell that ends at once: nobody would take notice of our child's end.
  const args = ['-c', `(${wait}; ${act}) &`, 'sh', ...(next ? [next.program, ...next.args] : [])];
  const stdio = ['ignore', 'inherit', 'inherit', 'pipe'] as const;
  const env = { ...process.env, ...next?.env };
  const shell = spawn('sh', args, { env, stdio: [...stdio], detached: true });
  await once(shell, 'exit').catch((error: unknown) => console.error('While ending:', error));
}

/**
 * Starts a program in the place of this one. It stays the same process for whoever started us: a
 * terminal still ends it by Ctrl+C, and a script waits until it is done. Where the system can't do
 * that, the program goes on alone.
 */
function startInstead({ program, args, env: changes }: Start) {
  const env = { ...process.env, ...changes };
  const fail = (error: unknown) => {
    console.error('The application could not be started again:', error);
    process.exit(1);
  };
  if (process.execve && process.platform !== 'win32') {
    try {
      // A failure of the system's own call would end us without a word.
      accessSync(program, constants.X_OK);
      const entries = Object.entries(env).filter(([, value]) => value !== undefined);
      process.execve(program, [program, ...args], Object.fromEntries(entries));
    } catch (error) {
      fail(error);
    }
  }
  const next = spawn(program, args, { env, stdio: 'inherit', detached: true });
  next.once('spawn', () => process.exit(0));
  next.once('error', fail);
}
