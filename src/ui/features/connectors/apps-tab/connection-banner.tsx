/*
 * Decides whether a connection needs something from its owner and shows that as a text with one
 * main button. getConnectionNeed makes the choice from the record alone; ConnectionBanner then
 * leaves out what the user has dismissed and passes the press on to its parent. Dismissals are
 * kept in the settings under the id of the connection, and the banner goes once the settings store
 * reports the new value. A missing record is logged and shows nothing.
 */
import { useEffect } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { Warning } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { useGiveUp } from '../connect/browser-sign-ins.ts';
import { getConnectionInfo, needsReconnecting } from '../model/connection-info.ts';
import { typeOfConnection } from '../model/connection-states.ts';
import type { Connector, ConnectorConnection } from '../model/connector-records.ts';
import { UpgradeSign } from '../rows/action-signs.tsx';
import { useKeptFocus } from '../rows/use-kept-focus.ts';
import * as styles from './apps-tab.css.ts';

const log = tagged('ConnectionBanner');

/**
 * Both records may be undefined, so that a caller can pass the result of a lookup as it is; the
 * callbacks run only when both are there.
 */
export interface ConnectionBannerProps {
  connection: ConnectorConnection | undefined;
  connector: Connector | undefined;
  onReconnect: (connection: ConnectorConnection, connector: Connector) => void;
  onConnect: (connector: Connector) => void;
  isAdminConnector?: boolean;
}

/** What a connection needs from its owner. */
export type ConnectionNeed = 'reconnect' | 'upgrade' | 'private-account';

/** Undefined when all is well, or when the user can't do anything. */
export function getConnectionNeed(
  connection: ConnectorConnection,
  isAdminConnector = false,
): { need: ConnectionNeed; canBeDismissed: boolean } | undefined {
  const info = getConnectionInfo(connection);
  // With an admin connector that is not federated there is nothing for the user to repair, even if
  // it has expired.
  if (isAdminConnector && !info.isFederatedConnector) return undefined;
  const lacksPrivate = info.isFederatedConnector && !info.childConnection;
  // Only an offer can be dismissed. An expired connection with no upgrade and no missing private
  // account keeps its banner until it is reconnected.
  const canBeDismissed = lacksPrivate || info.upgradeAvailable;
  // Reconnecting goes before any offer. Expired with an upgrade available gives need 'reconnect'
  // and canBeDismissed true.
  if (needsReconnecting(info)) return { need: 'reconnect', canBeDismissed };
  if (!canBeDismissed) return undefined;
  return { need: lacksPrivate ? 'private-account' : 'upgrade', canBeDismissed };
}

/** Below the row of a connection that needs its owner. */
export function ConnectionBanner({
  connection,
  connector,
  onReconnect,
  onConnect,
  isAdminConnector = false,
}: ConnectionBannerProps) {
  const { t } = useTranslation();
  const { settings } = useSettings('dismissedUpsellBanners');
  const giveUp = useGiveUp(connector);
  // This and the hooks above must run before the early returns below, since React needs the same
  // hooks in the same order on every render.
  const keptFocus = useKeptFocus((connection && typeOfConnection(connection)) ?? '');
  if (!connection || !connector) {
    return <MissingRecord connection={connection} connector={connector} />;
  }
  const id = connection.id_attributes?.id ?? '';
  const found = getConnectionNeed(connection, isAdminConnector);
  // Goes for every need: a banner closed while it offered an upgrade also stays away when the same
  // connection expires later.
  if (!found || settings?.dismissedUpsellBanners?.[id] === true) return null;
  const { need, canBeDismissed } = found;
  const isAlert = need === 'reconnect';
  const name = { connector: connection.branding?.display_name };
  // One label for each need; a new member of ConnectionNeed needs an entry here.
  const actions = {
    reconnect: t('reconnect'),
    upgrade: t('connector_banner_upgrade_available_action__default'),
    'private-account': t('connector_banner_upgrade_available_action__slack'),
  };
  // A missing private account is a new connection and goes to onConnect, while the other needs go
  // to onReconnect with the existing one. While there is a sign-in to give up, Cancel takes the
  // place of the close button.
  return (
    <div className={styles.banner} role="status" data-tone={isAlert ? 'alert' : 'attention'}>
      <span className={styles.bannerText} data-tone={isAlert ? 'alert' : undefined}>
        <UIIcon src={isAlert ? Warning : UpgradeSign} size="small" className={styles.bannerSign} />
        {isAlert
          ? t('reauthenticate_banner_content', name)
          : t('connector_banner_upgrade_available', name)}
      </span>
      <span className={styles.bannerActions} {...keptFocus}>
        <Button
          variant="primary"
          isLoading={connection.loading === true || connector.loading === true}
          onClick={() =>
            need === 'private-account' ? onConnect(connector) : onReconnect(connection, connector)
          }
        >
          {actions[need]}
        </Button>
        {giveUp ? (
          <Button variant="borderless" onClick={giveUp}>
            {t('cancel')}
          </Button>
        ) : (
          canBeDismissed && (
            <IconButton variant="borderless" aria-label={t('close')} onClick={() => dismiss(id)}>
              <UIIcon src={Close} />
            </IconButton>
          )
        )}
      </span>
    </div>
  );
}

/** For good, and for this connection alone. */
function dismiss(connectionId: string): void {
  // Nothing waits for this. If writing fails, the error is logged and the banner stays.
  getp('settings')
    .setEntry('dismissedUpsellBanners', connectionId, true)
    .catch((error: unknown) => log.warnRemoteNoPii('A banner could not be dismissed', error));
}

function MissingRecord({
  connection,
  connector,
}: Pick<ConnectionBannerProps, 'connection' | 'connector'>) {
  // With both records missing, the connection is the one that is named.
  const missing = connection ? 'connector' : 'connection';
  const connectorType = connection ? typeOfConnection(connection) : connector?.id_attrs?.type;
  // Logged in an effect, so that rendering again with the same values does not log again.
  useEffect(() => {
    log.errorRemoteNoPii(`ConnectionBanner rendered without a ${missing}`, { connectorType });
  }, [missing, connectorType]);
  return null;
}
