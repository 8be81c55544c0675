import { Avatar, type AvatarProps } from '#ui/design/avatar/avatar.tsx';
import { avatarOf, avatarTextOf } from '#ui/features/results/entry.ts';
import type { ShareMember } from '#ui/features/stacks/entry.ts';

export interface SharingMemberAvatarProps extends Pick<AvatarProps, 'size' | 'hasNoOutline'> {
  member: ShareMember;
}

/** A person's photo or initials; of a group, how many they are. The name stands beside it. */
export function SharingMemberAvatar({ member, ...others }: SharingMemberAvatarProps) {
  return (
    <Avatar {...others} {...avatarOf(member)} alt="">
      {avatarTextOf(member)}
    </Avatar>
  );
}
