/*
 * Turns a list of connections into one dropdown: each connection gives a section with a title row
 * and the actions open to it, and a last section can add another account. Choosing to disconnect
 * only stores the connection in state, which opens the dialog; its confirmation is what calls
 * onDisconnect. The button that opens the menu doubles as a status sign for the whole list.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Check } from '#ui/design/icons/component-glyphs.ts';
import { More, Plus, Warning } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { DropdownMenu, type DropdownMenuItem } from '#ui/design/menu/dropdown-menu.tsx';
import { getConnectionInfo, needsReconnecting } from '../model/connection-info.ts';
import type { Connector, ConnectorConnection } from '../model/connector-records.ts';
import { ConnectingSign } from './connecting-sign.tsx';
import { DisconnectDialog } from './disconnect-dialog.tsx';
import type { ConnectorRowProps } from './row-props.ts';

export interface ConnectorAccountsMenuProps
  extends Pick<
    ConnectorRowProps,
    | 'individualConnector'
    | 'isHovered'
    | 'onConnect'
    | 'onReconnect'
    | 'onDisconnect'
    | 'onMenuClose'
  > {
  connections: readonly ConnectorConnection[];
  connector: Connector;
  canAddAccount: boolean;
}

/** All accounts at one app, each with what can be done with it, and a way to add one. */
export function ConnectorAccountsMenu({
  connections,
  connector,
  individualConnector,
  isHovered = false,
  canAddAccount,
  onConnect,
  onReconnect,
  onDisconnect,
  onMenuClose,
}: ConnectorAccountsMenuProps) {
  const { t } = useTranslation();
  // The connection whose removal waits for an answer; undefined keeps the dialog closed. The
  // dialog closes before it reports the confirmation, which works because its handler still holds
  // the value of the render it came from.
  const [leaving, setLeaving] = useState<ConnectorConnection>();
  const isBroken = connections.some((it) => needsReconnecting(getConnectionInfo(it)));
  const accounts = connections.map((connection, index): DropdownMenuItem[] => {
    const info = getConnectionInfo(connection);
    // An empty identifier falls back to the label as well, which ?? would not do.
    const name = connection.metadata?.display_identifier || info.label;
    // A healthy account of the user's own gets two rows, a broken one three. One of the team gets
    // its title row alone, broken or not.
    return [
      {
        key: `account-${index}`,
        title: name,
        subtitle: needsReconnecting(info)
          ? t('connector_status_error')
          : info.teamConnector && info.connectionOwner,
      },
      ...(needsReconnecting(info) && !info.teamConnector
        ? [
            {
              key: `reconnect-${index}`,
              title: t('reconnect'),
              onClick: () => onReconnect(connection, connector),
            },
          ]
        : []),
      ...(info.teamConnector
        ? []
        : [
            {
              key: `disconnect-${index}`,
              title: t('disconnect'),
              tone: 'destructive' as const,
              onClick: () => setLeaving(connection),
            },
          ]),
    ];
  });
  const add: DropdownMenuItem[] = [
    {
      key: 'add',
      title: t('add_account'),
      leftAccessory: <UIIcon src={Plus} />,
      // The individual app goes first, so that a new account becomes the user's own where the team
      // has its own app.
      onClick: () => void onConnect(individualConnector ?? connector),
    },
  ];
  // One broken account among many is enough for the warning.
  const sign = isBroken ? Warning : Check;
  return (
    <>
      {connector.loading && <ConnectingSign connector={connector} />}
      <DropdownMenu
        anchor={
          <IconButton variant="borderless" aria-label={t('manage_accounts')}>
            <UIIcon src={isHovered ? More : sign} />
          </IconButton>
        }
        onToggle={(isOpen) => !isOpen && onMenuClose?.()}
        config={{ sections: canAddAccount ? [...accounts, add] : accounts }}
      />
      <DisconnectDialog
        isOpen={leaving !== undefined}
        appName={connector.branding?.display_name ?? ''}
        userEmail={leaving?.metadata?.display_identifier}
        action={t('disconnect')}
        onDisconnect={() => leaving && onDisconnect(leaving)}
        onClose={() => setLeaving(undefined)}
      />
    </>
  );
}
