import { writeFile } from 'node:fs/promises';
import { Session } from 'node:inspector/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { tagged } from '#runtime/logging/logger.ts';

const logger = tagged('tracing');
let session: Session | undefined;

export function isTracing(): boolean {
  return session !== undefined;
}

/** Records what the main process spends its time with. */
export async function startTracing(): Promise<void> {
  if (session) return;
  session = new Session();
  session.connect();
  await session.post('Profiler.enable');
  await session.post('Profiler.start');
}

/** Writes the record to a file that the developer tools of browsers open. */
export async function stopTracing(): Promise<string | undefined> {
  const stopped = session;
  session = undefined;
  if (!stopped) {
    logger.warnLocal("Attempting to stop tracing, but it's not running");
    return undefined;
  }
  logger.infoLocal('Stopping tracing, saving to file');
  const { profile } = await stopped.post('Profiler.stop');
  stopped.disconnect();
  const path = join(tmpdir(), `vesk-${Date.now()}.cpuprofile`);
  await writeFile(path, JSON.stringify(profile), { mode: 0o600 });
  logger.infoLocal('Tracing completed, saved to file:', path);
  return path;
}
