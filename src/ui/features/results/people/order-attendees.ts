/** As the cloud sends them. */
export interface Attendee {
  display_name?: string;
  email?: string;
  profile_image_url?: string;
}

const identity = ['email', 'profile_image_url', 'display_name'] as const;

/** Who comes to an event: its creator first, then those with a face, then those with a name. */
export function orderAttendees(
  creator: Attendee,
  attendees: readonly Attendee[],
  limit?: number,
): Attendee[] {
  const ordered = attendees.filter(isKnown).sort((a, b) => rank(a) - rank(b));
  const place = isKnown(creator) ? ordered.findIndex((it) => isSamePerson(creator, it)) : -1;
  if (place > 0) {
    ordered.splice(place, 1);
    ordered.unshift(creator);
  }
  return ordered.slice(0, limit);
}

function isKnown(attendee: Attendee): boolean {
  return identity.some((field) => attendee[field]);
}

function rank({ profile_image_url, display_name }: Attendee): number {
  return (profile_image_url ? 0 : 2) + (display_name ? 0 : 1);
}

/** Records of one person know different things of them: what both know has to agree. */
function isSamePerson(one: Attendee, other: Attendee): boolean {
  const shared = identity.filter((field) => one[field] && other[field]);
  return shared.length > 0 && shared.every((field) => one[field] === other[field]);
}
