import type { ComponentType } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';

/** A tab of the settings: the default export of `src/ui/settings/<name>/tab.tsx`. */
export interface SettingsTab {
  /** In the address: "/settings/general". */
  id: string;
  titleKey: PlainMessageKey;
  /** Tabs stand in ascending order. */
  order: number;
  Content: ComponentType;
}
