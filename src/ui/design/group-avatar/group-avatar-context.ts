import { createContext } from 'react';
import type { AvatarSize } from '../avatar/avatar-overrides.ts';

export interface GroupAvatarContextValue {
  size: AvatarSize;
  /** The elements of the members in the order of the page. */
  items: readonly Element[];
  addItem: (item: Element) => void;
  removeItem: (item: Element) => void;
}

export const GroupAvatarContext = createContext<GroupAvatarContextValue>({
  size: 'medium',
  items: [],
  addItem: () => {},
  removeItem: () => {},
});
