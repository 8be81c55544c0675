import type { LucideIcon } from 'lucide-react';
import type { ComponentType } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import type { GlobalNavLinkProps } from './navigation/global-nav-link.tsx';
import type { SettingsSectionVisibility } from './settings-section-visibility.ts';

/**
 * How a feature joins the application: the default export of `src/ui/features/<feature>/feature.tsx`.
 * Nothing else has to know of it. This module is loaded with the first page, so everything else of the
 * feature stands behind a `load`.
 */
export interface Feature {
  routes?: readonly FeatureRoute[];
  /** The feature's row in the navigation of the main window. */
  navigationRow?: NavigationRow;
  /** What the navigation lists below its rows, such as the user's latest things. */
  navigationBlocks?: readonly NavigationBlock[];
  settingsTabs?: readonly SettingsTab[];
  /** Single rows in settings tabs of other features. */
  settingsRows?: readonly SettingsRow[];
  /** What stands around every page of a window, such as a dialog that a shortcut opens anywhere. */
  surroundings?: readonly Surrounding[];
  /** For those who build and test the application: they open them in their settings. */
  developerPanels?: readonly DeveloperPanel[];
  firstPage?: FirstPageRule;
}

/** Where the main window begins, for users who are to see something else before the start page. */
export interface FirstPageRule {
  /** Asked at every start: for most users there is nothing left to find out. */
  isSettled: (accountId: string) => boolean;
  /** The path of a page that stands alone; undefined for the start page. */
  load: () => Promise<{ findFirstPage: (account: Account) => Promise<string | undefined> }>;
}

export interface FeatureRoute {
  /** As the router reads it, with parameters as ":name". */
  path: string;
  /** The page's module, loaded when the user first goes there. */
  load: () => Promise<{ Page: ComponentType }>;
  window?: FeatureWindow;
  /** The page has the window to itself, and only its own buttons lead away from it. */
  standsAlone?: boolean;
}

/** The window that something belongs to: the main one unless it is said. */
type FeatureWindow = 'main' | 'launcher';

export interface NavigationRow {
  to: string;
  /** Handed to the page as the state of its address. */
  state?: Record<string, unknown>;
  /** Names the row in tests and tours. */
  navTab: string;
  icon: LucideIcon;
  labelKey: PlainMessageKey;
  /** The row shows as open on the pages below its own as well, unless another row names them. */
  includesPagesBelow?: boolean;
  /** Keys shown at the end of the row, such as "Control+K". The feature listens for them. */
  shortcut?: string;
  /** Rows stand in ascending order, parted by tens so that others fit in between. */
  order: number;
  /** The row stands at the lower end of the column. */
  isAtEnd?: boolean;
  /**
   * For a row that changes, such as by a badge, or that leads to no page. It draws a `GlobalNavLink`
   * with what it gets and its own; until it is loaded the plain row stands there.
   */
  load?: () => Promise<{ Row: ComponentType<GlobalNavLinkProps> }>;
}

export interface NavigationBlock {
  /** Unique in the feature. */
  id: string;
  /** Blocks stand in ascending order, parted by tens. */
  order: number;
  /** The block also shows while the navigation is folded to its icons. */
  hasCollapsedForm?: boolean;
  /** Drawn from `NavigationSection` and `SubNavButton`, so that all blocks look alike. */
  load: () => Promise<{ Block: ComponentType<{ isCollapsed: boolean }> }>;
}

export interface SettingsTab {
  /** The last part of the tab's address, such as "general". */
  id: string;
  titleKey: PlainMessageKey;
  /** Tabs stand in ascending order. */
  order: number;
  /** Whether this user has the tab. Without it everybody does. */
  isShown?: (visibility: SettingsSectionVisibility) => boolean;
  load: () => Promise<{ Tab: ComponentType }>;
}

export interface SettingsRow {
  /** Unique in the feature. */
  id: string;
  /** The section of the settings that gets the row: "Data & security". */
  section: 'security';
  load: () => Promise<{ Row: ComponentType }>;
}

export interface Surrounding {
  /** Unique in the feature. */
  id: string;
  load: () => Promise<{ Surrounding: ComponentType }>;
  window?: FeatureWindow;
}

export interface DeveloperPanel {
  /** Unique in the application. */
  id: string;
  /** In English: only developers read it. */
  title: string;
  load: () => Promise<{ Panel: ComponentType }>;
}

const modules = import.meta.glob<{ default: Feature }>('../features/*/feature.tsx', {
  eager: true,
});

export const features: readonly Feature[] = Object.values(modules).map((module) => module.default);
