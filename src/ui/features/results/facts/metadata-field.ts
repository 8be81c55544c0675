/*
 * Turns the name of a field and a result into a fact that is ready to draw, or into undefined
 * where the result lacks what it needs. getMetadataField picks the data and has it worded by the
 * text helpers, while the tag of what it returns tells MetadataFact how to draw it. It keeps no
 * state: what depends on the facts before, such as an updater already named, the caller passes in
 * as context.
 */
import type { SearchFilter } from '#api/search-filter.ts';
import type { Channel } from '#api/search-result.ts';
import { type Attendee, orderAttendees } from '../people/order-attendees.ts';
import { type PersonTextKey, pickResultPerson } from '../people/result-person.ts';
import {
  hasMessageAuthor,
  isStackPageResult,
  type ShownPerson,
  type ShownResult,
} from '../shown-result.ts';
import { formatTimeSpan } from '../texts/clock-times.ts';
import { formatEventTiming } from '../texts/event-times.ts';
import { getLocalPathSegments, getVirtualPath, hasPathSegments } from '../texts/result-paths.ts';
import { getResultTypeLabel } from '../texts/result-type-label.ts';
import { formatDateAtTime, formatUpdatedAgo, getUpdateTime } from '../texts/update-times.ts';
import type { SubtitleField } from './result-layouts.ts';

/** One fact about a result. */
export type MetadataField =
  | {
      tag: 'text';
      title: string;
      icon?: 'clock' | 'location';
      isHighlighted?: boolean;
      /** Users wrote the text, which recordings of the screen mask. */
      isPrivate?: boolean;
    }
  | { tag: 'sourceApp'; appDisplayName: string }
  | { tag: 'person'; i18nKey: PersonTextKey; person: ShownPerson; hideAvatar: boolean }
  | { tag: 'people'; showableAttendees: Attendee[] }
  | { tag: 'path'; pathSegments: readonly string[] }
  | { tag: 'channel' | 'dm'; channel: Channel; isThreadedMessage: boolean };

export interface FieldContext {
  /** The filters of the search. A person that it asks for is the one to name. */
  activeFilters?: readonly SearchFilter[] | undefined;
  /** The result stands for several that only differ in their age. */
  isHighlighted?: boolean;
  /** Who changed it stands before, so that "Updated" needn't be said again. */
  isUpdaterNamed?: boolean;
}

/** Undefined for what isn't known of the result. */
export function getMetadataField(
  field: SubtitleField,
  result: ShownResult,
  { activeFilters, isHighlighted = false, isUpdaterNamed = false }: FieldContext = {},
): MetadataField | undefined {
  const { sender, creator, lastModifier, filteredModifier, assignedTo } = result;
  // Shared by the two cases that name a person. The assignee isn't among them, so only the field
  // assignedTo hands it on.
  const people = { sender, creator, lastModifier, filteredModifier, activeFilters };
  switch (field) {
    case 'connector':
      return { tag: 'text', title: getResultTypeLabel(result) };
    case 'sourceApp': {
      const appDisplayName = getResultTypeLabel(result);
      return appDisplayName ? { tag: 'sourceApp', appDisplayName } : undefined;
    }
    case 'updatedTimeAgo': {
      // Undefined without a known change, and then it isn't highlighted either.
      const age = text(formatChange(result, isUpdaterNamed));
      return age && isHighlighted ? { ...age, icon: 'clock', isHighlighted } : age;
    }
    case 'updatedBy': {
      const picked = pickResultPerson(people);
      // The icon of a message has the sender's face.
      const hideAvatar = picked?.i18nKey === 'result_sent_by' && hasMessageAuthor(result);
      return picked && { tag: 'person', ...picked, hideAvatar };
    }
    case 'assignedTo': {
      const picked = pickResultPerson({ ...people, assignedTo });
      return picked && { tag: 'person', ...picked, hideAvatar: false };
    }
    case 'location': {
      const place = text(result.parent?.displayName);
      return place && { ...place, icon: 'location', isPrivate: true };
    }
    case 'path': {
      const local = getLocalPathSegments(result);
      // A path on this machine wins; the virtual one is asked for only when there is none.
      const pathSegments = local.length > 0 ? local : getVirtualPath(result);
      return hasPathSegments(pathSegments) ? { tag: 'path', pathSegments } : undefined;
    }
    case 'category':
      return text(result.category);
    case 'startTime':
      // Without a timing of its own, the result shows the age of its last change instead.
      return text(formatEventTiming(result) || formatChange(result));
    case 'attendees': {
      // The creator is put into the shape of an attendee, since both go into one list. An unknown
      // creator becomes an object without any fields.
      const attendees = orderAttendees(toAttendee(creator), result.attendees ?? []);
      return attendees.length > 0 ? { tag: 'people', showableAttendees: attendees } : undefined;
    }
    case 'duration': {
      const { startTime, endTime } = result;
      // Both ends are needed, as one alone gives no span.
      return startTime && endTime ? text(formatTimeSpan(startTime, endTime)) : undefined;
    }
    case 'channel':
      return channelField(result);
    case 'timeAndDate': {
      // When it was created counts first, the last change only where that is missing or zero.
      const time = result.providerCreatedAtMs || result.providerUpdateAtMs;
      return time ? text(formatDateAtTime(time)) : undefined;
    }
    default:
      return field satisfies never;
  }
}

/**
 * Null, undefined and the empty string all give no fact, which keeps blank entries and their dots
 * off the line. Callers can therefore pass on whatever a formatter returns.
 */
function text(title: string | null | undefined) {
  return title ? ({ tag: 'text', title } as const) : undefined;
}

/** Of a stack it would read like the age of the stack. */
function formatChange(result: ShownResult, isUpdaterNamed = false): string {
  // True leaves out "Updated". The word is said only of a stack whose updater hasn't been named:
  // "Updated 5 minutes ago", but "Updated by Ann" followed by "5 minutes ago".
  return formatUpdatedAgo(getUpdateTime(result), isUpdaterNamed || !isStackPageResult(result));
}

function channelField({ channel, url, messages = [] }: ShownResult): MetadataField | undefined {
  const type = channel?.type?.['.tag'];
  if (!channel) return undefined;
  // A copy, so that the channel within the result stays as it is. The address of the result goes
  // before that of the channel, and '' means that there is nothing to open.
  const field = {
    channel: { ...channel, url: url || channel.url || '' },
    isThreadedMessage: messages.length > 1,
  };
  // Returned before the name is checked: a direct message is described by its members and often
  // needs none.
  if (type === 'channel_type_dm') return { tag: 'dm', ...field };
  // Other types, and a channel without a type, show nothing even if they have a name.
  const isOpen = type === 'channel_type_public' || type === 'channel_type_private';
  return isOpen && channel.name ? { tag: 'channel', ...field } : undefined;
}

/**
 * Empty values leave their key out instead of setting it to an empty string. The default makes a
 * missing person an empty object.
 */
function toAttendee({ displayName, email, profilePhotoUrl, profileImageUrl }: ShownPerson = {}) {
  const photo = profileImageUrl || profilePhotoUrl;
  return {
    ...(displayName && { display_name: displayName }),
    ...(email && { email }),
    ...(photo && { profile_image_url: photo }),
  };
}
