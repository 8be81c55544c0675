/*
 * Chooses what a row offers for a connection that administrators manage. The checks run from most
 * to least urgent and the first match wins: initial sync, missing records, upgrade, error, then
 * the healthy states. Only federated connections get the menu for disconnecting, as users have a
 * part of their own in those.
 */
import { useEffect } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { reportLogOnlyError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Plus, Warning } from '#ui/design/icons/glyphs.ts';
import { Toggletip } from '#ui/design/tooltip/toggletip.tsx';
import { getConnectionInfo, needsReconnecting } from '../model/connection-info.ts';
import { ConnectedSign, RoundButton, UpgradeSign } from './action-signs.tsx';
import { ConnectionActionsMenu } from './connection-actions-menu.tsx';
import type { ConnectorRowProps } from './row-props.ts';

const log = tagged('AdminConnectorActionContent');

/** What users can do about a connection that the administrators of their team look after. */
export function AdminConnectorActionContent({
  connection,
  connector,
  individualConnector,
  variant = 'compact',
  isHovered = false,
  canAddIndividualConnection = false,
  onConnect,
  onReconnect,
  onDisconnect,
  onMenuClose,
}: ConnectorRowProps) {
  const { t } = useTranslation();
  const info = connection && getConnectionInfo(connection);
  // Comes before the check for missing records, so a running sync draws nothing and reports
  // nothing. Users who may add a connection of their own go on to the checks below.
  if (info?.isInitialSyncInProgress && !canAddIndividualConnection) return null;
  if (!connection || !connector || !info) return <MissingRecord />;

  // The team's connection exists, but this user has no part of their own under it yet.
  const isWithoutPrivate = info.isFederatedConnector && !connection.descendant;
  if (isWithoutPrivate || info.upgradeAvailable) {
    const label = t('connector_status_upgrade_available');
    // With no private part there is nothing to renew, so the user connects afresh; otherwise the
    // existing connection is renewed.
    const upgrade = () =>
      isWithoutPrivate ? void onConnect(connector) : onReconnect(connection, connector);
    return variant === 'compact' ? (
      <RoundButton variant="primary" label={label} sign={UpgradeSign} onClick={upgrade} />
    ) : (
      <>
        <Button variant="primary" onClick={upgrade}>
          {label}
        </Button>
        <ConnectedSign />
      </>
    );
  }
  // Falsy when adding isn't allowed or there is no connector to add, and React then draws nothing
  // for it.
  const connectOwn = canAddIndividualConnection && individualConnector && (
    <RoundButton
      label={t('connect')}
      sign={Plus}
      onClick={() => void onConnect(individualConnector)}
    />
  );
  // Users can't repair the team's connection themselves, so this explains the error instead of
  // offering to reconnect.
  if (needsReconnecting(info)) {
    return (
      <>
        <Toggletip
          iconButtonSize="medium"
          placement="bottom"
          src={Warning}
          aria-label={t('connector_status_error')}
          title={
            <>
              <b>{t('connector_status_error_admin_connector')}</b>
              <br />
              {t('connector_status_error_subtext_admin_connector')}
            </>
          }
        />
        {connectOwn}
      </>
    );
  }
  // The button for adding takes the place of the check mark, so a healthy connection shows one or
  // the other.
  if (connectOwn && !info.isFederatedConnector) return connectOwn;
  if (!info.isFederatedConnector) return <ConnectedSign />;
  // Hovering swaps the check mark for the menu. The menu stays mounted either way, so its question
  // about disconnecting survives when the pointer leaves the row.
  return (
    <>
      {!isHovered && <ConnectedSign onClick={() => onReconnect(connection, connector)} />}
      <ConnectionActionsMenu
        key="menu"
        isQuiet={!isHovered}
        label={info.label ?? ''}
        isFederatedConnector
        onDisconnect={() => onDisconnect(connection)}
        onMenuClose={onMenuClose}
      />
    </>
  );
}

function MissingRecord() {
  // A component of its own so that the report is made in an effect, once per mount, and not each
  // time the row renders.
  useEffect(() => {
    const message = 'Connection or connector is missing for admin connector';
    log.errorRemoteNoPii(message);
    reportLogOnlyError(new Error(message));
  }, []);
  return null;
}
