/*
 * Keeps a record per document with the version last seen, the latest one and perhaps a summary,
 * and tells followers when its state changes. Pages report keys, a short timer gathers them, and
 * `checkDue` asks the cloud in lots, first for versions and then for the texts that are new or
 * rewritten. Every write of a record goes through `change`, which rereads the record inside one
 * queue, stores it and announces the key on `changed$`; followers then read the record themselves.
 * Signing out clears the store through the same queue.
 */
import { deepEqual } from 'fast-equals';
import {
  concat,
  concatMap,
  defer,
  distinctUntilChanged,
  filter,
  finalize,
  ignoreElements,
  map,
  mergeMap,
  type Observable,
  of,
  Subject,
  startWith,
  tap,
  throwIfEmpty,
} from 'rxjs';
import { get, getp, provide } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import type { ChangeSummaryChunk } from './contract.ts';
import { fetchVersions, findRewritten } from './fetch-versions.ts';
import { summarizeChanges } from './summarize-changes.ts';
import {
  changeStateOf,
  type TrackedRecord,
  toTrackedRecord,
  withLatest,
} from './tracked-record.ts';

const log = tagged('document-tracking');

/** Documents that are kept: what was on screen longest ago goes, some at a time. */
const mostDocuments = 300;
/**
 * The scan runs after the first new document, when the count is 0, and then at 50, 100 and so on.
 * In between, the store may exceed `mostDocuments` by about 50.
 */
const cleanedAfter = 50;
const dayMs = 24 * 60 * 60_000;
/** Documents that the cloud is asked about at once. */
const lot = 20;
/** Milliseconds in which documents that come into view are looked up together. */
const gatheringMs = 300;

