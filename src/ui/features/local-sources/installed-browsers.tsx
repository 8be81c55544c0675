import { queryOptions } from '@tanstack/react-query';
import type { ReactElement } from 'react';
import { getp } from '#mesh/services.ts';
import type { BrowserKey, BrowserProfile } from '#services/browser-data/contract.ts';
import { Avatar } from '#ui/design/avatar/avatar.tsx';
import type { AvatarSize } from '#ui/design/avatar/avatar-overrides.ts';
import { ChromeBright } from '#ui/icons/marks/chrome.tsx';
import { FirefoxBright } from '#ui/icons/marks/firefox.ts';
import { MsEdgeBright } from '#ui/icons/marks/ms-edge.tsx';

/** One answer for both tabs. */
export const installedBrowsers = queryOptions({
  queryKey: ['getInstalledBrowsersAndProfiles'],
  queryFn: () => getp('pelloc-browser-data').getInstalledBrowsersAndProfiles(),
  retry: false,
  networkMode: 'always',
  // Quickly read, and users come back here after they have started another browser.
  staleTime: 0,
});

const size = { width: 20, height: 20, 'aria-hidden': true };

export const browserLooks: Readonly<Record<BrowserKey, { name: string; icon: ReactElement }>> = {
  chrome: { name: 'Chrome', icon: <ChromeBright {...size} /> },
  edge: { name: 'Edge', icon: <MsEdgeBright {...size} /> },
  firefox: { name: 'Firefox', icon: <FirefoxBright {...size} /> },
};

/** The profile's picture, or else its first letter. */
export function ProfilePicture({
  profile,
  size = 'small',
}: {
  profile: BrowserProfile;
  size?: AvatarSize;
}) {
  const name = profile.userName || profile.profileName;
  return (
    <Avatar size={size} alt="" aria-hidden src={profile.userAvatar}>
      {name.slice(0, 1)}
    </Avatar>
  );
}
