import { type RefObject, useCallback, useEffect, useEffectEvent, useState } from 'react';
import type { CalendarEvent } from '#meeting-model/calendar-event.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { useOnVisible } from '#ui/features/search/entry.ts';
import { useWhenCloudIsBack } from '#ui/page/queries/cloud-is-back.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { isBlockedCalendarTitle } from './blocked-titles.ts';
import {
  type CalendarSmartAction,
  calendarActionsKey,
  loadCalendarActions,
} from './calendar-actions.ts';

const log = tagged('CalendarActions');

/** For each row: an assistant that answers only with failures isn't asked all day long. */
const mostRetries = 5;

/** What the assistant could do for an event, asked for once its row has been in view. */
export function useCalendarEventActions(
  event: CalendarEvent,
  observerRef: RefObject<Element | null>,
) {
  const account = useAccount();
  const [isSeen, setIsSeen] = useState(false);
  const [loaded, setLoaded] = useState<{ key: string; actions: CalendarSmartAction[] }>();
  const [isLoading, setIsLoading] = useState(false);
  const [error, setError] = useState<string>();
  useOnVisible(
    observerRef,
    useCallback(() => setIsSeen(true), []),
    { threshold: 0 },
  );

  const key = calendarActionsKey(event, account?.account_id);
  const isEligible = isSeen && !event.allDay && !isBlockedCalendarTitle(event);
  const [retries, setRetries] = useState(0);
  const tryAgain = useCallback(() => setRetries((last) => last + 1), []);
  useWhenCloudIsBack(error && retries < mostRetries ? tryAgain : undefined);
  const load = useEffectEvent(() => loadCalendarActions(key, event, account?.email));
  const hasEnded = useEffectEvent(() => event.endTime < Date.now());
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key stands for the event as it is.
  useEffect(() => {
    if (!isEligible || hasEnded()) return;
    let isCurrent = true;
    const show = (change: () => void) => {
      if (!isCurrent) return;
      change();
      setIsLoading(false);
    };
    setIsLoading(true);
    setError(undefined);
    load().then(
      (found) => show(() => setLoaded({ key, actions: found })),
      (failure: unknown) => {
        log.errorRemoteNoPii('Failed to load smart actions', failure);
        show(() => setError('Failed to load smart actions'));
      },
    );
    return () => {
      isCurrent = false;
    };
  }, [isEligible, key, retries]);
  // Those for a meeting as it was would tell a chat of its old time and plan.
  const actions = loaded?.key === key ? loaded.actions : [];
  return { actions, isLoading, error };
}
