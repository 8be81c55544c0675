/*
 * Stores one brief per event and tells subscribers about each brief once it is stored. Writing
 * first clears out entries that are unreadable or whose meeting is long past; reading only judges
 * whether the brief has gone stale. Logging out empties the store and moves a session counter on,
 * by which a write that is still under way notices that its user has gone.
 */
import { Subject } from 'rxjs';
import type { MeetingBrief } from '#meeting-model/meeting-brief.ts';
import { meetingFactsKey } from '#meeting-model/meeting-brief-input.ts';
import { isRecord } from '#mesh/is-record.ts';
import { provide } from '#mesh/services.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import type { MeetingBriefUpdate } from './contract.ts';

interface StoredBrief {
  brief: MeetingBrief;
  madeFrom?: string;
  /** When the brief was made and when its meeting ends, in milliseconds since the epoch. */
  madeAt: number;
  endTime: number;
}

const hourMs = 60 * 60_000;
const freshMs = hourMs;
/** Who looks at a past meeting still finds its brief. */
const keptAfterMeetingMs = 7 * 24 * hourMs;

/** @param namespace keeps the briefs over restarts. */
export function startMeetingBriefService(namespace: KvNamespace) {
  const updates = new Subject<MeetingBriefUpdate>();
  /** Counts the users: what was made for one isn't kept for the next. */
  let sessions = 0;

  const dropOld = async () => {
    const all = (await namespace.getAll()) ?? {};
    // A meeting that ended on the 1st at noon keeps its brief until the 8th at noon; the first
    // write after that deletes it.
    const isOld = (value: unknown) =>
      !isStoredBrief(value) || value.endTime + keptAfterMeetingMs < Date.now();
    const old = Object.keys(all).filter((key) => isOld(all[key]));
    await Promise.all(old.map((key) => namespace.delete(key)));
  };

  registerLogoutCallback('meeting-brief', async () => {
    // Counted before the store is cleared, so that a `cacheBrief` still waiting in `dropOld` finds
    // another number and writes nothing into the emptied store.
    sessions++;
    await namespace.clear();
  });

  return provide(
    'meeting-brief',
    {
      briefUpdates: () => updates,
      async getCachedBrief(eventId) {
        const stored = await namespace.get(eventId);
        if (!isStoredBrief(stored)) return undefined;
        const { brief, madeFrom, madeAt } = stored;
        // A brief made at 10:00 is fresh up to and including 11:00. One without `madeFrom` can't
        // be compared with the facts of its meeting, so it needs a refresh whatever its age.
        const needsRefresh = madeFrom === undefined || madeAt + freshMs < Date.now();
        return { brief, madeFrom, needsRefresh };
      },
      async cacheBrief(input, brief) {
        const { id, endTime } = input;
        const madeFrom = meetingFactsKey(input);
        // Must be read before the first `await`: read later, it would already be the number of the
        // next session.
        const session = sessions;
        await dropOld();
        if (session !== sessions) return;
        const stored: StoredBrief = { brief, madeFrom, madeAt: Date.now(), endTime };
        await namespace.set(id, stored);
        // Comes after the write, so whoever reacts to the update by asking for the brief finds it
        // stored.
        updates.next({ eventId: id, brief, madeFrom });
      },
    },
    { dependencies: [] },
  );
}

function isStoredBrief(value: unknown): value is StoredBrief {
  return isRecord(value) && isRecord(value.brief) && typeof value.madeAt === 'number';
}
