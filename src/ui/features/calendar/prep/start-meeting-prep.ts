import { type CalendarEvent, getCalendarEventKey } from '#meeting-model/calendar-event.ts';
import {
  meetingBriefRequestKey,
  meetingFactsKey,
  toMeetingBriefInput,
} from '#meeting-model/meeting-brief-input.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { CachedBrief } from '#services/meeting-brief/contract.ts';
import { failedPrep, type MeetingPrepState, type PrepStateChange } from './meeting-prep-states.ts';

const log = tagged('meeting-prep');

/** Where the state of the event is kept. */
export interface KeptPrepState {
  read: () => MeetingPrepState;
  update: (change: PrepStateChange) => void;
}

/**
 * Shows the stored brief of an event, and has the assistant write one where there is none or only an old
 * one. Answers what stops it.
 *
 * @param tuningPrompt What the user wants otherwise. Such briefs are neither read nor stored.
 */
export function startMeetingPrep(
  event: CalendarEvent,
  tuningPrompt: string,
  { read, update: put }: KeptPrepState,
): () => void {
  const madeFrom = meetingFactsKey(toMeetingBriefInput(event));
  const request = meetingBriefRequestKey(event, tuningPrompt);
  const isTuned = tuningPrompt.trim() !== '';
  const before = read();
  // What was stored stays in view while it is looked up whether it is still good.
  const isStored =
    !isTuned &&
    before.status === 'done' &&
    before.request === undefined &&
    before.madeFrom === madeFrom;
  put({
    status: 'loading',
    briefData: isStored ? before.briefData : undefined,
    errorMessage: undefined,
    progressMessage: undefined,
    madeFrom,
    request,
  });
  /** Another component may have begun a preparation since, of the event as it is now. */
  const update = (change: PrepStateChange) => {
    if (read().request === request) put(change);
  };

  let isStopped = false;
  let stopStream = () => {};
  const write = async (isBackground: boolean) => {
    // What the assistant is told is long, and most visits prepare nothing.
    const { streamMeetingPrep } = await import('./stream-meeting-prep.ts');
    if (!isStopped) stopStream = streamMeetingPrep({ event, tuningPrompt, update, isBackground });
  };
  const writeUnlessStored = async () => {
    const cached = await readCachedBrief(event).catch((error: unknown) => {
      log.warnRemoteNoPii('Cache read failed, falling back to stream', error);
      return undefined;
    });
    if (isStopped) return;
    if (cached) update({ status: 'done', briefData: cached.brief });
    if (!cached || cached.needsRefresh) await write(cached !== undefined);
  };
  (isTuned ? write(false) : writeUnlessStored()).catch((error: unknown) => {
    log.errorRemoteNoPii('The preparation can’t begin', error);
    if (!isStopped && read().status === 'loading') update(failedPrep());
  });
  return () => {
    isStopped = true;
    stopStream();
  };
}

/** Nothing when the stored brief was made from other facts than those of today. */
export async function readCachedBrief(event: CalendarEvent): Promise<CachedBrief | undefined> {
  const cached = await getp('meeting-brief').getCachedBrief(getCalendarEventKey(event));
  const facts = meetingFactsKey(toMeetingBriefInput(event));
  return (cached?.madeFrom ?? facts) === facts ? cached : undefined;
}
