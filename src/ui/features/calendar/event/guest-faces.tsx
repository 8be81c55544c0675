/*
 * Turns the creator and the attendees into members of a small facepile that is told to show two.
 */
import type { CalendarEvent } from '#meeting-model/calendar-event.ts';
import { MemberFacepile, orderAttendees } from '#ui/features/results/entry.ts';

/** Who comes, as far as the calendar lists them. */
export function GuestFaces({ event }: { event: CalendarEvent }) {
  const { creator = {}, attendees = [] } = event;
  // An empty name or email is left out as a property, not passed on as an empty string.
  const members = orderAttendees(creator, attendees).map(
    ({ display_name: displayName, email }) => ({
      ...(displayName && { displayName }),
      ...(email && { email }),
    }),
  );
  return (
    members.length > 0 && <MemberFacepile members={members} size="small" maxMembersToShow={2} />
  );
}
