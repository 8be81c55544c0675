/*
 * Draws one meeting as a list item with its title, times, attendees, a countdown and, near the
 * start, a button to join. The row and the countdown both read currentTimeAtom, so a new time
 * redraws them and the button turns up without the user doing anything. Title and button share the
 * onOpen of the parent, which decides how links open.
 */
import { useAtomValue } from 'jotai';
import { useTranslation } from '#i18n/use-translation.ts';
import { minutesUntil } from '#meeting-model/meeting-status.ts';
import { getInitials } from '#runtime/text/person-name.ts';
import { type AvatarPalette, pickAvatarPalette } from '#ui/design/avatar/avatar-palette.ts';
import { Badge } from '#ui/design/badge/badge.tsx';
import { Button } from '#ui/design/button/button.tsx';
import { Facepile } from '#ui/design/facepile/facepile.tsx';
import { currentTimeAtom, formatMeetingTimeRange } from '#ui/features/calendar/entry.ts';
import type { DailyBriefMeeting } from '../cards/brief-card.ts';

import { BriefLink } from './brief-link.tsx';
import type { OpenBriefLink } from './card-view.ts';
import * as styles from './views.css.ts';

/** Minutes before a meeting from which on one may join it. */
const earliestJoin = 5;
/**
 * The row cuts the faces to this many; Attendees works out the rest from the total.
 */
const mostFaces = 3;

interface MeetingRowProps {
  meeting: DailyBriefMeeting;
  /** Says where the meeting stands in the day, such as "Up next". */
  label: string | undefined;
  onOpen: OpenBriefLink;
}

export function MeetingRow({ meeting, label, onOpen }: MeetingRowProps) {
  const { t } = useTranslation();
  const { title, startTime, endTime, attendees, meetingUrl, calendarUrl, status, isAllDay } =
    meeting;
  const now = useAtomValue(currentTimeAtom);
  // Somebody without a name gets no face here, but may still be counted through attendeesCount.
  // The email goes before the name when picking a palette, so that namesakes needn't share one.
  const faces = attendees.flatMap(({ displayName: name, email }) =>
    name ? { name, palette: pickAvatarPalette(email ?? name) } : [],
  );
  // The larger number wins, as attendeesCount may be lower than the names at hand. With a count of
  // 2 and four names the total is 4, so three faces show and "+1" follows.
  const total = Math.max(meeting.attendeesCount, faces.length);
  const isOver = status === 'ended';
  // Joining takes more than one person, a meeting that hasn't ended and at most five minutes to
  // go: at 6 there is no button, at 5 there is. It stays after the start, when the minutes are
  // negative, until the status is 'ended'. A meetingUrl is needed as well.
  const mayJoin = !isOver && total > 1 && minutesUntil(startTime, now) <= earliestJoin;
  return (
    <li className={styles.meeting} data-is-over={isOver}>
      <span className={styles.texts}>
        {label && <span className={styles.place}>{label}</span>}
        <span className={styles.meetingTitle}>
          <BriefLink url={calendarUrl} onOpen={onOpen} className={styles.name}>
            {title}
          </BriefLink>
          {meeting.hasConflict && (
            <Badge tone="warning">{t('daily_summary_calendar_conflict')}</Badge>
          )}
        </span>
        <span className={styles.meta}>
          {total > 0 && <Attendees faces={faces.slice(0, mostFaces)} total={total} />}
          <span>{formatMeetingTimeRange(startTime, endTime, isAllDay)}</span>
          {!isOver && !isAllDay && <MeetingCountdown target={startTime} />}
        </span>
      </span>
      {mayJoin && meetingUrl && (
        <Button
          variant="primary"
          size="small"
          className={styles.end}
          onClick={() => onOpen(meetingUrl)}
        >
          {t('daily_summary_calendar_join')}
        </Button>
      )}
    </li>
  );
}

interface AttendeesProps {
  faces: readonly { name: string; palette: AvatarPalette }[];
  total: number;
}

function Attendees({ faces, total }: AttendeesProps) {
  const { t } = useTranslation();
  // Counts those cut off by the limit and those without a name alike. With no names and a total of
  // 5 there is no pile, just "+5".
  const others = total - faces.length;
  return (
    <span className={styles.attendees}>
      {faces.length > 0 && (
        <Facepile
          size="small"
          isInteractive={false}
          aria-label={t('daily_summary_calendar_attendees_label')}
        >
          {faces.map(({ name, palette }, place) => (
            <Facepile.Item
              // biome-ignore lint/suspicious/noArrayIndexKey: two may have the same name
              key={place}
              aria-label={name}
              colorPalette={palette}
            >
              {getInitials(name)}
            </Facepile.Item>
          ))}
        </Facepile>
      )}
      {others > 0 && <span>{`+${others}`}</span>}
    </span>
  );
}

/** How long there is until then, and that it has begun. */
function MeetingCountdown({ target }: { target: number }) {
  const { t } = useTranslation();
  const minutes = minutesUntil(target, useAtomValue(currentTimeAtom));
  // The branches go from low to high, and the negative case has to come first, or a meeting under
  // way would fall into the one for less than 60 minutes.
  let text: string;
  if (minutes < 0) text = t('time_to_event_now');
  else if (minutes === 0) text = t('daily_summary_calendar_starting_now');
  else if (minutes < 60) text = t('daily_summary_calendar_starts_in_min', { count: minutes });
  else {
    // 90 minutes become 1 hour and 30 minutes. At exactly 60 the minutes part is 0, which the text
    // has to cope with.
    const time = { hours: Math.floor(minutes / 60), mins: minutes % 60 };
    text = t('daily_summary_calendar_starts_in_hr_min', time);
  }
  return <span className={styles.countdown}>{text}</span>;
}
