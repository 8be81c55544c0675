import { atom, useAtom, useAtomValue, useStore } from 'jotai';
import { useEffect, useMemo, useRef } from 'react';
import { type CalendarEvent, getCalendarEventKey } from '#meeting-model/calendar-event.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { briefUpdatesAtom, type MeetingPrepState, prepStateAtom } from './meeting-prep-states.ts';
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
 * leaves. Without a key nothing is known.
 */
export function useMeetingPrep(eventKey: string | undefined, tuningPrompt = ''): MeetingPrep {
  const store = useStore();
  const accountId = useAccount()?.account_id ?? '';
  const stateAtom = useMemo(() => prepStateAtom(accountId, eventKey), [accountId, eventKey]);
  const [state, update] = useAtom(stateAtom);
  const isTuned = tuningPrompt.trim() !== '';
  useAtomValue(isTuned ? noUpdatesAtom : briefUpdatesAtom);

  useEffect(() => {
    if (!eventKey || isTuned) return;
    let isCurrent = true;
    const show = (cached: Awaited<ReturnType<typeof readCachedBrief>>) => {
      if (!cached || !isCurrent || store.get(stateAtom).status !== 'idle') return;
      update({ status: 'done', briefData: cached.brief });
    };
    // Without it one is made as soon as the user wants it.
    readCachedBrief(eventKey).then(show, () => {});
    return () => {
      isCurrent = false;
    };
  }, [eventKey, isTuned, store, stateAtom, update]);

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
