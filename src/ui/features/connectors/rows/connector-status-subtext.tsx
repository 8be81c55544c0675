/*
 * Picks the line below an app's name by precedence: the text of an extension, a summary of several
 * accounts, the state and owner of one connection, or the description from the catalogue. Each
 * piece is wrapped in an Item, and the styles put a dot between neighbours. In both the summary
 * and the single state, a connection that needs reconnecting hides a running sync.
 */
import { RefreshCw } from 'lucide-react';
import type { ReactNode } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { Warning } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { allowsMultipleConnections, useCanAddAccountOfType } from '../model/account-rules.ts';
import {
  getConnectionInfo,
  getConnectorDescription,
  needsReconnecting,
  typeOfEntry,
} from '../model/connection-info.ts';
import type { ConnectorConnection } from '../model/connector-records.ts';
import type { ConnectorRowProps } from './row-props.ts';
import * as styles from './rows.css.ts';
import { formatSyncedAgo } from './synced-ago.ts';

/**
 * Made once for the module, so each render gets the same component.
 */
const SyncSign = createGlyph(RefreshCw);

/** Below the name of an app: how it stands, or what can be found there. */
export function ConnectorStatusSubtext({
  connector,
  connection,
  webExtension,
  connectionsForType = [],
}: Pick<ConnectorRowProps, 'connector' | 'connection' | 'webExtension' | 'connectionsForType'>) {
  const canAddAccountOfType = useCanAddAccountOfType();
  const entry = connector ?? connection;
  const type = (entry && typeOfEntry(entry)) ?? '';
  // Allows a summary but doesn't suffice for it: a single account is still described by its own
  // state and owner below.
  const hasAccountList = canAddAccountOfType(type) || allowsMultipleConnections(type);
  let items: ReactNode;
  // The order matters, as a row often has both a connector and a connection; the description is
  // left for apps not yet connected.
  if (webExtension) items = <Item>{webExtension.description}</Item>;
  else if (hasAccountList && connectionsForType.length > 1) {
    items = <AccountItems connections={connectionsForType} />;
  } else if (connection) {
    items = (
      <>
        <ConnectionState connection={connection} />
        <ConnectionOwner connection={connection} />
      </>
    );
  } else if (connector) items = <Item>{getConnectorDescription(connector)}</Item>;
  // An element counts as something even if it later renders nothing, so null comes only where no
  // branch has matched.
  return items ? <span className={styles.status}>{items}</span> : null;
}

function Item({
  tone,
  tooltip,
  children,
}: {
  tone?: 'alert' | undefined;
  tooltip?: ReactNode;
  children: ReactNode;
}) {
  const item = (
    <span className={styles.statusItem} data-tone={tone}>
      {children}
    </span>
  );
  // Without a tooltip the bare span is returned, with no wrapper around it.
  return tooltip ? <Tooltip title={tooltip}>{item}</Tooltip> : item;
}

function AccountItems({ connections }: { connections: readonly ConnectorConnection[] }) {
  const { t } = useTranslation();
  const infos = connections.map((connection) => getConnectionInfo(connection));
  // With three accounts, one broken and two syncing, the line shows the error with a count of 1 in
  // its tooltip and doesn't mention the sync.
  const broken = infos.filter(needsReconnecting).length;
  const syncing = infos.filter(({ isSyncInProgress }) => isSyncInProgress).length;
  // A string stays whole in flatMap and an empty array vanishes, so accounts without any name are
  // left out. Of three accounts with one nameless, the tooltip lists two while the count still
  // says three.
  const names = connections.flatMap(
    ({ metadata, branding }) => metadata?.display_identifier || branding?.display_name || [],
  );
  // The comparison with 0 yields false, which React doesn't render; a bare count would print a 0.
  return (
    <>
      {broken > 0 ? (
        <Item
          tone="alert"
          tooltip={t('connector_status_tooltip_needs_reconnecting', { count: broken })}
        >
          <UIIcon src={Warning} width={12} className={styles.statusSign} />
          {t('connector_status_error')}
        </Item>
      ) : (
        syncing > 0 && (
          <Item tooltip={t('connector_status_tooltip_syncing', { count: syncing })}>
            <UIIcon src={SyncSign} width={12} className={styles.statusSign} />
            {t('connector_status_syncing')}
          </Item>
        )
      )}
      <Item
        tooltip={
          <ul className={styles.accounts} aria-label={t('connected_accounts')}>
            {names.map((name, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: two accounts may have one name
              <li key={index}>{name}</li>
            ))}
          </ul>
        }
      >
        {t('connector_account_count', { count: connections.length })}
      </Item>
    </>
  );
}

function ConnectionState({ connection }: { connection: ConnectorConnection }) {
  const { t } = useTranslation();
  const info = getConnectionInfo(connection);
  // Expiry only chooses the wording here; whether there is a problem at all has been decided by
  // needsReconnecting.
  if (needsReconnecting(info)) {
    return (
      <Item tone="alert">
        <UIIcon src={Warning} width={12} className={styles.statusSign} />
        {info.isExpired ? t('connector_status_expired') : t('connector_status_error')}
      </Item>
    );
  }
  if (info.isSyncInProgress) {
    return (
      <Item>
        <UIIcon src={SyncSign} width={12} className={styles.statusSign} />
        {t('connector_status_syncing')}
      </Item>
    );
  }
  // An empty time reads "Synced" without an age.
  const time = connection.sync_status?.sync_progress?.last_successful_sync_time;
  return <Item>{formatSyncedAgo(time)}</Item>;
}

function ConnectionOwner({ connection }: { connection: ConnectorConnection }) {
  const { connectionOwner, federatedConnectorOwners } = getConnectionInfo(connection);
  // Owners of a federated connector replace the single owner rather than join it.
  const owners = federatedConnectorOwners.length ? federatedConnectorOwners : [connectionOwner];
  const text = owners.filter(Boolean).join(', ');
  // An empty Item would still be an element, and the state before it would end in a dot with
  // nothing after it.
  return text ? <Item>{text}</Item> : null;
}
