/*
 * Shows the guests, the description and the link of an unfolded event. The description passes
 * through renderCalendarDescription, which gives sanitized HTML or undefined, and is limited in
 * height at first. Whether it is cut off is measured on the rendered element; together with the
 * user's choice this decides on the fade and on the button for more or less.
 */
import { useMemo, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import type { CalendarEvent } from '#meeting-model/calendar-event.ts';
import { Button } from '#ui/design/button/button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { useIsCutOff } from '#ui/design/element/use-is-cut-off.ts';
import { prose } from '#ui/design/prose/prose.css.ts';
import { openLink } from '#ui/page/open-link.ts';
import { formatGuestSummary } from '../events/event-texts.ts';
import { renderCalendarDescription } from './calendar-description.ts';
import * as styles from './event-details.css.ts';
import { GuestFaces } from './guest-faces.tsx';

/** What the calendar knows of an event beyond its title and time. */
export function EventDetails({ event }: { event: CalendarEvent }) {
  const { t } = useTranslation();
  // A missing count becomes 0, and formatGuestSummary then goes by the length of the list.
  const { attendees = [], attendeesCount = 0, calendarUrl, description, title } = event;
  // Some calendars repeat the title where there is no description.
  const isRepeated = description?.content?.trim() === title.trim();
  // Sanitizing parses the whole text, so it is done again only for another description and not
  // when the user toggles its height.
  const html = useMemo(
    () => (isRepeated ? undefined : renderCalendarDescription(description)),
    [description, isRepeated],
  );
  // The element is rendered even without a description, so there is something to measure; its
  // style hides it while it is empty.
  const textRef = useRef<HTMLDivElement>(null);
  const isCutOff = useIsCutOff(textRef);
  // Once shown whole, the text has no height limit that could cut it. The button below therefore
  // also asks for isWhole, or the way back could vanish.
  const [isWhole, setIsWhole] = useState(false);
  return (
    <div className={styles.details}>
      {attendees.length > 0 && (
        <div className={styles.guests}>
          <GuestFaces event={event} />
          {formatGuestSummary(attendees, attendeesCount)}
        </div>
      )}
      <div
        ref={textRef}
        className={joinClasses(prose, styles.description)}
        data-cut={(!isWhole && isCutOff) || undefined}
        data-whole={isWhole || undefined}
        // biome-ignore lint/security/noDangerouslySetInnerHtml: it is sanitized.
        dangerouslySetInnerHTML={{ __html: html ?? '' }}
      />
      <div className={styles.links}>
        {(isCutOff || isWhole) && (
          <Button variant="transparent" size="small" onClick={() => setIsWhole(!isWhole)}>
            {t(isWhole ? 'see_less' : 'see_more')}
          </Button>
        )}
        {calendarUrl && (
          <Button variant="transparent" size="small" onClick={() => openLink(calendarUrl)}>
            {t('control_center_meetings_open_calendar_link')}
          </Button>
        )}
      </div>
    </div>
  );
}
