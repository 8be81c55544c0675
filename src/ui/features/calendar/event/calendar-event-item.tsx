/*
 * Renders one event as a list row that unfolds, with buttons to join and to prepare. Whether it is
 * unfolded is not kept here: clicks are reported through onSelectCalendarEvent, and the parent
 * answers with expanded and isSelected. Preparing runs through the readiness and prep hooks, whose
 * status labels the button and decides whether a click starts a brief or only opens the side
 * panel. The details, the extra actions and the brief panel are imported dynamically.
 */
import { useAtomValue } from 'jotai';
import { useRef } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { CalendarEvent } from '#meeting-model/calendar-event.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { isOnControl } from '#ui/design/element/is-on-control.ts';
import { useFeatureEnabled, useFeatureValue } from '#ui/page/flags/use-feature.ts';
import { latePart } from '#ui/page/late-part.tsx';
import { useCorvaneSidePanel } from '#ui/shell/state/side-panel.ts';
import { isBlockedCalendarTitle } from '../actions/blocked-titles.ts';
import {
  calendarFeatureLine,
  startPageClickEvent,
  useLogCalendarItemShown,
} from '../calendar-analytics.ts';
import { currentTimeAtom } from '../days/current-time.ts';
import { useMeetingPrep } from '../prep/use-meeting-prep.ts';
import { usePrepReadiness } from '../prep/use-prep-readiness.ts';
import * as styles from './calendar-event-item.css.ts';
import { EventSummary } from './event-summary.tsx';
import { GuestFaces } from './guest-faces.tsx';
import { JoinMeetingButton } from './join-meeting-button.tsx';
import { PrepareMeetingButton } from './prepare-meeting-button.tsx';

/**
 * The import sits inside the function, so the module is requested when that function is called and
 * not together with this row.
 */
const CalendarEventActions = latePart(
  async () => (await import('../actions/calendar-event-actions.tsx')).CalendarEventActions,
);
const EventDetails = latePart(async () => (await import('./event-details.tsx')).EventDetails);
const MeetingBriefPanel = latePart(
  async () => (await import('../brief/meeting-brief-panel.tsx')).MeetingBriefPanel,
);

export interface CalendarEventItemProps {
  event: CalendarEvent;
  onSelectCalendarEvent: (event: CalendarEvent) => void;
  /** Also offers to join and to prepare while the row is folded. */
  showJoinMeetingBtn?: boolean;
  /**
   * Gives the join button the primary look instead of the outlined one. It shows only where the
   * buttons themselves do.
   */
  highlightJoinMeetingBtn?: boolean;
  /**
   * Kept by the parent: a click alone changes nothing here until this changes.
   */
  expanded?: boolean;
  /**
   * Only marks the row. It is separate from expanded because a row can be marked while it is
   * folded.
   */
  isSelected?: boolean;
  /** The part of the product that the row is in, for analytics. */
  featureLine?: string;
}

/** One event of the calendar, with what helps with it. */
export function CalendarEventItem({
  event,
  onSelectCalendarEvent,
  showJoinMeetingBtn = false,
  highlightJoinMeetingBtn = false,
  expanded = false,
  isSelected = false,
  featureLine = calendarFeatureLine,
}: CalendarEventItemProps) {
  useLogCalendarItemShown(event, featureLine);
  const ref = useRef<HTMLLIElement>(null);
  // Only the value V1 brings the extra actions; with any other the row does without them.
  const hasActions = useFeatureValue('vesk_2026_03_31_calendar_dynamic_actions') === 'V1';
  // Placed below when the row is expanded or showJoinMeetingBtn is set. An expanded row leaves out
  // the faces here because EventDetails shows them.
  const buttons = (
    <div className={styles.buttons}>
      <JoinMeetingButton event={event} variant={highlightJoinMeetingBtn ? 'primary' : 'outline'} />
      <PrepareMeeting event={event} />
      {!expanded && (
        <span className={styles.faces}>
          <GuestFaces event={event} />
        </span>
      )}
    </div>
  );
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the button in it has the keys, and tells what they do
    <li
      ref={ref}
      className={styles.event}
      data-selected={isSelected || undefined}
      data-expanded={expanded || undefined}
      onClick={({ currentTarget, target }) => {
        // A click on the summary button bubbles up to here after the button has already reported
        // it. Reporting it again would toggle the row twice, which leaves it as it was. Clicks on
        // the row's own padding have the list item as their target and count at once.
        const isOnRow = target === currentTarget || !isOnControl(currentTarget, target);
        if (isOnRow) onSelectCalendarEvent(event);
      }}
    >
      <StylelessButton
        className={styles.summary}
        aria-expanded={expanded}
        onClick={() => onSelectCalendarEvent(event)}
      >
        <EventSummary event={event} expanded={expanded} />
      </StylelessButton>
      {expanded && (
        <div className={styles.unfolds}>
          <EventDetails event={event} />
        </div>
      )}
      {(expanded || showJoinMeetingBtn) && buttons}
      {hasActions && <CalendarEventActions event={event} observerRef={ref} />}
    </li>
  );
}

/** Begins a brief and shows it beside the page. Only for what one can prepare for. */
function PrepareMeeting({ event }: { event: CalendarEvent }) {
  // All hooks run before the early return below, since React needs the same hooks in the same
  // order at each render.
  const isOffered = useFeatureEnabled('vesk_search_2026_04_10_show_meeting_prep');
  const { isReady, customPrompt } = usePrepReadiness();
  // Whole-day events and blocked titles are ruled out here, so they get no button at all, while a
  // lack of readiness only disables it.
  const isPossible = isOffered && !event.allDay && !isBlockedCalendarTitle(event);
  // The hook can't be skipped, so it gets undefined in place of the event until preparing is both
  // possible and ready.
  const prepared = isPossible && isReady ? event : undefined;
  const { status, fetchPrep } = useMeetingPrep(prepared, customPrompt);
  const { openCorvaneSidePanel } = useCorvaneSidePanel();
  const { reportQepEvent } = useAnalytics();
  const now = useAtomValue(currentTimeAtom);
  // For a meeting that is over nobody prepares, but what was written for it can still be read.
  const isOver = event.endTime < now && status === 'idle';
  if (!isPossible || isOver) return null;

  function prepare() {
    // After a failure it is tried again.
    if (status === 'idle' || status === 'error') fetchPrep(event);
    // Opened whatever the status is, so a click while the brief is loading, streaming or done
    // leads to it without asking for another one.
    openCorvaneSidePanel({ component: MeetingBriefPanel, props: { event } });
    reportQepEvent(startPageClickEvent());
  }
  return <PrepareMeetingButton status={status} disabled={!isReady} onPrepare={prepare} />;
}
