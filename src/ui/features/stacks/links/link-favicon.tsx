import { Favicon, type FaviconProps } from '#ui/design/favicon/favicon.tsx';
import { Globe } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { useTheme } from '#ui/design/theme/use-theme.ts';
import { getLinkFaviconUrl } from './favicon-url.ts';

export interface LinkFaviconProps extends Omit<FaviconProps, 'src'> {
  /** The link, not its icon. */
  url: string | undefined;
  /** Shows shared documents with the sign that they have among connected apps. */
  preferScrivoIcon?: boolean;
}

/** The icon of a link's site or document. A globe stands in while there is none. */
export function LinkFavicon({ url, size = 16, preferScrivoIcon, ...others }: LinkFaviconProps) {
  const src = useLinkFaviconUrl(url, { size, preferScrivoIcon });
  return (
    <Favicon
      fallback={<UIIcon src={Globe} width={size} height={size} />}
      {...others}
      src={src}
      size={size}
    />
  );
}
LinkFavicon.displayName = 'LinkFavicon';

/** The address of a link's icon, as sharp as the screen shows it; "" when there is none. */
export function useLinkFaviconUrl(
  url: string | undefined,
  options: {
    /** Pixels that it is drawn at. */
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
