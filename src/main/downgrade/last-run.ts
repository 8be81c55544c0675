import { readFile, rename, writeFile } from 'node:fs/promises';
import { valid } from 'semver';
import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { SchemaVersions } from './data-schemas.ts';

/** What the last run left for the next one. */
export interface LastRunState {
  /** Version of the application, without what marks an early one. */
  version: string;
  lastRunAt: string;
  schemaVersions?: SchemaVersions | undefined;
  /** How often the clean-up after a downgrade has failed so far. Absent when none is pending. */
  cleanupAttempts?: number | undefined;
}

const log = tagged('main/downgrade');

/** Undefined before the first run, and when the file tells nothing useful. */
export async function readLastRun(path: string): Promise<LastRunState | undefined> {
  try {
    return parseLastRun(JSON.parse(await readFile(path, 'utf8')));
  } catch (error) {
    if (!isRecord(error) || error.code !== 'ENOENT') {
      const text = 'Failed to read last run version state; continuing without downgrade check.';
      log.warnRemoteNoPii(text, error);
    }
    return undefined;
  }
}

export async function writeLastRun(
  path: string,
  state: Omit<LastRunState, 'lastRunAt'>,
): Promise<void> {
  const record: LastRunState = { ...state, lastRunAt: new Date().toISOString() };
  const unfinished = `${path}.tmp`;
  await writeFile(unfinished, JSON.stringify(record, null, 2));
  await rename(unfinished, path);
}

function parseLastRun(value: unknown): LastRunState | undefined {
  if (!isRecord(value) || typeof value.version !== 'string' || !valid(value.version)) {
    return undefined;
  }
  const { version, lastRunAt, schemaVersions, cleanupAttempts } = value;
  return {
    version,
    lastRunAt: typeof lastRunAt === 'string' ? lastRunAt : '',
    schemaVersions: parseSchemaVersions(schemaVersions),
    cleanupAttempts: typeof cleanupAttempts === 'number' ? cleanupAttempts : undefined,
  };
}

function parseSchemaVersions(value: unknown): SchemaVersions | undefined {
  if (!isRecord(value) || !isRecord(value.files)) return undefined;
  return { files: versionsOf(value.files), dbNamespaces: versionsOf(value.dbNamespaces) };
}

function versionsOf(value: unknown): Record<string, number> {
  if (!isRecord(value)) return {};
  return Object.fromEntries(
    Object.entries(value).filter((entry): entry is [string, number] => Number.isFinite(entry[1])),
  );
}
