import { atom, useAtom, useAtomValue, useStore } from 'jotai';
import { useEffect, useMemo, useRef } from 'react';
import { type CalendarEvent, getCalendarEventKey } from '#meeting-model/calendar-event.ts';
import { meetingFactsKey, toMeetingBriefInput } from '#meeting-model/meeting-brief-input.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import {
  briefUpdatesAtom,
  initialPrepState,
  type MeetingPrepState,
  prepStateAtom,
} from './meeting-prep-states.ts';
import { readCachedBrief, startMeetingPrep } from './start-meeting-prep.ts';

const noUpdatesAtom = atom(null);

export interface MeetingPrep extends MeetingPrepState {
  /** Makes the brief of an event, or shows the one that there is. */
  fetchPrep: (event: CalendarEvent) => void;
  /** Stops what this component has started, and forgets the state of its event. */
  cancel: () => void;
}

/**
 * The preparation of an event, the same wherever it is shown. What is begun goes on when the component
 * leaves. Without an event nothing is known, and once it has changed, it is to be prepared anew.
 */
export function useMeetingPrep(event: CalendarEvent | undefined, tuningPrompt = ''): MeetingPrep {
  const eventKey = event && getCalendarEventKey(event);
  const madeFrom = useMemo(() => event && meetingFactsKey(toMeetingBriefInput(event)), [event]);
  const store = useStore();
  const accountId = useAccount()?.account_id ?? '';
  const stateAtom = useMemo(() => prepStateAtom(accountId, eventKey), [accountId, eventKey]);
  const [stored, update] = useAtom(stateAtom);
  const state = stored.madeFrom === madeFrom ? stored : initialPrepState;
  const isTuned = tuningPrompt.trim() !== '';
  useAtomValue(isTuned ? noUpdatesAtom : briefUpdatesAtom);

  const readStored = useStableCallback(async () => event && readCachedBrief(event));
  useEffect(() => {
    if (!madeFrom || isTuned) return;
    let isCurrent = true;
    const show = (cached: Awaited<ReturnType<typeof readCachedBrief>>) => {
      const { status, madeFrom: last } = store.get(stateAtom);
      if (!cached || !isCurrent || (status !== 'idle' && last === madeFrom)) return;
      update(undefined);
      update({ status: 'done', briefData: cached.brief, madeFrom });
    };
    // Without it one is made as soon as the user wants it.
    readStored().then(show, () => {});
    return () => {
      isCurrent = false;
    };
  }, [madeFrom, isTuned, store, stateAtom, update, readStored]);

  const started = useRef<{ key: string; stop: () => void }>(undefined);
  const fetchPrep = useStableCallback((event: CalendarEvent) => {
    const key = getCalendarEventKey(event);
    const left = started.current;
    left?.stop();
    if (left && left.key !== key) {
      const leftAtom = prepStateAtom(accountId, left.key);
      // Nobody brings that one to its end now.
      if (isUnderWay(store.get(leftAtom))) store.set(leftAtom, undefined);
    }
    const ownAtom = prepStateAtom(accountId, key);
    const stop = startMeetingPrep(event, tuningPrompt, {
      read: () => store.get(ownAtom),
      update: (change) => store.set(ownAtom, change),
    });
    started.current = { key, stop };
  });
  const cancel = useStableCallback(() => {
    started.current?.stop();
    started.current = undefined;
    update(undefined);
  });
  return { ...state, fetchPrep, cancel };
}

export const isUnderWay = ({ status }: Pick<MeetingPrepState, 'status'>) =>
  status === 'loading' || status === 'streaming';
