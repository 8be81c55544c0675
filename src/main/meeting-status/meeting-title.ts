import { t } from '#i18n/i18n.ts';
import { getMeetingStatus } from '#meeting-model/meeting-status.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import type { Meeting } from './meeting.ts';

const minuteMs = 60_000;

/** The meeting that runs at this time, else the next one, in a few words. Empty without any. */
export function describeMeetings(meetings: readonly Meeting[], now: number): string {
  const timed = meetings
    .filter(({ allDay }) => !allDay)
    .map((meeting) => ({ ...meeting, status: getMeetingStatus(meeting, now) }));
  const current = timed.find(({ status }) => status === 'InProgress');
  if (current) {
    const minutes = Math.max(1, Math.round((current.endTime - now) / minuteMs));
    return t('meeting_in_progress', { title: truncate(current.title), minutes });
  }
  const next = timed.find(({ status }) => status !== 'Past');
  if (!next) return '';
  const time = formatRelativeTime(next.startTime - now);
  return t('meeting_next_in_time', { title: truncate(next.title), time });
}

function formatRelativeTime(ms: number): string {
  const minutes = Math.round(ms / minuteMs);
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
