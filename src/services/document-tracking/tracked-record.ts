import { isRecord } from '#mesh/is-record.ts';
import type { DocumentChangeState, SummaryVote } from './contract.ts';

export interface DocumentVersion {
  /** When the text was written, as the cloud tells it. */
  version: string;
  hash: string;
  /** Empty for texts that are too long to be compared. */
  content: string;
  isTable: boolean;
}

/** What is kept of a document. */
export interface TrackedRecord {
  seen: DocumentVersion;
  latest: DocumentVersion;
  summary?: { from: string; to: DocumentVersion; text: string; vote?: SummaryVote };
  /** Milliseconds since the epoch. */
  usedAt: number;
}

export function toTrackedRecord(stored: unknown): TrackedRecord | undefined {
  return isRecord(stored) && isVersion(stored.seen) && isVersion(stored.latest)
    ? (stored as unknown as TrackedRecord)
    : undefined;
}

function isVersion(value: unknown): value is DocumentVersion {
  return isRecord(value) && typeof value.hash === 'string' && typeof value.content === 'string';
}

export function changeStateOf({ seen, latest }: TrackedRecord): DocumentChangeState {
  return {
    hasNew: seen.hash !== latest.hash,
    oldVersion: seen.version,
    newVersion: latest.version,
  };
}

/** A text that is written again as it was has not changed. */
export function withLatest(
  record: TrackedRecord | undefined,
  latest: DocumentVersion,
): TrackedRecord {
  const seen = record && record.seen.hash !== latest.hash ? record.seen : latest;
  return { ...record, seen, latest, usedAt: Date.now() };
}
