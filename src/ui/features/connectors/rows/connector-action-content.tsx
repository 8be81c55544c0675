/*
 * Chooses the controls at the end of a row from its props: an extension is looked at first, then
 * the administrators' view, the list of accounts, the loading sign, the connect button and last a
 * single connection. The outer component keeps one labelled group around whatever is chosen, holds
 * on to the keyboard focus, and starts a connect request that was waiting for this app. Clicks go
 * to the callbacks in the props, which do the actual work.
 */
import { useEffect, useRef } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Button } from '#ui/design/button/button.tsx';
import { External, Plus } from '#ui/design/icons/glyphs.ts';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { allowsMultipleConnections, useCanAddAccountOfType } from '../model/account-rules.ts';
import { getConnectionInfo, needsReconnecting, typeOfEntry } from '../model/connection-info.ts';
import {
  ConnectedSign,
  ErrorButton,
  RoundButton,
  StatusSign,
  UpgradeSign,
} from './action-signs.tsx';
import { AdminConnectorActionContent } from './admin-connector-action-content.tsx';
import { ConnectingSign } from './connecting-sign.tsx';
import { ConnectionActionsMenu } from './connection-actions-menu.tsx';
import { ConnectorAccountsMenu } from './connector-accounts-menu.tsx';
import { usePendingConnectRequest } from './pending-connect-request.ts';
import type { ConnectorRowProps } from './row-props.ts';
import * as styles from './rows.css.ts';
import { useKeptFocus } from './use-kept-focus.ts';

const log = tagged('ConnectorActionContent');

/** At the end of an app's row: what can be done with it now. */
export function ConnectorActionContent(props: ConnectorRowProps) {
  // Stands above the choice of controls, so a waiting request starts whichever of them the row
  // shows.
  useAutoConnect(props);
  const { webExtension, connection, connector } = props;
  // Fields of the connection win over those of the catalogue. Either may be absent, as spreading
  // undefined adds nothing.
  const branding = { ...connector?.branding, ...connection?.branding };
  const entry = webExtension ?? connector ?? connection;
  // The type stays the same when an app gets connected, unlike its place in the lists. A row
  // mounted anew elsewhere can so take the focus back.
  const keptFocus = useKeptFocus((entry && typeOfEntry(entry)) ?? webExtension?.id ?? '');
  return (
    // biome-ignore lint/a11y/useSemanticElements: it only names the app, whose buttons others have as well
    <span
      role="group"
      aria-label={webExtension?.label ?? branding.display_name}
      className={styles.actions}
      {...keptFocus}
    >
      <Actions {...props} />
    </span>
  );
}

function Actions(props: ConnectorRowProps) {
  const { connector, connection, webExtension, connectionsForType = [], isHovered = false } = props;
  const { onConnect, onMenuClose } = props;
  const { t } = useTranslation();
  // Both hooks run before the first return, because React needs the same hooks in the same order
  // on each render.
  const canAddAccountOfType = useCanAddAccountOfType();
  if (webExtension) return <ExtensionActions {...props} webExtension={webExtension} />;
  if (!connector) return null;
  if (props.isAdminConnector) return <AdminConnectorActionContent {...props} />;
  const type = typeOfEntry(connector) ?? '';
  const canAddAccount = canAddAccountOfType(type);
  // Where an account can be added, one connection is enough for the menu; where it can't, it takes
  // two of a type that allows several. With no connection at all the row goes on to the connect
  // button.
  const hasAccountList =
    canAddAccount || (allowsMultipleConnections(type) && connectionsForType.length > 1);
  if (hasAccountList && connectionsForType.length > 0) {
    return (
      <ConnectorAccountsMenu
        connections={connectionsForType}
        connector={connector}
        individualConnector={props.individualConnector}
        isHovered={isHovered}
        canAddAccount={canAddAccount}
        onConnect={onConnect}
        onReconnect={props.onReconnect}
        onDisconnect={props.onDisconnect}
        onMenuClose={onMenuClose}
      />
    );
  }
  // Comes after the list of accounts, which therefore stays usable while another is being added,
  // and before the connect button, which can't be pressed twice that way.
  if (props.isLoading) return <ConnectingSign connector={connector} />;
  if (!connection) {
    return (
      <RoundButton label={t('connect')} sign={Plus} onClick={() => void onConnect(connector)} />
    );
  }
  return <ConnectionActions {...props} connector={connector} connection={connection} />;
}

