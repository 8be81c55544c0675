import { getInitials } from '#runtime/text/person-name.ts';
import { Avatar, type AvatarProps } from '#ui/design/avatar/avatar.tsx';
import { pickAvatarPalette } from '#ui/design/avatar/avatar-palette.ts';
import type { ShareMember } from '#ui/features/stacks/entry.ts';
import { nameOfShareMember, shareMemberKey } from './invitees.ts';

const mostShown = 99;

export interface SharingMemberAvatarProps extends Pick<AvatarProps, 'size' | 'hasNoOutline'> {
  member: ShareMember;
}

/** A person's photo or initials; of a group, how many they are. The name stands beside it. */
export function SharingMemberAvatar({ member, ...others }: SharingMemberAvatarProps) {
  const isGroup = member['.tag'] === 'group';
  const photo = isGroup ? undefined : member.profilePhotoUrl || undefined;
  const colorPalette = pickAvatarPalette(isGroup ? shareMemberKey(member) : member.email);
  return (
    <Avatar {...others} alt="" src={photo} colorPalette={colorPalette}>
      {isGroup ? groupSize(member.memberCount) : getInitials(nameOfShareMember(member))}
    </Avatar>
  );
}

function groupSize(count: number): string {
  return count < mostShown ? String(count) : `${mostShown}+`;
}
