import { createContext } from 'react';

export type AvatarSize = 'xsmall' | 'small' | 'medium' | 'large';

/** What a control says about the avatars inside it, so that callers pass bare avatars. */
export interface AvatarOverrides {
  size?: AvatarSize;
  hasNoOutline?: boolean;
  isInactive?: boolean;
}

export const AvatarOverridesContext = createContext<AvatarOverrides>({});
