import { getInitials } from '#runtime/text/person-name.ts';
import { Avatar, type AvatarProps } from '#ui/design/avatar/avatar.tsx';
import { pickAvatarPalette } from '#ui/design/avatar/avatar-palette.ts';
import type { ShownPerson } from '../shown-result.ts';

export interface PersonAvatarProps extends Pick<AvatarProps, 'size' | 'hasNoOutline' | 'alt'> {
  person: ShownPerson;
}

/** Mostly beside a name, and read aloud only with an `alt` of its own: somebody's photo, else their initials in the colour that they have everywhere. */
export function PersonAvatar({ person, size, alt = '', ...others }: PersonAvatarProps) {
  const initials = getInitials(nameOf(person));
  return (
    <Avatar {...others} {...avatarOf(person)} alt={alt} size={size}>
      {/* Two letters would fill a small one to its edge. */}
      {size === 'small' ? initials.slice(0, 1) : initials}
    </Avatar>
  );
}

/** For every element that draws an avatar. */
export function avatarOf(person: ShownPerson): Pick<AvatarProps, 'src' | 'colorPalette'> {
  return {
    src: person.profilePhotoUrl || person.profileImageUrl || undefined,
    colorPalette: pickAvatarPalette(person.email || person.displayName || ''),
  };
}

const mostCounted = 99;

/** Initials; of a group, how many they are. */
export function avatarTextOf(person: ShownPerson): string {
  const { memberCount } = person;
  if (memberCount === undefined) return getInitials(nameOf(person));
  return memberCount < mostCounted ? String(memberCount) : `${mostCounted}+`;
}

export function nameOf({ displayName, email }: ShownPerson): string {
  return displayName || email || '';
}