/** @param namespace keeps the texts of the documents, by their ids. */
export function startDocumentTrackingService(namespace: KvNamespace) {
  const api = getp('hvk-api');
  const changes = new SerialQueue();
  const changed$ = new Subject<string>();
  /** How many follow each document. */
  const followers = new Map<string, number>();
  const active = new Set<string>();
  /** To be looked up even if they are out of view again. */
  const fresh = new Set<string>();
  /** When each document was last looked up, in milliseconds since the epoch. */
  const checkedAt = new Map<string, number>();
  let waiting: ReturnType<typeof setTimeout> | undefined;
  /** Since the start. */
  let newDocuments = 0;
  /** Counts sign-outs: an answer for the last user comes too late. */
  let signOuts = 0;

  const read = async (key: string) => toTrackedRecord(await namespace.get(key));
  /** What is not kept, or not any longer, stays as it is. */
  const change = (
    key: string,
    apply: (before: TrackedRecord | undefined) => TrackedRecord | undefined,
  ) =>
    changes.add(async () => {
      // Read inside the queue, so that two changes of one record build on each other and neither
      // is lost.
      const after = apply(await read(key));
      if (!after) return;
      await namespace.set(key, after);
      changed$.next(key);
    });

  const check = async (keys: readonly string[]) => {
    const signOutsBefore = signOuts;
    const known = new Map<string, string>();
    for (const key of keys) {
      const record = await read(key);
      if (!record) continue;
      known.set(key, record.latest.version);
      const usedAt = Date.now();
      // Done at most about once a day, since it rewrites the whole record, texts included. The
      // record may have gone since it was read, hence `now &&`.
      if (usedAt - record.usedAt > dayMs) await change(key, (now) => now && { ...now, usedAt });
    }
    const rewritten = await findRewritten(api, known);
    // If a has no record, b was stored as version 3 and is now 4, and c is unchanged, the texts of
    // a and b are fetched.
    const wanted = [...keys.filter((key) => !known.has(key)), ...rewritten];
    const versions = await fetchVersions(api, wanted);
    for (const [key, version] of versions) {
      // Asked before each write, as a sign-out can also fall between two of them.
      if (signOuts !== signOutsBefore) return;
      await change(key, (before) => withLatest(before, version));
      if (known.has(key)) continue;
      // Reads them all.
      if (newDocuments % cleanedAfter === 0) await changes.add(() => dropOldest(namespace));
      newDocuments += 1;
    }
  };

  const checkDue = async () => {
    const { trackedDocumentCheckMs: checkIntervalMs } = buildSettings;
    // This timer has fired. Left in place, its handle would keep the `??=` below from setting the
    // next one.
    waiting = undefined;
    const now = Date.now();
    const isDue = (key: string) => now - (checkedAt.get(key) ?? 0) >= checkIntervalMs;
    const due = [...new Set([...active, ...fresh])].filter(isDue);
    // Emptied before the first `await`, so keys that arrive during the lookups stay for the next
    // round.
    fresh.clear();
    // Set before the cloud answers, so a round that starts meanwhile doesn't ask for the same
    // documents.
    for (const key of due) checkedAt.set(key, now);
    // 45 due documents go as 20, 20 and 5; a lot that fails doesn't hold up the others.
    for (let start = 0; start < due.length; start += lot) {
      const keys = due.slice(start, start + lot);
      try {
        await check(keys);
      } catch (error) {
        // The next look at them asks again.
        for (const key of keys) checkedAt.delete(key);
        log.warnRemoteNoPii('Tracked documents were not looked up', error);
      }
    }
    if (active.size > 0) waiting ??= setTimeout(checkDue, checkIntervalMs);
  };
  const checkSoon = () => {
    // Each call starts the 300 ms anew, and also takes the place of a regular check that is
    // waiting.
    clearTimeout(waiting);
    waiting = setTimeout(checkDue, gatheringMs);
  };

  /** Pages that have gone can't say so. */
  const countFollower = (key: string, step: 1 | -1) => {
    const count = (followers.get(key) ?? 0) + step;
    if (count > 0) {
      followers.set(key, count);
      return;
    }
    followers.delete(key);
    active.delete(key);
  };

  registerLogoutCallback('document-tracking', () => {
    signOuts += 1;
    active.clear();
    fresh.clear();
    checkedAt.clear();
    // Queued behind the writes already waiting, so none of them can put a text back afterwards.
    return changes.add(() => namespace.clear());
  });

  return provide(
    'document-tracking',
    {
      async ensureTracked(documents) {
        for (const { documentKey } of documents) fresh.add(documentKey);
        checkSoon();
      },
      async reportActive(key) {
        active.add(key);
        checkSoon();
      },
      async reportInactive(key) {
        active.delete(key);
      },
      followChangeState: (key) =>
        defer(() => {
          countFollower(key, 1);
          // `concatMap` reads one at a time, so states are told in the order of the changes.
          // Writes that leave the state as it was, like a new `usedAt`, are held back by
          // `distinctUntilChanged`.
          return changed$.pipe(
            filter((changed) => changed === key),
            startWith(key),
            concatMap(read),
            map((record) => record && changeStateOf(record)),
            distinctUntilChanged(deepEqual),
            finalize(() => countFollower(key, -1)),
          );
        }),

      async canSummarizeChanges(key) {
        const { seen, latest } = (await read(key)) ?? {};
        return Boolean(seen?.content && latest?.content);
      },
      generateSummary: (key) =>
        defer(() => read(key)).pipe(
          mergeMap((record) => {
            if (!record) throw new Error('The document is not tracked');
            return summaryOf(key, record);
          }),
        ),
      submitSummaryReview: (key, _oldVersion, newVersion, vote) =>
        change(key, (record) =>
          record?.summary?.to.version === newVersion
            ? { ...record, summary: { ...record.summary, vote } }
            : undefined,
        ),

      markVersionAsSeen: (key, _newVersion, newContentHash) =>
        change(key, (record) => {
          // The document may have been written anew since the summary.
          const versions = [record?.latest, record?.summary?.to];
          // The latest version is tried first. A hash that fits neither changes nothing.
          const seen = versions.find((version) => version?.hash === newContentHash);
          return record && seen && { ...record, seen };
        }),
      markDocumentAsSeen: (key) =>
        change(key, (record) => record && { ...record, seen: record.latest }),
    },
    { dependencies: ['hvk-api'] },
  );

  function summaryOf(key: string, record: TrackedRecord): Observable<ChangeSummaryChunk> {
    const { seen, latest, summary } = record;
    const about = {
      oldVersion: seen.version,
      newVersion: latest.version,
      newContentHash: latest.hash,
    };
    // Compared by hash, so the same pair of texts under other version numbers needs no new
    // summary.
    if (summary?.from === seen.hash && summary.to.hash === latest.hash) {
      const { text, vote } = summary;
      return of({ ...about, text, ...(vote && { reviewVote: vote }) });
    }
    let told = '';
    const answers = summarizeChanges(get('hvk-api'), seen, latest).pipe(
      throwIfEmpty(() => new Error('The assistant said nothing')),
      tap((text) => {
        told = text;
      }),
      map((text) => ({ ...about, text })),
    );
    // A vote needs the summary that it is about.
    const keep = () =>
      change(key, (now) => now && { ...now, summary: { from: seen.hash, to: latest, text: told } });
    // Saves only after the answers have ended without an error, and completes only after saving,
    // so a vote sent on completion finds its summary.
    return concat(answers, defer(keep).pipe(ignoreElements()));
  }
}

async function dropOldest(namespace: KvNamespace): Promise<void> {
  const all = Object.entries((await namespace.getAll()) ?? {});
  if (all.length <= mostDocuments) return;
  // What can't be read as a record counts as oldest and goes first.
  const usedAt = (stored: unknown) => toTrackedRecord(stored)?.usedAt ?? 0;
  const oldestFirst = all.sort(([, one], [, other]) => usedAt(one) - usedAt(other));
  // With 310 documents stored, the first 10 go.
  const surplus = oldestFirst.slice(0, all.length - mostDocuments);
  await Promise.all(surplus.map(([key]) => namespace.delete(key)));
}
