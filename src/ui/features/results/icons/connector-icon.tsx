import type { IconUrls } from '#api/search-result.ts';
import { canonicalizeUrl } from '#typeahead/web-address/canonicalize-url.ts';
import { Favicon } from '#ui/design/favicon/favicon.tsx';
import { useTheme } from '#ui/design/theme/use-theme.ts';
import { getConnectorRegistryEntry, hasModeLogo } from '#ui/features/connectors/entry.ts';
import type { ConnectorLogo } from '#ui/icons/connector-logos/connector-logo.tsx';
import type { ShownResult } from '../shown-result.ts';
import * as styles from './icons.css.ts';

export interface ConnectorIconProps {
  /** The type of the connector, however it is spelt. */
  connectorName: string;
  /** In pixels. */
  size?: number;
  /** An image that the cloud has for it, in place of the logo that we have. */
  iconUrl?: string | undefined;
}

/** The logo of a connected app. */
export function ConnectorIcon({ connectorName, size = 36, iconUrl }: ConnectorIconProps) {
  const isDark = useTheme().mode === 'dark';
  return (
    <LogoImage
      name={connectorName}
      url={visibleImage(iconUrl, connectorName, isDark)}
      Logo={getConnectorRegistryEntry(connectorName).icon}
      size={size}
    />
  );
}

/** An image of the web as an icon; nothing where there is none. */
export function RemoteLogoIcon({
  name,
  iconUrl,
  size = 36,
}: {
  name: string;
  iconUrl: string;
  size?: number;
}) {
  return <LogoImage name={name} url={iconUrl} size={size} />;
}

export interface ResultLogoProps {
  result: Pick<ShownResult, 'url' | 'connectorInfo' | 'fileTypeInfo' | 'brandedSiteInfo'>;
  /** In pixels. */
  size?: number;
}

/** The app that a result comes from. */
export function ResultConnectorIcon({ result, size = 36 }: ResultLogoProps) {
  const isDark = useTheme().mode === 'dark';
  const { connectorInfo } = result;
  const { connectorName = '', connectorIconUrl } = connectorInfo ?? {};
  const url =
    urlForMode(connectorInfo?.icon, isDark) ||
    visibleImage(connectorIconUrl, connectorName, isDark);
  return <ResultLogo result={result} size={size} url={url} name={connectorName} />;
}

/** What kind of file a result is. */
export function ResultFileTypeIcon({ result, size = 36 }: ResultLogoProps) {
  const isDark = useTheme().mode === 'dark';
  const { fileTypeInfo, connectorInfo } = result;
  const name = fileTypeInfo?.displayName || connectorInfo?.connectorName;
  const url = urlForMode(fileTypeInfo?.icon, isDark);
  return <ResultLogo result={result} size={size} url={url} name={name} />;
}

/** The site that a visited page belongs to. */
export function ResultSiteIcon({ result, size = 36 }: ResultLogoProps) {
  const isDark = useTheme().mode === 'dark';
  const url = urlForMode(result.brandedSiteInfo?.icon, isDark);
  const name = result.connectorInfo?.connectorName;
  return <ResultLogo result={result} size={size} url={url} name={name} />;
}

interface ResultLogoImageProps extends Required<ResultLogoProps> {
  url: string | undefined;
  name: string | undefined;
}

function ResultLogo({ result, size, url, name = '' }: ResultLogoImageProps) {
  return (
    <LogoImage name={name} url={url} Logo={getResultConnectorIconComponent(result)} size={size} />
  );
}

/** Google's documents have signs of their own; all else has that of its app. */
function getResultConnectorIconComponent({
  url,
  connectorInfo,
}: ResultLogoProps['result']): ConnectorLogo {
  const kind = getGoogleDriveDocKind({ url, connectorInfo });
  const type = kind ? googleDocTypes[kind] : (connectorInfo?.connectorName ?? '');
  return getConnectorRegistryEntry(type).icon;
}

function getGoogleDriveDocKind({
  url,
  connectorInfo,
}: Pick<ShownResult, 'url' | 'connectorInfo'>): GoogleDocKind | undefined {
  const isInDrive = connectorInfo?.connectorName === 'googledrive';
  return isInDrive && url ? toGoogleDocKind(url) : undefined;
}

const googleDocTypes = { gdoc: 'google_docs', gsheet: 'google_sheets', gslide: 'google_slides' };

export type GoogleDocKind = keyof typeof googleDocTypes;

/** What an address of Google's editors leads to. */
export function toGoogleDocKind(url: string): GoogleDocKind | undefined {
  const [kind = ''] = canonicalizeUrl(url).split(':');
  return kind === 'gdoc' || kind === 'gsheet' || kind === 'gslide' ? kind : undefined;
}

/** The cloud's one image of some apps can't be seen on dark surfaces: there our own logo shows. */
function visibleImage(url: string | undefined, type: string, isDark: boolean): string | undefined {
  return isDark && hasModeLogo(type) ? undefined : url;
}

interface LogoImageProps {
  name: string;
  url: string | undefined;
  /** Stands in until the image has come, and for good where it doesn't. */
  Logo?: ConnectorLogo;
  size: number;
}

function LogoImage({ name, url, Logo, size }: LogoImageProps) {
  return (
    <span className={styles.frame} style={{ width: size, height: size }}>
      <Favicon src={url} size={size} alt={`${name} logo`} fallback={Logo && <Logo size={size} />} />
    </span>
  );
}

function urlForMode(icon: IconUrls | undefined, isDark: boolean): string | undefined {
  return isDark ? icon?.darkUrl : icon?.lightUrl;
}