function ExtensionActions({
  webExtension,
  isLoading = false,
  isHovered = false,
  onConnect,
  onDisconnect,
  onMenuClose,
}: ConnectorRowProps & Required<Pick<ConnectorRowProps, 'webExtension'>>) {
  const { t } = useTranslation();
  if (isLoading) return <Spinner size="small" aria-valuetext={t('loading')} />;
  if (!webExtension) return null;
  if (!webExtension.connected) {
    // On the desktop only the label and the sign differ; the click goes to the same callback.
    const isDesktop = getEnvironmentContext()?.surface === 'desktop';
    return (
      <RoundButton
        label={isDesktop ? t('connector_browser_extension_open') : t('connect')}
        sign={isDesktop ? External : Plus}
        onClick={() => void onConnect(webExtension)}
      />
    );
  }
  // Sign and menu take turns: the sign goes when the pointer comes. The menu stays mounted even
  // while quiet, so the keyboard can reach it.
  return (
    <>
      {!isHovered && <ConnectedSign />}
      <ConnectionActionsMenu
        key="menu"
        isQuiet={!isHovered}
        label={webExtension.label}
        isFederatedConnector={false}
        onDisconnect={() => onDisconnect(webExtension)}
        onMenuClose={onMenuClose}
      />
    </>
  );
}

/** Of the user's own connection. */
function ConnectionActions({
  connector,
  connection,
  variant = 'compact',
  isHovered = false,
  onReconnect,
  onDisconnect,
  onMenuClose,
}: ConnectorRowProps & {
  connector: NonNullable<ConnectorRowProps['connector']>;
  connection: NonNullable<ConnectorRowProps['connection']>;
}) {
  const { t } = useTranslation();
  const info = getConnectionInfo(connection);
  const isBroken = needsReconnecting(info);
  // A broken connection is never offered as an upgrade, since reconnecting comes first. Nor is one
  // of the team, which is not the user's to authorize.
  const canUpgrade =
    info.upgradeAvailable && !info.isFederatedConnector && !info.teamConnector && !isBroken;
  // Repairs, upgrades and a click on the connected sign all take this one way.
  const reconnect = () => onReconnect(connection, connector);
  const isCompact = variant === 'compact';
  // In a compact row the error button stands alone, without a menu. A full row goes on and shows a
  // button with text beside the menu.
  if (isBroken && isCompact) return <ErrorButton onClick={reconnect} />;

  const upgradeLabel = t('connector_status_upgrade_available');
  // Healthy without a pointer gives the sign and a quiet menu; with a pointer, the menu alone. An
  // upgrade shows its button and the menu at all times, and no sign.
  const isMenuShown = isHovered || canUpgrade;
  return (
    <>
      {isBroken && (
        <Button variant="primary" onClick={reconnect}>
          {t('reconnect')}
        </Button>
      )}
      {canUpgrade &&
        (isCompact ? (
          <RoundButton
            variant="primary"
            label={upgradeLabel}
            sign={UpgradeSign}
            onClick={reconnect}
          />
        ) : (
          <Button variant="primary" onClick={reconnect}>
            {upgradeLabel}
          </Button>
        ))}
      {!isMenuShown &&
        (isBroken ? (
          <StatusSign tone="alert" label={t('connector_status_error')} />
        ) : (
          <ConnectedSign onClick={reconnect} />
        ))}
      <ConnectionActionsMenu
        key="menu"
        isQuiet={!isMenuShown}
        label={info.label ?? ''}
        isFederatedConnector={info.isFederatedConnector}
        onDisconnect={() => onDisconnect(connection)}
        onMenuClose={onMenuClose}
      />
    </>
  );
}

/** Begins to connect the app that the user was sent here for, once. */
function useAutoConnect({ connector, webExtension, onConnect }: ConnectorRowProps) {
  const { connect, removeConnect } = usePendingConnectRequest();
  // A ref, as the mark must hold at once and needs no new render. It stops a second start when the
  // effect runs again, say for a new onConnect, while the first is under way.
  const hasBegun = useRef(false);
  const type = connector?.id_attrs?.type;
  // Without the check for undefined, a row with no type would match when nothing is requested.
  const isWanted = connect !== undefined && connect === type && !webExtension;
  useEffect(() => {
    if (!isWanted || !connector || hasBegun.current) return;
    hasBegun.current = true;
    // A fulfilled promise clears the request, so a row mounted later doesn't begin again; the ref
    // would not survive that. After a rejection the request stays and the mark is lifted, but that
    // alone causes no new attempt: the effect must run again first.
    onConnect(connector).then(removeConnect, (error: unknown) => {
      hasBegun.current = false;
      log.errorRemoteNoPii('Auto-connect failed', error);
    });
  }, [isWanted, connector, onConnect, removeConnect]);
}
