import { useMemo, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import type { CalendarEvent } from '#meeting-model/calendar-event.ts';
import { Button } from '#ui/design/button/button.tsx';
import { useIsCutOff } from '#ui/design/element/use-is-cut-off.ts';
import { prose } from '#ui/design/prose/prose.css.ts';
import { MemberFacepile } from '#ui/features/results/entry.ts';
import { openLink } from '#ui/page/open-link.ts';
import { formatGuestSummary } from '../events/event-texts.ts';
import { renderCalendarDescription } from './calendar-description.ts';
import * as styles from './event-details.css.ts';

/** What the calendar knows of an event beyond its title and time. */
export function EventDetails({ event }: { event: CalendarEvent }) {
  const { t } = useTranslation();
  const { attendees = [], attendeesCount = 0, calendarUrl } = event;
  const members = attendees.map(({ display_name: displayName, email }) => ({
    ...(displayName && { displayName }),
    ...(email && { email }),
  }));
  return (
    <div className={styles.details}>
      {members.length > 0 && (
        <div className={styles.guests}>
          <MemberFacepile members={members} size="small" />
          {formatGuestSummary(attendees, attendeesCount)}
        </div>
      )}
      <Description event={event} />
      {calendarUrl && (
        <Button
          variant="transparent"
          size="small"
          className={styles.link}
          onClick={() => openLink(calendarUrl)}
        >
          {t('control_center_meetings_open_calendar_link')}
        </Button>
      )}
    </div>
  );
}

/** Its first lines, and the rest on demand. */
function Description({ event: { description } }: { event: CalendarEvent }) {
  const { t } = useTranslation();
  const ref = useRef<HTMLDivElement>(null);
  const [isWhole, setIsWhole] = useState(false);
  const isCutOff = useIsCutOff(ref);
  const html = useMemo(() => renderCalendarDescription(description), [description]);
  if (!html) return null;
  return (
    <>
      <div
        ref={ref}
        className={`${prose} ${isWhole ? styles.description : styles.shortDescription}`}
        // biome-ignore lint/security/noDangerouslySetInnerHtml: it is sanitized.
        dangerouslySetInnerHTML={{ __html: html }}
      />
      {(isCutOff || isWhole) && (
        <Button
          variant="transparent"
          size="small"
          className={styles.link}
          onClick={() => setIsWhole(!isWhole)}
        >
          {t(isWhole ? 'see_less' : 'see_more')}
        </Button>
      )}
    </>
  );
}
