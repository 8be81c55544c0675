import { atom } from 'jotai';
import { t } from '#i18n/i18n.ts';
import type { MeetingBrief } from '#meeting-model/meeting-brief.ts';
import { get as getService } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { MeetingBriefUpdate } from '#services/meeting-brief/contract.ts';

const log = tagged('meeting-prep');

export type MeetingPrepStatus = 'idle' | 'loading' | 'streaming' | 'done' | 'error';

/** How far the preparation of one event is. */
export interface MeetingPrepState {
  status: MeetingPrepStatus;
  briefData?: MeetingBrief | undefined;
  /** `meetingFactsKey` of the event as it was. A state of other facts says nothing of the event of today. */
  madeFrom?: string | undefined;
  /** The text that the user reads after a failure. */
  errorMessage?: string | undefined;
  /** `meetingBriefRequestKey` of the last preparation that this page has started. */
  request?: string | undefined;
  /** What the assistant is doing at the moment. */
  progressMessage?: string | undefined;
}

/** Nothing is known of the event. Undefined as a change brings it back there. */
export const initialPrepState: MeetingPrepState = { status: 'idle' };
export type PrepStateChange = Partial<MeetingPrepState> | undefined;

export const failedPrep = (): PrepStateChange => ({
  status: 'error',
  errorMessage: t('calendar_prep_error'),
  progressMessage: undefined,
});

interface PrepStates {
  /** Whose events they are: nobody finds those of the one who was signed in before. */
  accountId: string;
  byEvent: Readonly<Record<string, MeetingPrepState>>;
}

const statesAtom = atom<PrepStates>({ accountId: '', byEvent: {} });

/** The preparation of an event, by `getCalendarEventKey`. It outlasts the components that show it. */
export function prepStateAtom(accountId: string, eventKey: string | undefined) {
  return atom(
    (get) => {
      const states = get(statesAtom);
      const isKnown = states.accountId === accountId && eventKey;
      return (isKnown && states.byEvent[eventKey]) || initialPrepState;
    },
    (get, set, change: PrepStateChange) => {
      if (!eventKey) return;
      const states = get(statesAtom);
      const { [eventKey]: current = initialPrepState, ...others } =
        states.accountId === accountId ? states.byEvent : {};
      const byEvent = change ? { ...others, [eventKey]: { ...current, ...change } } : others;
      set(statesAtom, { accountId, byEvent });
    },
  );
}

/** While it is read, briefs that are made elsewhere, or anew, replace those that are shown. */
export const briefUpdatesAtom = atom(
  null,
  (_get, set, { eventId, brief, madeFrom }: MeetingBriefUpdate) =>
    set(statesAtom, (states) => {
      const current = states.byEvent[eventId];
      // The event has changed, and only one of the two windows knows it yet.
      if (!current || current.madeFrom !== madeFrom) return states;
      const next: MeetingPrepState = { ...current, status: 'done', briefData: brief };
      return { ...states, byEvent: { ...states.byEvent, [eventId]: next } };
    }),
);
briefUpdatesAtom.onMount = (put) => {
  const following = followStream(() => getService('meeting-brief').briefUpdates()).subscribe({
    next: put,
    error: (error: unknown) => log.errorRemoteNoPii('Briefs stay as they are', error),
  });
  return () => following.unsubscribe();
};
