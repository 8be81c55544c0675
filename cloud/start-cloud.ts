import { fork } from 'node:child_process';
import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import type { CloudControl } from './control/cloud-control.ts';
import { connectControl } from './control/remote-control.ts';
import type { CloudOptions } from './run-cloud.ts';

export interface Cloud {
  /** "http://127.0.0.1:4000" */
  readonly origin: string;
  readonly control: CloudControl;
  /** What earlier runs had stored could not be read: it lies beside the file, and all begins anew. */
  readonly wasDamaged: boolean;
  close(): Promise<void>;
}

/** A cloud in this process, for tests. */
export async function startCloud(options: CloudOptions = {}): Promise<Cloud> {
  // Whoever only starts another process doesn't need to load a whole cloud.
  const { runCloud } = await import('./run-cloud.ts');
  return runCloud(options);
}

/**
 * A cloud in a process of its own, which ends with this one at the latest. When it dies it comes back at
 * the same address.
 */
export async function startCloudProcess({
  port,
  file,
  workspaceItems,
}: Pick<CloudOptions, 'port' | 'file' | 'workspaceItems'> = {}): Promise<Cloud> {
  const controlSecret = randomUUID();
  const start = (at: number | undefined) =>
    startProgram({ port: at, file, items: workspaceItems }, controlSecret);
  let current = await start(port);
  const { origin, wasDamaged } = current;
  const closing = new AbortController();
  const kept = keepRunning();

  async function keepRunning(): Promise<void> {
    let delayMs = restartDelayMs;
    while (!closing.signal.aborted) {
      const startedAt = performance.now();
      const [code] = await current.ended;
      // The process was told to end, as by Ctrl+C in a terminal, which reaches both of us.
      if (code === 0) return;
      if (performance.now() - startedAt > longestRestartDelayMs) delayMs = restartDelayMs;
      do {
        await delay(delayMs, undefined, { signal: closing.signal }).catch(() => {});
        if (closing.signal.aborted) return;
        delayMs = Math.min(delayMs * 2, longestRestartDelayMs);
      } while (!(await restart()));
    }
    current.end();
    await current.ended;
  }

  async function restart(): Promise<boolean> {
    try {
      current = await start(Number(new URL(origin).port));
      return true;
    } catch (error) {
      console.error('The cloud could not start again:', error);
      return false;
    }
  }

  return {
    origin,
    control: connectControl(origin, controlSecret),
    wasDamaged,
    async close() {
      closing.abort();
      current.end();
      await kept;
    },
  };
}

/** Milliseconds until a cloud that died starts again, twice as long after each further time. */
const restartDelayMs = 250;
const longestRestartDelayMs = 30_000;

/** What the other process says once it answers requests. */
export type StartedCloud = Pick<Cloud, 'origin' | 'wasDamaged'>;

async function startProgram(settings: Record<string, unknown>, controlSecret: string) {
  const child = fork(
    program,
    Object.entries(settings)
      .filter(([, value]) => value !== undefined)
      .map(([name, value]) => `--${name}=${value}`),
    { env: { ...process.env, VESK_CLOUD_CONTROL_SECRET: controlSecret } },
  );
  const ended = once(child, 'exit');
  const [started]: StartedCloud[] = await Promise.race([
    once(child, 'message'),
    ended.then(([code]) => {
      throw new Error(`The cloud ended with ${code} before it had started`);
    }),
  ]);
  if (!started) throw new Error('The cloud did not say where it is');
  const end = () => {
    if (child.connected) child.disconnect();
  };
  return { ...started, ended, end };
}

/** Built, it lies beside all other code that runs in Node. */
const program = import.meta.filename.endsWith('.ts')
  ? join(import.meta.dirname, 'main.ts')
  : join(import.meta.dirname, 'cloud.js');
