import { getDisplayName, getInitials } from '#runtime/text/person-name.ts';
import { Avatar, type AvatarProps } from '#ui/design/avatar/avatar.tsx';
import { pickAvatarPalette } from '#ui/design/avatar/avatar-palette.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';

/** The picture of who is signed in, beside their name. */
export function OwnAvatar({ size }: Pick<AvatarProps, 'size'>) {
  const account = useAccount();
  const name = account ? getDisplayName(account) : '';
  return (
    <Avatar
      src={account?.profile_photo_url}
      {...(size && { size })}
      alt=""
      hasNoOutline
      colorPalette={pickAvatarPalette(account?.email ?? name)}
    >
      {getInitials(name)}
    </Avatar>
  );
}
