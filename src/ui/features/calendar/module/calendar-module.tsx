/*
 * Chooses what the calendar section shows from the state of syncing: a way to connect, the user's
 * day, or skeletons. Once something has been read, the notice, the week and the event list appear
 * together. The week and its month label follow the selected day, which lives in an atom shared
 * with the day picker's code.
 */
import { useAtomValue } from 'jotai';
import { getUiLocale } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { latePart } from '#ui/page/late-part.tsx';
import { useLogCalendarModuleShown } from '../calendar-analytics.ts';
import { dateOfKey, weekAround } from '../days/dates.ts';
import { selectedDayAtom, useSyncSelectedDate } from '../days/selected-day.ts';
import { WeekPreviewWrapper } from '../days/week-preview.tsx';
import { useCalendarEvents } from '../events/use-calendar-events.ts';
import { CalendarEventList } from './calendar-event-list.tsx';
import { CalendarHeader } from './calendar-header.tsx';
import * as styles from './calendar-module.css.ts';

/**
 * CalendarToCome is used here before its declaration, which works because function declarations
 * are hoisted; as a const arrow function it would throw when this module loads.
 */
const DisconnectedCalendar = latePart(
  async () => (await import('./disconnected-calendar.tsx')).DisconnectedCalendar,
  CalendarToCome,
);

/** The user's day, and the way to every other one. */
export function CalendarModule() {
  const { t } = useTranslation();
  useLogCalendarModuleShown();
  useSyncSelectedDate();
  const { syncState, hasBeenRead, events, knowledge } = useCalendarEvents();
  // While syncing, hasBeenRead decides: true shows the list with its knowledge held at 'asking',
  // false shows the skeletons. An undefined syncState means skeletons whatever hasBeenRead says.
  const isReading = syncState === 'syncing';
  const selectedDay = useAtomValue(selectedDayAtom);
  return (
    <section aria-label={t('calendar')}>
      {syncState === 'disconnected' && <DisconnectedCalendar />}
      {(syncState === 'synced' || (isReading && hasBeenRead)) && (
        <>
          <CalendarHeader />
          <WeekPreviewWrapper
            month={dateOfKey(selectedDay).toLocaleDateString(getUiLocale(), {
              month: 'long',
              year: 'numeric',
            })}
            selectedWeek={weekAround(selectedDay)}
          />
          {/* A day that is free in one calendar may not be in the one that is still being read. */}
          <CalendarEventList nextEvents={events} knowledge={isReading ? 'asking' : knowledge} />
        </>
      )}
      {((isReading && !hasBeenRead) || syncState === undefined) && <CalendarToCome />}
    </section>
  );
}

function CalendarToCome() {
  return (
    <div className={styles.toCome}>
      <Skeleton.Box height={32} width={200} />
      <Skeleton.Box height={80} withBorderRadius="small" />
      <Skeleton.Box height={140} withBorderRadius="small" />
    </div>
  );
}
