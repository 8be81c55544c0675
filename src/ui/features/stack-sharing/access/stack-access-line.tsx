/*
 * Shows in one line who can reach a stack. The team's rule on public links is read first, since it
 * decides whether a public link still counts. A stack that is neither published nor public and has
 * several members gets a row of faces; otherwise an icon and a word are derived from the same
 * values.
 */
import type { Stack } from '#api/records/stack.ts';
import { hasPublicLink, isPublishedStack } from '#stack-model/stack.ts';
import { type StackMemberSummary, toStackMemberSummaries } from '#stack-model/stack-summaries.ts';
import type { FacepileProps } from '#ui/design/facepile/facepile.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { MemberFacepile, type ShownPerson } from '#ui/features/results/entry.ts';
import { accessLevelIcon, accessLevelLabel } from '#ui/features/stacks/entry.ts';
import { usePublicSharingAllowed } from './public-sharing.ts';
import * as styles from './stack-access-line.css.ts';

export interface StackAccessLineProps {
  stack: Stack;
  /** The size of the faces. */
  size?: FacepileProps['size'];
}

/** Who has a stack: faces where they are a few, else a word. */
export function StackAccessLine({ stack, size = 'medium' }: StackAccessLineProps) {
  const isPublicAllowed = usePublicSharingAllowed();
  const members = toStackMemberSummaries(stack);
  const isPublished = isPublishedStack(stack);
  const isPublic = isPublicAllowed && hasPublicLink(stack);
  // Three members and a public link show as a word, but as faces once the team forbids public
  // links, because isPublic is then false.
  if (members.length > 1 && !isPublished && !isPublic) {
    return <MemberFacepile members={members.map(toShownPerson)} size={size} />;
  }
  const accessLevel = stack.sharing_data?.shared_link?.access_level;
  const icon = accessLevelIcon(members.length, accessLevel, isPublished, isPublicAllowed);
  return (
    <span className={styles.word}>
      <UIIcon src={icon} width={14} height={14} />
      {accessLevelLabel(stack.publish_data, accessLevel, members.length, isPublicAllowed)}
    </span>
  );
}
StackAccessLine.displayName = 'StackAccessLine';

export function toShownPerson(member: StackMemberSummary): ShownPerson {
  // The order of the checks narrows the union: an unclaimed invitation yields just its address, a
  // member with a count is shown as a group, and what remains is a person.
  if ('unclaimed_email' in member) return { email: member.unclaimed_email };
  const { display_name: displayName } = member;
  if ('member_count' in member) return { displayName, memberCount: member.member_count };
  return { displayName, email: member.email, profilePhotoUrl: member.profile_photo_url };
}
