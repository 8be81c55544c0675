/*
 * Shows the events of the selected day, or a notice in their place. useDayEvents takes that day
 * and the next events from the parent, and its answer is checked for failure, then for loading,
 * then for emptiness before Sections draws the lists. Sections keeps the key of the expanded
 * event, hands it to the rows as flags and gets their clicks back through toggle.
 */
import { useAtomValue } from 'jotai';
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { type CalendarEvent, getCalendarEventKey } from '#meeting-model/calendar-event.ts';
import type { CalendarKnowledge } from '#services/calendar-events/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { useFeatureValue } from '#ui/page/flags/use-feature.ts';
import { contentBlurActiveAtom } from '#ui/shell/state/content-blur.ts';
import { toDateKey } from '../days/dates.ts';
import { selectedDayAtom } from '../days/selected-day.ts';
import { type DayEvents, useDayEvents } from '../days/use-day-events.ts';
import { CalendarEventItem } from '../event/calendar-event-item.tsx';
import { refreshCalendarEvents } from '../events/calendar-events.ts';
import * as styles from './calendar-module.css.ts';
import { CalendarSection } from './calendar-section.tsx';

export interface CalendarEventListProps {
  /** The next events, from whoever follows them. */
  nextEvents: readonly CalendarEvent[] | undefined;
  /**
   * Tells about nextEvents. The checks below use what useDayEvents returns for the selected day
   * instead.
   */
  knowledge: CalendarKnowledge | undefined;
}

/** The events of the selected day, in sections that fold. */
export function CalendarEventList({
  nextEvents,
  knowledge: knowledgeOfNext,
}: CalendarEventListProps) {
  const { t } = useTranslation();
  const day = useAtomValue(selectedDayAtom);
  const { events, knowledge, hasFailed, retry } = useDayEvents(day, nextEvents, knowledgeOfNext);
  // Stays undefined while the events are, which keeps a day that isn't known yet apart from one
  // that is known to be empty.
  const isEmpty = events && Object.values(events).every((list) => list.length === 0);
  // Failed knowledge alone brings the error only for an empty day: events that are there stay
  // visible, though they may be old. With hasFailed the error replaces them.
  if (hasFailed || (isEmpty && knowledge === 'failed')) {
    // Asks again for both sources, since the list is made from the selected day and from the
    // shared next events.
    const tryAgain = () => {
      retry();
      refreshCalendarEvents();
    };
    return (
      <div role="alert" className={styles.notice}>
        {t('control_center_meetings_error')}
        <Button variant="outline" size="small" onClick={tryAgain}>
          {t('try_again')}
        </Button>
      </div>
    );
  }
  // An empty day may still fill while the answer is pending, so it counts as loading and not as
  // free.
  if (!events || (isEmpty && knowledge === 'asking')) {
    return <div className={styles.notice}>{t('loading')}</div>;
  }
  if (isEmpty) {
    const isToday = day === toDateKey(new Date());
    return (
      <div className={styles.notice}>
        {t(
          isToday
            ? 'control_center_meetings_empty_today'
            : 'control_center_meetings_empty_not_today',
        )}
      </div>
    );
  }
  // Another day means another key, so Sections is mounted anew and an event expanded on one day
  // isn't expanded on the next.
  return <Sections key={day} events={events} />;
}

function Sections({ events }: { events: DayEvents }) {
  const { t } = useTranslation();
  const { allDay, current, upcoming, past } = events;
  // The same flag brings the extra actions in the rows. Without V1 the upcoming events start
  // folded.
  const isUpcomingOpen = useFeatureValue('vesk_2026_03_31_calendar_dynamic_actions') === 'V1';
  // One key serves all four sections, so unfolding an event folds the one before it, in whichever
  // section that is.
  const [expandedKey, setExpandedKey] = useState<string>();
  const toggle = (event: CalendarEvent) => {
    const key = getCalendarEventKey(event);
    // Works from the latest key, even if two clicks come before a render. Clicking A and then B
    // leaves B expanded; clicking A twice leaves none.
    setExpandedKey((last) => (last === key ? undefined : key));
  };
  // Rows of current events are selected and offer their buttons even while folded, and the first
  // of them gets the highlighted join button.
  const toRows = (list: readonly CalendarEvent[], isCurrent = false) =>
    list.map((event, place) => {
      // Made from the event and not from its place, so a row keeps its identity when others come
      // or go before it.
      const key = getCalendarEventKey(event);
      // One calendar may know sooner than another that an event was moved. Rows of one key would stay for good.
      const isRepeated = list.findIndex((other) => getCalendarEventKey(other) === key) < place;
      // If key k stands at places 0 and 2, the first row keeps k and the other becomes "k 2".
      // Expanding compares the plain key, so both unfold together.
      return (
        <CalendarEventItem
          key={isRepeated ? `${key} ${place}` : key}
          event={event}
          expanded={key === expandedKey}
          isSelected={key === expandedKey || isCurrent}
          showJoinMeetingBtn={isCurrent}
          highlightJoinMeetingBtn={isCurrent && place === 0}
          onSelectCalendarEvent={toggle}
        />
      );
    });
  const isBlurred = useAtomValue(contentBlurActiveAtom);
  // The current events are set to start open and the upcoming ones by the flag; the other two
  // sections follow the default of CalendarSection.
  return (
    <div className={styles.sections} data-is-blurred={isBlurred || undefined}>
      <CalendarSection
        id="all-day-events"
        title={t('all_day_events', { count: allDay.length })}
        showTip={t('show_all_day_events')}
        hideTip={t('hide_all_day_events')}
      >
        {toRows(allDay)}
      </CalendarSection>
      <CalendarSection
        id="proximate-events"
        title={t('current_events', { count: current.length })}
        showTip="Show current events"
        hideTip="Hide current events"
        isInitiallyOpen
      >
        {toRows(current, true)}
      </CalendarSection>
      <CalendarSection
        id="upcoming-events"
        title={t('upcoming_events', { count: upcoming.length })}
        showTip="Show Upcoming Events"
        hideTip="Hide Upcoming Events"
        isInitiallyOpen={isUpcomingOpen}
      >
        {toRows(upcoming)}
      </CalendarSection>
      <CalendarSection
        id="past-events"
        title={t('past_events', { count: past.length })}
        showTip="Show Past Events"
        hideTip="Hide Past Events"
      >
        {toRows(past)}
      </CalendarSection>
    </div>
  );
}
