/*
 * Draws a single fact of a result, choosing the markup by the tag of the field. The same fact is
 * drawn in two ways: short and clickable in the line, or whole and inert in a tooltip, which
 * isWhole decides all the way down. Paths are shortened, the members of a direct message are put
 * into words, and attendees become a row of faces that opens a list under the pointer. Text that
 * users wrote gets the class that masks it in recordings.
 */
import { type MouseEvent, type ReactNode, useRef, useState } from 'react';
import type { Channel } from '#api/search-result.ts';
import { t } from '#i18n/i18n.ts';
import { redactRecordingClassName, unlocalizableString } from '#i18n/text-classes.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Clock, Folder } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ResultConnectorIcon } from '../icons/connector-icon.tsx';
import { GuestFacepileOverlay } from '../people/guest-facepile-overlay.tsx';
import { MemberFacepile } from '../people/member-facepile.tsx';
import type { Attendee } from '../people/order-attendees.ts';
import { PersonMention } from '../people/person-mention.tsx';
import type { PersonHandler, ShownPerson, ShownResult } from '../shown-result.ts';
import * as styles from './facts.css.ts';
import type { MetadataField } from './metadata-field.ts';

export interface MetadataFactProps {
  field: MetadataField;
  result: ShownResult;
  onClickPerson?: PersonHandler | undefined;
  currentUserNames: readonly string[];
  /** In a tooltip, where nothing can be pressed and nothing need be short. */
  isWhole: boolean;
}

/** One fact in the line below a title. */
export function MetadataFact(props: MetadataFactProps) {
  const { field, result, onClickPerson, currentUserNames, isWhole } = props;
  switch (field.tag) {
    case 'text':
      return (
        <span
          className={joinClasses(
            styles.fact,
            field.isPrivate ? redactRecordingClassName : unlocalizableString,
            field.isHighlighted && styles.highlighted,
          )}
        >
          {field.icon && (
            <UIIcon
              src={field.icon === 'clock' ? Clock : Folder}
              width={14}
              height={14}
              className={styles.glyph}
            />
          )}
          {field.title}
        </span>
      );
    case 'sourceApp':
      return (
        <span className={joinClasses(styles.fact, unlocalizableString)}>
          <ResultConnectorIcon result={result} size={16} />
          {field.appDisplayName}
        </span>
      );
    case 'person':
      // Without a handler in a tooltip, as nothing there can be pressed.
      return (
        <span className={styles.fact}>
          <PersonMention {...field} onClickPerson={isWhole ? undefined : onClickPerson} />
        </span>
      );
    case 'people':
      return <Attendees attendees={field.showableAttendees} isWhole={isWhole} />;
    case 'path':
      return (
        <span className={joinClasses(styles.fact, redactRecordingClassName)}>
          {shortenPath(field.pathSegments, isWhole).join(' › ')}
        </span>
      );
    case 'channel':
      // A leading "#" and the spaces after it are dropped first, so that "general" and "# general"
      // both read "#general".
      return (
        <ChannelLink channel={field.channel} isWhole={isWhole}>
          {`#${field.channel.name?.replace(/^#\s*/, '')}`}
        </ChannelLink>
      );
    case 'dm': {
      // May be empty, when nobody else is known and the channel has no name; then no fact is
      // drawn.
      const names = describeParticipants(field.channel, currentUserNames);
      return (
        names && (
          <ChannelLink channel={field.channel} isWhole={isWhole}>
            {names}
          </ChannelLink>
        )
      );
    }
    default:
      // A new tag in MetadataField without a case here fails the type check.
      return field satisfies never;
  }
}

/** Where a path begins and ends says most. */
export function shortenPath(segments: readonly string[], isWhole: boolean): readonly string[] {
  // Four segments still fit as they are; only a fifth makes the path short.
  if (isWhole || segments.length <= longestPath) return segments;
  // The first segment, then the last two, as 2 - 4 = -2 counts from the end: a, b, c, d, e becomes
  // a, …, d, e. ResultMetadataLine looks for the "…" to know that a tooltip is needed.
  return [segments[0] ?? '', '…', ...segments.slice(2 - longestPath)];
}

/**
 * Counts the "…" too, so a shortened path is as long as the longest whole one.
 */
const longestPath = 4;

interface ChannelLinkProps {
  channel: Channel;
  isWhole: boolean;
  children: ReactNode;
}

function ChannelLink({ channel: { url }, isWhole, children }: ChannelLinkProps) {
  const className = joinClasses(styles.fact, redactRecordingClassName);
  // An empty address counts as none: channelField fills in '' where neither the result nor the
  // channel has one.
  if (!url || isWhole) return <span className={className}>{children}</span>;
  const open = (event: MouseEvent) => {
    // Without this the click would also reach the handlers of the elements around the link.
    event.stopPropagation();
    openExternalUrl(url);
  };
  return (
    <span className={className}>
      <StylelessButton className={styles.link} onClick={open}>
        {children}
      </StylelessButton>
    </span>
  );
}

/** Such as "You and Ann" or "Ann, Ben and 2 others". */
function describeParticipants(
  { members = [], name = '' }: Channel,
  currentUserNames: readonly string[],
): string {
  // A member goes by name, else by email, and drops out with neither. The user is recognised by
  // that same text, so a member known only by email is left out only if currentUserNames holds the
  // email.
  const names = members
    .map((member) => member.displayName || member.email || '')
    .filter((member) => member && !currentUserNames.includes(member));
  const [person1, person2, person3] = names;
  // Nobody else is left, as in a talk with oneself or one whose members aren't known.
  if (!person1) return name;
  if (!person2) return t('dm_channel_one_person', { person: person1 });
  if (!person3) return t('dm_channel_two_people', { person1, person2 });
  // The first two are named, the rest counted. This is used from four names on, so the number
  // shown is at least 2; with exactly three, the third is named instead.
  const others = t('dm_channel_others', { count: names.length - 2 });
  return t('dm_channel_three_people', {
    person1,
    person2,
    person3: names.length > 3 ? others : person3,
  });
}

/**
 * Faces of the attendees, with a larger overlay while the pointer is on them. The overlay sets the
 * same state when the pointer enters it, so it can stay open once the pointer has moved over. In a
 * tooltip entering sets false, and it stays shut. The overlay gets at most ten people but the full
 * count.
 */
function Attendees({ attendees, isWhole }: { attendees: readonly Attendee[]; isWhole: boolean }) {
  const ref = useRef<HTMLSpanElement>(null);
  const [isOpen, setIsOpen] = useState(false);
  const people = attendees.map(toPerson);
  return (
    <span
      ref={ref}
      className={styles.fact}
      onPointerEnter={() => setIsOpen(!isWhole)}
      onPointerLeave={() => setIsOpen(false)}
    >
      <MemberFacepile members={people} size="xsmall" />
      <GuestFacepileOverlay
        show={isOpen}
        avatarCount={people.length}
        avatars={people.slice(0, 10)}
        triggerRef={ref}
        setSameWidthAsAnchor={false}
        onPointerEnter={() => setIsOpen(true)}
        onPointerLeave={() => setIsOpen(false)}
      />
    </span>
  );
}

/**
 * The people components take camel case names, attendees come in snake case. toAttendee in
 * metadata-field.ts goes the other way.
 */
export function toPerson({ display_name, email, profile_image_url }: Attendee): ShownPerson {
  return { displayName: display_name, email, profileImageUrl: profile_image_url };
}
