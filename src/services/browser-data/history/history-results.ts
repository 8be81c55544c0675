import { v5 as nameBasedId } from 'uuid';
import { blankSearchResult } from '#api/blank-search-result.ts';
import type { ConnectorRecord } from '#api/records/connection.ts';
import type { IconUrls, SearchResult } from '#api/search-result.ts';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { connectorIdForUrl } from '#stack-model/link-connector.ts';
import { getLinkFaviconUrl } from '#stack-model/link-icon.ts';
import { canonicalizeUrl } from '#typeahead/web-address/canonicalize-url.ts';
import type { BrowserKey } from '../contract.ts';
import { getGlobeIcon } from './globe-icon.ts';
import { isIngestibleBrowserUrl } from './ingestible-page.ts';
import type { Visit } from './query-history.ts';

const log = tagged('local-browser-history');

interface ResultOptions {
  browser: BrowserKey;
  profile: string;
  skipIngestionFilters?: boolean;
}

/** The visited pages that may be searched, as the results of every other source are. */
export async function toHistoryResults(
  visits: readonly Visit[],
  { browser, profile, skipIngestionFilters = false }: ResultOptions,
): Promise<SearchResult[]> {
  const connectors = await listConnectorsByType();
  const connectorId = browserProfileConnectorId(browser, profile);
  return visits.flatMap(({ url, title, time }) => {
    if (!url || !title) return [];
    if (!skipIngestionFilters && !isIngestibleBrowserUrl(url, title, true)) return [];
    const page = { url, title, visitedAt: time ?? null, connectorId };
    return [toPageResult(page, connectorOf(url, connectors))];
  });
}

/** Names the profile in what was read from it. Stored entries are removed by it. */
export function browserProfileConnectorId(browser: string, profile: string): string {
  return `vesk_desktop_browser:${browser}:${profile}`;
}

/** By type. None when they can't be had: then pages lack the names and icons of their apps. */
export async function listConnectorsByType(): Promise<ReadonlyMap<string, ConnectorRecord>> {
  try {
    const connectors = await getp('vesk-connectors').getCachedOrListConnectors();
    return new Map(connectors.map((connector) => [connector.id_attrs?.type ?? '', connector]));
  } catch (error) {
    log.errorRemoteNoPii('Failed to fetch connectors', error);
    return new Map();
  }
}

export function connectorOf(
  url: string,
  connectors: ReadonlyMap<string, ConnectorRecord>,
): ConnectorRecord | undefined {
  return connectors.get(connectorIdForUrl(url, (type) => connectors.has(type)) ?? '');
}

export interface VisitedPage {
  url: string;
  title: string;
  /** Milliseconds since the epoch. */
  visitedAt: number | null;
  connectorId: string;
}

export function toPageResult(
  { url, title, visitedAt, connectorId }: VisitedPage,
  connector: ConnectorRecord | undefined,
): SearchResult {
  const globe = getGlobeIcon();
  const { id = '', type = 'other' } = connector?.id_attrs ?? {};
  const { display_name = '' } = connector?.branding ?? {};
  return {
    ...blankSearchResult,
    uuid: pageId(url),
    url,
    title,
    updatedAtMs: visitedAt && Math.round(visitedAt),
    providerUpdateAtMs: visitedAt && Math.round(visitedAt),
    recordType: { '.tag': 'browser_tab' },
    connectorInfo: {
      connectorId,
      connectorName: display_name,
      connectorType: { '.tag': type },
      displayName: t('browser_history_filter_title'),
      connectorIconUrl: globe.lightUrl,
      icon: globe,
      platform: null,
    },
    fileTypeInfo: {
      id,
      displayName: display_name,
      icon: connector ? toIconUrls(connector) : pageIconOf(url),
    },
    summarizable: { '.tag': 'not_summarizable' },
  };
}

function toIconUrls({ branding = {} }: ConnectorRecord): IconUrls {
  const { icon_src = '', icon_dark_src = icon_src } = branding;
  const { png_icon_src = '', png_icon_dark_src = png_icon_src } = branding;
  return {
    lightUrl: icon_src,
    darkUrl: icon_dark_src,
    lightPngUrl: png_icon_src,
    darkPngUrl: png_icon_dark_src,
  };
}

function pageIconOf(url: string): IconUrls {
  const icon = getLinkFaviconUrl(url);
  return { lightUrl: icon, darkUrl: icon };
}

/** An id that is the same for all addresses of one document. Indexes know a page by it. */
export function pageId(url: string): string {
  return nameBasedId(canonicalizeUrl(url), 'd0b5c3f6-7c4e-4c8e-9a58-2f1f5f6f3b7a');
}
