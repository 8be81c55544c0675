import type { MenuItem } from '#host/host.ts';
import { t } from '#i18n/i18n.ts';
import { eventTitle } from '#meeting-model/event-title.ts';
import { getMeetingStatus } from '#meeting-model/meeting-status.ts';
import type { Meeting } from './meeting.ts';

export interface MeetingActions {
  join(meeting: Meeting): void;
  /** Prepares the user for it. */
  prepare(meeting: Meeting): void;
}

/** What is left of today's meetings, and tomorrow's, as the first entries of a menu. */
export function buildMenuItems(
  meetings: readonly Meeting[],
  now: number,
  actions: MeetingActions,
): MenuItem[] {
  const [tomorrow, dayAfter] = [startOfDay(now, 1), startOfDay(now, 2)];
  const timed = meetings.filter(({ allDay }) => !allDay);
  // Also a call that began before midnight, and can still be joined.
  const todays = timed.filter(
    (meeting) => meeting.startTime < tomorrow && getMeetingStatus(meeting, now) !== 'Past',
  );
  const tomorrows = timed.filter(({ startTime }) => startTime >= tomorrow && startTime < dayAfter);
  if (todays.length + tomorrows.length === 0) return [];

  const toItem = (meeting: Meeting) => buildEventSubmenu(meeting, actions);
  const submenu = todays.map(toItem);
  if (tomorrows.length > 0) {
    const heading: MenuItem = { label: t('meeting_tomorrow'), enabled: false };
    submenu.push({ type: 'separator' }, heading, ...tomorrows.map(toItem));
  }
  return [{ label: t('meeting_next_meetings'), submenu }, { type: 'separator' }];
}

function buildEventSubmenu(meeting: Meeting, { join, prepare }: MeetingActions): MenuItem {
  const submenu: MenuItem[] = [
    { label: t('meeting_join'), click: () => join(meeting) },
    { label: t('meeting_prep_with_vesk'), click: () => prepare(meeting) },
  ];
  return { label: `${formatTime(meeting.startTime)} - ${eventTitle(meeting)}`, submenu };
}

function formatTime(time: number): string {
  return new Date(time).toLocaleTimeString([], { hour: 'numeric', minute: '2-digit' });
}

/** Local midnight. Days of 23 or 25 hours count as one. */
function startOfDay(now: number, daysLater: number): number {
  const date = new Date(now);
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + daysLater).getTime();
}
