import type { Subscription } from 'rxjs';
import { get } from '#mesh/services.ts';
import { coalesceRuns } from '#runtime/coalesce-runs.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { registerPeriodicJob } from '#runtime/jobs/periodic-jobs.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ChatIngestionOptions } from './ingest-chats.ts';

/** Milliseconds between two looks for new messages. */
const intervalMs = 10 * 60_000;

const log = tagged('slack-ingest');

/** Reads the chat app's messages from now on, and whenever the user chooses other places. */
export function startChatIngestion(options: ChatIngestionOptions): Subscription {
  const run = coalesceRuns(async () => {
    const { ingestChats } = await import('./ingest-chats.ts');
    await ingestChats(options);
  });
  registerPeriodicJob('pelloc/ingestLocalSlack', intervalMs, false, run);
  return followStream(() => get('settings').listen(['wharlSlackIngestion'])).subscribe({
    next() {
      run().catch((error: unknown) => log.errorRemoteNoPii('The chat app wasn’t read', error));
    },
    error: (error: unknown) => log.errorRemoteNoPii('The choice of chat apps is lost', error),
  });
}
