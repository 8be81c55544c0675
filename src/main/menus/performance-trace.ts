import { writeFile } from 'node:fs/promises';
import { Session } from 'node:inspector/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { HostDiagnostics } from '#host/host.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { profileToTrace } from './profile-to-trace.ts';

const logger = tagged('tracing');

interface Recording {
  session: Session;
  /** Gives the events of the pages. */
  stopPages: Promise<() => Promise<object[]>>;
}
let recording: Recording | undefined;

export function isTracing(): boolean {
  return recording !== undefined;
}

/** Records what the main process and all pages spend their time with. */
export async function startTracing(tracePages: HostDiagnostics['tracePages']): Promise<void> {
  if (recording) return;
  const session = new Session();
  recording = { session, stopPages: tracePages() };
  // The failure is told when the trace is stopped.
  recording.stopPages.catch(() => {});
  session.connect();
  await session.post('Profiler.enable');
  await session.post('Profiler.start');
}

/** Writes the record to a file that the developer tools of browsers open. */
export async function stopTracing(): Promise<string | undefined> {
  const stopped = recording;
  recording = undefined;
  if (!stopped) {
    logger.warnLocal("Attempting to stop tracing, but it's not running");
    return undefined;
  }
  logger.infoLocal('Stopping tracing, saving to file');
  const [{ profile }, pages] = await Promise.all([
    stopped.session.post('Profiler.stop'),
    stopped.stopPages
      .then((stop) => stop())
      .catch((error: unknown) => {
        logger.warnLocal('The trace lacks the pages', error);
        return [];
      }),
  ]);
  stopped.session.disconnect();
  const path = join(tmpdir(), `vesk-trace-${Date.now()}.json`);
  const traceEvents = [...profileToTrace(profile), ...pages];
  await writeFile(path, JSON.stringify({ traceEvents }), { mode: 0o600 });
  logger.infoLocal('Tracing completed, saved to file:', path);
  return path;
}
