import { t } from '#i18n/i18n.ts';
import { getConnectorRegistryEntry, UNKNOWN_PROVIDER_ID } from './connector-registry.ts';

interface NamedConnector {
  displayName?: string | null | undefined;
  connectorName?: string | null | undefined;
}

/** Empty for an app without a name. */
export function getConnectorInfoDisplayName(info: NamedConnector | null | undefined): string {
  if (info?.displayName) return info.displayName;
  const { displayName } = getConnectorRegistryEntry(info?.connectorName ?? '');
  return displayName === UNKNOWN_PROVIDER_ID ? '' : displayName;
}

/** The app that a result comes from, or the site of a page that was visited. */
export function getResultConnectorDisplayName(result: {
  recordType?: { '.tag': string } | null | undefined;
  brandedSiteInfo?: { name?: string } | undefined;
  connectorInfo?: NamedConnector | null | undefined;
}): string {
  const brandedSiteName = result.brandedSiteInfo?.name;
  return result.recordType?.['.tag'] === 'browser_tab' && brandedSiteName
    ? t('browser_history_branded_connector_name', { brandedSiteName })
    : getConnectorInfoDisplayName(result.connectorInfo);
}

/** Such as "google-drive" of "Google Drive". */
export function toConnectorSlug(name: string): string {
  return name.replaceAll(' ', '-').replaceAll('*', '').replace('custom.', '').toLowerCase();
}
