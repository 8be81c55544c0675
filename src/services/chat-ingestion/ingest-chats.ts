import { existsSync } from 'node:fs';
import { getp } from '#mesh/services.ts';
import { getCachedOrFetchFeatureValue } from '#runtime/flags/client.ts';
import { isFeatureOn } from '#runtime/flags/registry.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { toChatEntries } from './chat-entries.ts';
import { type ChatSource, listChatSources } from './chat-sources.ts';
import { type ReadStoredRecords, readChatSource, sourceChangedAt } from './read-chat-source.ts';

export interface ChatIngestionOptions {
  readStoredRecords: ReadStoredRecords;
  /** Folder for copies of what the chat app has stored. */
  folder: string;
}

/** Messages that are handed on at a time, so that others get their turn. */
const chunkSize = 500;

const log = tagged('slack-ingest');

/**
 * Brings the messages that the chat app keeps on this machine into the local index, as far as the user
 * allows, and takes out those of places that they have dropped. Never fails. One run at a time.
 */
export async function ingestChats(options: ChatIngestionOptions): Promise<void> {
  try {
    const settings = getp('settings');
    const [{ isSignedIn }, setting] = await Promise.all([
      getp('vesk-auth').listenForSignIn(),
      settings.get('wharlSlackIngestion'),
    ]);
    if (!isSignedIn) return;
    const sources = await listChatSources(setting);
    let lastSyncs = await forgetDropped(sources);
    const flag = 'vesk_pelloc_2025_11_07_local_slack_ingestion';
    const isEnabled = isFeatureOn(await getCachedOrFetchFeatureValue(flag));
    if (!isEnabled || sources.length === 0) return;

    // An index that began anew has nothing of what was read before.
    const beganAtMs = await getp('wharl').getWharlBeginning();
    const startTime = Date.now();
    const read = new Set<string>();
    const failed = new Set<string>();
    for (const source of sources) {
      if (!existsSync(source.folder)) continue;
      try {
        // A browser is started for it: only when there is something new.
        const last = lastSyncs[source.key] ?? 0;
        if (last >= beganAtMs && (await sourceChangedAt(source)) <= last) continue;
        const entries = toChatEntries(await readChatSource(source, options), source.key);
        if (!(source.key in lastSyncs)) {
          // First, or what is added before a failure would never be forgotten.
          lastSyncs = { ...lastSyncs, [source.key]: 0 };
          await settings.set('wharlSlackSourcesLastSyncMs', lastSyncs);
        }
        await addToIndex(entries);
        read.add(source.key);
      } catch (error) {
        log.errorRemoteNoPii('Error reading Slack data', error);
        failed.add(source.key);
      }
    }
    log.infoLocal('Slack ingest job completed');
    // The next run reads again what this one has missed. The desktop app may have several folders.
    const done = [...read].filter((key) => !failed.has(key));
    if (done.length === 0) return;
    const times = Object.fromEntries(done.map((key) => [key, startTime]));
    settings
      .set('wharlSlackSourcesLastSyncMs', { ...lastSyncs, ...times })
      .catch((error: unknown) => log.errorRemoteNoPii('Failed to update sync timestamps', error));
  } catch (error) {
    log.errorRemoteNoPii('Error preparing to start Slack ingestion job', error);
  }
}

/** Answers when each of the others was read. */
async function forgetDropped(
  sources: readonly ChatSource[],
): Promise<Readonly<Record<string, number>>> {
  const settings = getp('settings');
  const lastSyncs = await settings.get('wharlSlackSourcesLastSyncMs');
  const dropped = Object.keys(lastSyncs).filter((key) => !sources.some((it) => it.key === key));
  if (dropped.length === 0) return lastSyncs;
  const path = '$.dataSource.source';
  const conditions = dropped.map(
    (value) => ({ type: 'comparison', path, operator: 'Equals', value }) as const,
  );
  await getp('wharl').deleteFromWharl({ wharlSqlFilters: [{ type: 'any', conditions }] });
  const kept = Object.fromEntries(
    Object.entries(lastSyncs).filter(([key]) => !dropped.includes(key)),
  );
  await settings.set('wharlSlackSourcesLastSyncMs', kept);
  return kept;
}

async function addToIndex(entries: ReturnType<typeof toChatEntries>): Promise<void> {
  for (let start = 0; start < entries.length; start += chunkSize) {
    await getp('wharl').addToWharl(entries.slice(start, start + chunkSize));
  }
}
