/*
 * Building blocks that the previews put into their facts and picture area. One person and a group
 * of people both end in the same truncated text, so a long name and a long count are cut alike,
 * while the icon surface only frames what it is given.
 */
import type { ReactNode } from 'react';
import { t } from '#i18n/i18n.ts';
import { Text } from '#ui/design/text/text.tsx';
import { Truncate } from '#ui/design/truncate/truncate.tsx';
import { MemberFacepile } from '../people/member-facepile.tsx';
import { nameOf, PersonAvatar } from '../people/person-avatar.tsx';
import type { ShownPerson } from '../shown-result.ts';
import * as styles from './preview.css.ts';

/** A fact, cut to its place and whole in a tooltip. */
export function PreviewValueText({ value }: { value: string }) {
  return (
    <Text variant="label" size="small">
      <Truncate tooltipControlProps={{ placement: 'top', auto: true, openDelay: 400 }}>
        {value}
      </Truncate>
    </Text>
  );
}

/**
 * With 12 users, five avatars stand beside a text that can still speak of all 12. That text is not
 * derived from the users here, so the caller has to count the uncut list.
 */
export function PreviewFacepile({
  users,
  countText,
}: {
  users: readonly ShownPerson[];
  countText: string;
}) {
  return (
    <span className={styles.value}>
      <MemberFacepile members={users.slice(0, 5)} size="xsmall" maxMembersToShow={5} />
      <PreviewValueText value={countText} />
    </span>
  );
}

export function PreviewPerson({ person }: { person: ShownPerson }) {
  const name = nameOf(person);
  return (
    <span className={styles.value}>
      <PersonAvatar
        person={person}
        size="xsmall"
        hasNoOutline
        alt={t('avatar_alt_text', { name })}
      />
      <PreviewValueText value={name} />
    </span>
  );
}

/** The sign of a thing of which there is no picture. */
export function PreviewIconSurface({ icon }: { icon: ReactNode }) {
  return <span className={styles.surface}>{icon}</span>;
}
