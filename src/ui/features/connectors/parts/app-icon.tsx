import { useState } from 'react';
import type { ConnectorBranding } from '#api/records/connection.ts';
import { useTheme } from '#ui/design/theme/use-theme.ts';
import { getConnectorRegistryEntry } from '../registry/connector-registry.ts';

export interface AppIconProps {
  /** The type of the connector. */
  type: string | undefined;
  /** What the cloud knows of the app. Its picture wins over ours. */
  branding?: ConnectorBranding | undefined;
  /** In pixels. */
  size: number;
}

/** The logo of an app, which the text beside it names. */
export function AppIcon({ type = '', branding, size }: AppIconProps) {
  const isDark = useTheme().mode === 'dark';
  const { icon_src, icon_dark_src } = branding ?? {};
  const sources = [isDark && icon_dark_src, icon_src].filter(
    (source) => typeof source === 'string' && source !== '',
  );
  const [failed, setFailed] = useState<readonly unknown[]>([]);
  const source = sources.find((it) => !failed.includes(it));
  if (source) {
    return (
      <img
        src={String(source)}
        width={size}
        height={size}
        alt=""
        onError={() => setFailed([...failed, source])}
      />
    );
  }
  const { icon: Logo } = getConnectorRegistryEntry(type);
  return <Logo size={size} />;
}
