import type { LucideIcon } from 'lucide-react';
import type { ComponentType } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';

/**
 * How a feature joins the application: the default export of `src/ui/<feature>/feature.tsx`. Nothing
 * else has to know of it.
 */
export interface Feature {
  routes: readonly FeatureRoute[];
  /** Its row in the navigation of the main window. */
  navigationRow?: NavigationRow;
}

export interface FeatureRoute {
  /** Parameters as ":name". */
  path: string;
  /** The page's module, loaded when the user first goes there. */
  load: () => Promise<{ Page: ComponentType }>;
  window?: 'main' | 'launcher';
}

export interface NavigationRow {
  to: string;
  /** Names the row in tests and tours. */
  navTab: string;
  icon: LucideIcon;
  labelKey: PlainMessageKey;
  /** The row shows as open on the pages below its own as well. */
  includesPagesBelow?: boolean;
  /** Rows stand in ascending order, parted by tens so that others fit in between. */
  order: number;
  /** At the lower end of the column. */
  isAtEnd?: boolean;
}

const modules = import.meta.glob<{ default: Feature }>('../*/feature.tsx', { eager: true });

export const features: readonly Feature[] = Object.values(modules).map((module) => module.default);
