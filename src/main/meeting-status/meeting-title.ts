import { t } from '#i18n/i18n.ts';
import { eventTitle } from '#meeting-model/event-title.ts';
import { getMeetingStatus, minutesUntil } from '#meeting-model/meeting-status.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import type { Meeting } from './meeting.ts';

const minuteMs = 60_000;
/** While something as long is under way, it is only the background of the day. */
const backgroundFromMs = 6 * 60 * minuteMs;

/**
 * The meeting that runs at this time, else the next one, else something long that goes on behind them, in a
 * few words. Empty without any.
 */
export function describeMeetings(meetings: readonly Meeting[], now: number): string {
  const timed = meetings
    .filter(({ allDay }) => !allDay)
    .map((meeting) => ({ ...meeting, status: getMeetingStatus(meeting, now) }));
  const running = timed.filter(({ status }) => status === 'InProgress');
  const next = timed.find(({ status }) => status === 'Soon' || status === 'Future');
  const short = running.find(({ startTime, endTime }) => endTime - startTime < backgroundFromMs);
  const current = short ?? (next ? undefined : running[0]);
  if (current) {
    const minutes = Math.max(1, Math.round((current.endTime - now) / minuteMs));
    return t('meeting_in_progress', { title: truncate(eventTitle(current)), minutes });
  }
  if (!next) return '';
  const time = formatRelativeTime(minutesUntil(next.startTime, now));
  return t('meeting_next_in_time', { title: truncate(eventTitle(next)), time });
}

function formatRelativeTime(minutes: number): string {
  if (minutes < 60) return t('meeting_relative_minutes', { count: minutes });
  return t('meeting_relative_hours', { count: Math.floor(minutes / 60) });
}

function truncate(title: string): string {
  const limit = buildSettings.meetingTitleLimit;
  // As users count them: half an emoji is no character.
  const characters = Array.from(new Intl.Segmenter().segment(title), ({ segment }) => segment);
  if (characters.length <= limit) return title;
  return `${characters.slice(0, limit - 1).join('')}…`;
}
