import { type CalendarEvent, getCalendarEventKey } from '#meeting-model/calendar-event.ts';
import { buildMeetingPrepPrompt, toMeetingBriefInput } from '#meeting-model/meeting-prep-prompt.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { MeetingPrepState, PrepStateChange } from './meeting-prep-states.ts';
import { streamMeetingPrep } from './stream-meeting-prep.ts';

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
  { read, update }: KeptPrepState,
): () => void {
  const input = toMeetingBriefInput(event);
  const prompt = buildMeetingPrepPrompt(input, tuningPrompt);
  const isTuned = tuningPrompt.trim() !== '';
  const before = read();
  // What was stored stays in view while it is looked up whether it is still good.
  const isStored = !isTuned && before.status === 'done' && before.prompt === undefined;
  update({
    status: 'loading',
    briefData: isStored ? before.briefData : undefined,
    errorMessage: undefined,
    progressMessage: undefined,
    prompt,
  });

  let isStopped = false;
  let stopStream = () => {};
  const write = (isBackground: boolean) => {
    stopStream = streamMeetingPrep({ input, prompt, update, isBackground, skipCache: isTuned });
  };
  const writeUnlessStored = async () => {
    const cached = await readCachedBrief(getCalendarEventKey(event)).catch((error: unknown) => {
      log.warnRemoteNoPii('Cache read failed, falling back to stream', error);
      return undefined;
    });
    if (isStopped) return;
    if (cached) update({ status: 'done', briefData: cached.brief });
    if (!cached || cached.needsRefresh) write(cached !== undefined);
  };
  if (isTuned) write(false);
  else void writeUnlessStored();
  return () => {
    isStopped = true;
    stopStream();
  };
}

export const readCachedBrief = (eventKey: string) => getp('meeting-brief').getCachedBrief(eventKey);
