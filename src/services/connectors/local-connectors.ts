/*
 * Describes the sources on this machine in the same shapes as connected apps, so that filters and
 * results can treat both alike. Records serve as connectors, and the infos made by `createInfo` go
 * with results.
 */
import type { ConnectorRecord } from '#api/records/connection.ts';
import type { ConnectorInfo } from '#api/search-result.ts';
import { t } from '#i18n/i18n.ts';

/**
 * Used for both the connector record and the info of a local file, so the ids of the two agree.
 */
const localFileId = 'vesk_desktop_local_file';
const applicationsId = 'vesk_desktop_applications';
/**
 * Has to stay above `localConnectorInfos`, which calls `createInfo` while the module loads and so
 * needs this default already.
 */
const other = { '.tag': 'other' } as const;

/** Stands for the files of this machine among the filters, in the language of the moment. */
export function getLocalFileConnector(): ConnectorRecord {
  return {
    id_attrs: { platform: other, id: localFileId, type: localFileId },
    branding: {
      display_name: t('local_file_filter_display_name'),
      icon_src: 'desktop_local_file',
    },
    details: { supports_upstream: false },
  };
}

export const desktopApplicationsConnector: ConnectorRecord = {
  id_attrs: { platform: other, id: applicationsId },
  branding: { display_name: 'Application' },
};

/** What results of this machine say of where they come from. */
export const localConnectorInfos = {
  localFile: createInfo(localFileId, 'Local file'),
  recentFile: createInfo('vesk_desktop_recent_files', 'Recent file'),
  application: createInfo(applicationsId, 'Application'),
  chatApplication: createInfo('slack', 'Slack', { '.tag': 'slack' }),
} as const;

/**
 * The id also serves as `connectorName`. A given `connectorType` doesn't change the platform,
 * which stays 'other' even for Slack.
 */
function createInfo(
  id: string,
  displayName: string,
  connectorType: ConnectorInfo['connectorType'] = other,
): ConnectorInfo {
  return {
    connectorId: id,
    connectorType,
    connectorName: id,
    displayName,
    connectorIconUrl: '',
    platform: other,
  };
}
