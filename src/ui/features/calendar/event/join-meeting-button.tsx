/*
 * Opens the link of a meeting from a small button. The current time comes from a shared atom, so
 * the button goes away by itself once that time has passed the end of the meeting.
 */
import { useAtomValue } from 'jotai';
import { useTranslation } from '#i18n/use-translation.ts';
import type { CalendarEvent } from '#meeting-model/calendar-event.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Video } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { openLink } from '#ui/page/open-link.ts';
import { currentTimeAtom } from '../days/current-time.ts';

export interface JoinMeetingButtonProps {
  event: CalendarEvent;
  variant: 'primary' | 'outline';
}

/** Nothing for meetings that take place elsewhere, or are over. */
export function JoinMeetingButton({ event, variant }: JoinMeetingButtonProps) {
  const { t } = useTranslation();
  const now = useAtomValue(currentTimeAtom);
  const { meetingUrl, endTime } = event;
  // The end itself still counts: with endTime equal to now the button is there. An empty link
  // hides it just as a missing one does.
  if (!meetingUrl || endTime < now) return null;
  return (
    <Button
      variant={variant}
      size="small"
      aria-label={t('join_meeting')}
      withIconStart={<UIIcon src={Video} size="small" />}
      onClick={() => openLink(meetingUrl)}
    >
      {t('join_meeting_short')}
    </Button>
  );
}
