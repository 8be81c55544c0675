import { createHash } from 'node:crypto';
import { cp, mkdir, readdir, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { tagged } from '#runtime/logging/logger.ts';
import type { ChatSource } from './chat-sources.ts';

/**
 * Reads the records of a store of IndexedDB that a page keeps in a browser profile. `pick` runs there
 * and takes what is needed.
 */
export type ReadStoredRecords = (options: {
  profilePath: string;
  address: string;
  database: string;
  store: string;
  pick: (records: never[]) => unknown;
  timeLimitMs: number;
}) => Promise<unknown>;

/** The stores of the chat app's page, as browsers name them after their address. */
const storeFolders = /^https_app\.slack\.com_0\.indexeddb\.(?:leveldb|blob)$/;
const address = 'https://app.slack.com/client';
/** Milliseconds. A large state takes some seconds, on a busy machine more. */
const timeLimitMs = 60_000;

const log = tagged('slack-ingest');

/** When the chat app last wrote there, in milliseconds since the epoch; 0 when it never has. */
export async function sourceChangedAt({ folder }: ChatSource): Promise<number> {
  const stores = await listStores(folder);
  const files = await Promise.all(
    stores.map(async (name) => {
      const path = join(folder, name);
      const names = await readdir(path).catch(() => []);
      return [path, ...names.map((file) => join(path, file))];
    }),
  );
  const times = await Promise.all(
    files.flat().map((file) =>
      stat(file).then(
        ({ mtimeMs }) => mtimeMs,
        // The file has just been tidied up.
        () => 0,
      ),
    ),
  );
  return Math.max(0, ...times);
}

/**
 * The chat app's state, read from a copy: the app itself holds its stores. The copy is a browser
 * profile in a folder of its own, and goes again: it has everything that the user has ever read.
 */
export async function readChatSource(
  source: ChatSource,
  { readStoredRecords, folder }: { readStoredRecords: ReadStoredRecords; folder: string },
): Promise<unknown> {
  const name = createHash('sha256').update(source.folder).digest('hex').slice(0, 16);
  const profilePath = join(folder, name);
  const target = join(profilePath, 'Default', 'IndexedDB');
  try {
    await rm(profilePath, { recursive: true, force: true });
    await mkdir(target, { recursive: true, mode: 0o700 });
    for (const store of await listStores(source.folder)) {
      log.infoLocal('copying', store);
      await cp(join(source.folder, store), join(target, store), {
        recursive: true,
        // The file is its owner's claim to be the only one.
        filter: (path) => !path.endsWith('LOCK'),
      });
    }
    const record = await readStoredRecords({
      profilePath,
      address,
      timeLimitMs,
      database: 'reduxPersistence',
      store: 'reduxPersistenceStore',
      pick: pickState,
    });
    log.infoLocal('IndexedDB read complete');
    return record;
  } finally {
    await rm(profilePath, { recursive: true, force: true, maxRetries: 3 });
  }
}

async function listStores(folder: string): Promise<string[]> {
  const names = await readdir(folder).catch(() => []);
  return names.filter((name) => storeFolders.test(name));
}

/** Runs in the page. The rest of the state is large and of no use here. */
function pickState([state]: { members?: unknown; channels?: unknown; messages?: unknown }[]) {
  return state && { members: state.members, channels: state.channels, messages: state.messages };
}
