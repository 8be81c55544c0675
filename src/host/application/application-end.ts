import { spawn } from 'node:child_process';
import { Subject } from 'rxjs';
import type { Cancellable, HostWindow } from '../host.ts';
import { createCancellable } from '../windows/cancellable.ts';

export interface ApplicationEndOptions {
  windows(): readonly HostWindow[];
  /** Closes all that is open, in order. Absent when nothing is: then the process ends at once. */
  release?(): Promise<void>;
  /** Program and fixed arguments that start the application. */
  startCommand: readonly string[];
  arguments: readonly string[];
}

/** How long closing everything may take before the process ends anyway. */
const releaseTimeMs = 10_000;

/** The ways in which the application ends. */
export class ApplicationEnd {
  readonly beforeQuit$ = new Subject<Cancellable>();
  readonly willQuit$ = new Subject<Cancellable>();
  readonly quit$ = new Subject<{ exitCode: number }>();

  readonly #options: ApplicationEndOptions;
  #state: 'running' | 'quitting' | 'ending' = 'running';

  constructor(options: ApplicationEndOptions) {
    this.#options = options;
  }

  /** The last window has closed, or we are on our way out and closed it ourselves. */
  get isQuitting() {
    return this.#state !== 'running';
  }

  quit = () => {
    if (this.#state !== 'running') return;
    this.#state = 'quitting';
    // Whoever asks for the end is still at work.
    setImmediate(() => {
      if (this.#state !== 'quitting') return;
      if (this.#mayQuit()) {
        this.quit$.next({ exitCode: 0 });
        this.exit(0);
      } else this.#state = 'running';
    });
  };

  #mayQuit(): boolean {
    const beforeQuit = createCancellable();
    this.beforeQuit$.next(beforeQuit);
    if (beforeQuit.isPrevented) return false;
    for (const window of this.#options.windows()) {
      window.close();
      if (!window.isDestroyed()) return false;
    }
    const willQuit = createCancellable();
    this.willQuit$.next(willQuit);
    return !willQuit.isPrevented;
  }

  exit = (exitCode = 0) => {
    if (!this.#options.release) process.exit(exitCode);
    this.#end(() => process.exit(exitCode));
  };

  relaunch = (changes: { arguments?: readonly string[]; env?: Record<string, string> } = {}) => {
    const [program = process.execPath, ...fixed] = this.#options.startCommand;
    const args = [...fixed, ...(changes.arguments ?? this.#options.arguments)];
    this.#end(() => {
      const env = { ...process.env, ...changes.env };
      const next = spawn(program, args, { env, stdio: 'inherit', detached: true });
      next.once('spawn', () => process.exit(0));
      next.once('error', (error) => {
        console.error('The application could not be started again:', error);
        process.exit(1);
      });
    });
  };

  /** The next start finds nothing of ours in its way. */
  #end(last: () => void) {
    if (this.#state === 'ending') return;
    this.#state = 'ending';
    const limit = new Promise((resolve) => setTimeout(resolve, releaseTimeMs));
    Promise.race([this.#options.release?.(), limit])
      .catch((error: unknown) => console.error('While ending:', error))
      .then(last);
  }
}
