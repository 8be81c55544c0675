import { fork } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';
import type { Host, HostWindow, WindowOptions } from '#host/host.ts';

/** What scripts of a test find in the application. */
export interface HostAppScope {
  host: Host;
  /** For what a later script needs again. */
  kept: Record<string, unknown>;
  /** Opens a window with the test page, whose port `ask` uses. */
  open(name: string, options?: WindowOptions): Promise<HostWindow>;
  window(name: string): HostWindow;
  /** Sends a question through the page's port; see `pages/page.js` for what it answers. */
  ask(name: string, question: Record<string, unknown>): Promise<unknown>;
  /** What has happened to the windows and the application, such as "main: focus". */
  events: string[];
}

/** An application of its own for a test, on the real host. */
export interface HostApp extends AsyncDisposable {
  pid: number;
  /** Runs in the application. Only the function's text gets there: it can use nothing around it. */
  run<Result>(script: (scope: HostAppScope) => Result): Promise<Awaited<Result>>;
  run<Input, Result>(
    script: (scope: HostAppScope, input: Input) => Result,
    input: Input,
  ): Promise<Awaited<Result>>;
  /** What it has written so far. */
  output(): string;
  /** Resolves to its exit code or signal. */
  ended: Promise<number | string>;
  kill(signal: NodeJS.Signals): void;
}

export async function startHostApp(
  env: NodeJS.ProcessEnv,
  userDataPath: string,
  args: readonly string[] = [],
): Promise<HostApp> {
  const child = fork(join(import.meta.dirname, 'main.ts'), args, {
    env: { ...env, VESK_USER_DATA: userDataPath },
    execArgv: ['--disable-warning=ExperimentalWarning'],
    serialization: 'advanced',
    stdio: ['ignore', 'pipe', 'pipe', 'ipc'],
  });
  let output = '';
  for (const stream of [child.stdout, child.stderr]) {
    stream?.setEncoding('utf8').on('data', (text: string) => {
      output += text;
    });
  }
  const ended = once(child, 'exit').then(([code, signal]): number | string => code ?? signal);
  const waiting = new Map<number, (answer: { error?: Error; result?: unknown }) => void>();
  let lastId = 0;
  child.on('message', ({ id, ...answer }: { id: number }) => waiting.get(id)?.(answer));

  const app: HostApp = {
    pid: child.pid ?? 0,
    output: () => output,
    ended,
    kill: (signal) => void child.kill(signal),
    async run(script: unknown, input?: unknown) {
      lastId += 1;
      const id = lastId;
      const answer = new Promise<{ error?: Error; result?: unknown }>((resolve) => {
        waiting.set(id, resolve);
      });
      // A failure shows in how the application ended.
      child.send({ id, script: String(script), input }, () => undefined);
      const end = ended.then((how) => ({
        error: new Error(`The application ended with ${how}: ${output}`),
        result: undefined,
      }));
      const { error, result } = await Promise.race([answer, end]);
      if (error) throw error;
      return result as never;
    },
    async [Symbol.asyncDispose]() {
      child.kill('SIGTERM');
      await ended;
    },
  };
  return app;
}
