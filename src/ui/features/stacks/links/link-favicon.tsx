import { useMemo } from 'react';
import { connectorIdForUrl } from '#stack-model/link-connector.ts';
import { getLinkFaviconUrl } from '#stack-model/link-icon.ts';
import { Favicon, type FaviconProps } from '#ui/design/favicon/favicon.tsx';
import { Globe } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { useTheme } from '#ui/design/theme/use-theme.ts';
import { getConnectorRegistryEntry, isKnownConnectorType } from '#ui/features/connectors/entry.ts';

export interface LinkFaviconProps extends Omit<FaviconProps, 'src'> {
  /** The address of the link, not of its icon. */
  url: string | undefined;
  /** Shows shared documents with the sign that they have among connected apps. */
  preferScrivoIcon?: boolean;
}

/**
 * The icon of a link's site or document. Until it has come, and where it doesn't, the logo of the app
 * stands in that the link belongs to, or else a globe.
 */
export function LinkFavicon({ url, size = 16, preferScrivoIcon, ...others }: LinkFaviconProps) {
  const src = useLinkFaviconUrl(url, { size, preferScrivoIcon });
  const app = useMemo(() => url && connectorIdForUrl(url, isKnownConnectorType), [url]);
  const Logo = app && getConnectorRegistryEntry(app).icon;
  const fallback = Logo ? <Logo size={size} /> : <UIIcon src={Globe} width={size} height={size} />;
  return <Favicon fallback={fallback} {...others} src={src} size={size} />;
}
LinkFavicon.displayName = 'LinkFavicon';

/** The address of a link's icon, as sharp as the screen shows it; "" when there is none. */
export function useLinkFaviconUrl(
  url: string | undefined,
  options: {
    /** The size at which the icon is drawn, in pixels. */
    size?: number;
    preferScrivoIcon?: boolean | undefined;
  } = {},
): string {
  const isDark = useTheme().mode === 'dark';
  const { size = 16, preferScrivoIcon } = options;
  // Two sizes are enough for all screens, so that most icons are there already.
  const pixels = size * devicePixelRatio > 32 ? 64 : 32;
  return url ? getLinkFaviconUrl(url, pixels, isDark, preferScrivoIcon) : '';
}
