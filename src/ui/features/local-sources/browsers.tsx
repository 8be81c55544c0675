import { useQuery } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import type { BrowserKey, BrowserProfile } from '#services/browser-data/contract.ts';
import { Warning } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { SettingsSection } from '#ui/features/settings/entry.ts';
import { installedBrowsers } from './installed-browsers.tsx';

export interface BrowsersProps {
  loadingTitle: string;
  errorTitle: string;
  /** Draws `children` even when no browser was found. */
  needsNone?: boolean;
  children(browsers: [BrowserKey, BrowserProfile[]][]): ReactNode;
}

/** Draws what depends on the browsers of this machine, by name, once they are known. */
export function Browsers({ loadingTitle, errorTitle, needsNone = false, children }: BrowsersProps) {
  const { data, isPending } = useQuery(installedBrowsers);
  if (isPending) return <SettingsSection title={loadingTitle} icon={<Spinner size="small" />} />;
  const entries = Object.entries(data ?? {}) as [BrowserKey, BrowserProfile[]][];
  if (!data || (entries.length === 0 && !needsNone)) {
    return <SettingsSection title={errorTitle} icon={<UIIcon src={Warning} size="small" />} />;
  }
  return children(entries.sort(([a], [b]) => a.localeCompare(b)));
}
