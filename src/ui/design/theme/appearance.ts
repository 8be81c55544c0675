import { type ComponentType, createContext, type ReactNode } from 'react';

/** What the window knows about how its user wants to see it. */
export interface Appearance {
  /** The user's choice, or the system's where that is the choice. */
  isDarkMode: boolean;
  hasReducedMotion: boolean;
  /** Present in a page that another site embeds: that site decides the mode. */
  embeddingHost?: { isDarkMode: boolean } | undefined;
  /** Lets the surrounding program suspend the animations of the page. */
  AnimationContext?: ComponentType<{ suspended: boolean; children: ReactNode }> | undefined;
}

/**
 * Handed to the theme by the shell, which follows the settings. Without it the system's
 * preferences decide.
 */
export const AppearanceContext = createContext<Appearance | null>(null);
