import { fork } from 'node:child_process';
import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { join } from 'node:path';
import type { CloudControl } from './control/cloud-control.ts';
import { connectControl } from './control/remote-control.ts';
import type { CloudOptions } from './run-cloud.ts';

export interface Cloud {
  /** "http://127.0.0.1:4000" */
  readonly origin: string;
  readonly control: CloudControl;
  close(): Promise<void>;
}

/** A cloud in this process, for tests. */
export async function startCloud(options: CloudOptions = {}): Promise<Cloud> {
  // Whoever only starts another process doesn't need to load a whole cloud.
  const { runCloud } = await import('./run-cloud.ts');
  return runCloud(options);
}

/** A cloud in a process of its own, which ends with this one at the latest. */
export async function startCloudProcess({
  port,
  file,
  workspaceItems,
}: Pick<CloudOptions, 'port' | 'file' | 'workspaceItems'> = {}): Promise<Cloud> {
  const controlSecret = randomUUID();
  const settings = Object.entries({ port, file, items: workspaceItems });
  const child = fork(
    program,
    settings
      .filter(([, value]) => value !== undefined)
      .map(([name, value]) => `--${name}=${value}`),
    { env: { ...process.env, VESK_CLOUD_CONTROL_SECRET: controlSecret } },
  );
  const ended = once(child, 'exit');
  const [origin] = await Promise.race([
    once(child, 'message'),
    ended.then(([code]) => {
      throw new Error(`The cloud ended with ${code} before it had started`);
    }),
  ]);
  return {
    origin,
    control: connectControl(origin, controlSecret),
    async close() {
      if (child.connected) child.disconnect();
      await ended;
    },
  };
}

/** Built, it lies beside all other code that runs in Node. */
const program = import.meta.filename.endsWith('.ts')
  ? join(import.meta.dirname, 'main.ts')
  : join(import.meta.dirname, 'cloud.js');
