import type { ReactElement } from 'react';

export type BrowserName = 'chrome' | 'edge' | 'firefox' | 'safari';

/** Our extension for a browser, as it stands among the apps. */
export interface BrowserExtensionEntry {
  id: BrowserName;
  label: string;
  /** 24 px. */
  icon: ReactElement;
  /** 40 px. */
  iconMedium: ReactElement;
  /** 64 px. */
  iconLarge: ReactElement;
  description: string;
  /** The extension is installed in the browser that shows this page. */
  connected: boolean;
  authenticated: true;
  isWebExtension: true;
  installUrl: string;
}
