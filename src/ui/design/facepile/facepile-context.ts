/*
 * Carries what the row decides down to its items: look and behaviour in one context, each item's
 * place in the stack in another. An item outside a row gets the defaults.
 */
import { createContext } from 'react';
import type { AvatarSize } from '../avatar/avatar-overrides.ts';

export interface FacepileContextValue {
  size: AvatarSize;
  isInteractive: boolean;
  interactivity: 'StylelessButton' | 'Avatar';
  hasLegacySpacing: boolean;
}

export const FacepileContext = createContext<FacepileContextValue>({
  size: 'medium',
  isInteractive: true,
  interactivity: 'StylelessButton',
  hasLegacySpacing: false,
});

/** How many items lie under this one. */
export const ItemLevelContext = createContext(0);
