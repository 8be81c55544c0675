/*
 * Draws the rows of single apps: ConnectorListItem for the usual ones, TroubledConnectionItem for
 * those with a banner. In the first, hovering is state that the row shares with its action
 * content, and a press anywhere outside a button connects the app if findUnconnected returns
 * something to connect. The second leaves connecting to the banner it is given and offers only the
 * menu itself.
 */
import { type MouseEvent, type ReactNode, useState } from 'react';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { typeOfConnection } from '../model/connection-states.ts';
import type { ConnectorConnection } from '../model/connector-records.ts';
import { AppIcon } from '../parts/app-icon.tsx';
import { ConnectionActionsMenu } from '../rows/connection-actions-menu.tsx';
import { ConnectorActionContent } from '../rows/connector-action-content.tsx';
import { ConnectorLabel } from '../rows/connector-card.tsx';
import type { ConnectorRowProps } from '../rows/row-props.ts';
import * as rowStyles from '../rows/rows.css.ts';
import * as styles from './apps-tab.css.ts';

export interface ConnectorListItemProps extends Omit<ConnectorRowProps, 'variant' | 'isHovered'> {
  isFederatedConnector?: boolean;
}

/** One app in the settings. */
export function ConnectorListItem({
  isFederatedConnector = false,
  ...props
}: ConnectorListItemProps) {
  // Kept as state because the action content needs it too. Closing a menu also clears it, as the
  // pointer may be elsewhere by then.
  const [isHovered, setHovered] = useState(false);
  if (!props.webExtension && !props.connection && !props.connector) return null;
  // Such a row does not light up under the pointer, though its content still learns of the
  // hovering.
  const isQuiet = props.isAdminConnector && !isFederatedConnector;
  const unconnected = findUnconnected(props);
  const connect = ({ target, currentTarget }: MouseEvent) => {
    // React passes events up through portals, so a press in a dialog or menu opened from this row
    // arrives here too. Only the DOM tells whether it was inside the row.
    const isInRow = target instanceof Element && currentTarget.contains(target);
    // A press on a button is left to that button, or it would be handled twice.
    if (unconnected && isInRow && !target.closest('button')) void props.onConnect(unconnected);
  };
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: more room to hit the button inside, which has them
    <li
      className={joinClasses(rowStyles.row, styles.row)}
      data-hovered={(isHovered && !isQuiet) || undefined}
      onPointerEnter={() => setHovered(true)}
      onPointerLeave={() => setHovered(false)}
      onClick={connect}
    >
      <ConnectorLabel {...props} />
      <ConnectorActionContent
        {...props}
        variant="full"
        isHovered={isHovered}
        onMenuClose={() => setHovered(false)}
      />
    </li>
  );
}

/** What the one button of the row would connect. */
function findUnconnected(props: ConnectorListItemProps) {
  const { connector, connection, webExtension, connectionsForType = [] } = props;
  // Nothing may be connected while the row is loading or when an admin manages the app.
  if (props.isLoading || props.isAdminConnector) return undefined;
  // An extension is judged by its own flag alone, before connections are looked at.
  if (webExtension) return webExtension.connected ? undefined : webExtension;
  // One connection of the type is enough: with connectionsForType of length 1 and no connection of
  // its own, the row still does nothing when pressed.
  return connection || connectionsForType.length > 0 ? undefined : connector;
}

/** A connection that needs its owner. The banner says why, and has the one button for it. */
export function TroubledConnectionItem({
  connection,
  banner,
  isFederatedConnector,
  onDisconnect,
}: {
  connection: ConnectorConnection;
  banner: ReactNode;
  isFederatedConnector: boolean;
  onDisconnect: ConnectorRowProps['onDisconnect'];
}) {
  const name = connection.branding?.display_name ?? '';
  // The banner must be a direct child here, because its parts take their places in the grid of
  // this row.
  return (
    <li className={styles.rowWithBanner}>
      <span className={joinClasses(rowStyles.icon, styles.bannerIcon)}>
        <AppIcon type={typeOfConnection(connection)} branding={connection.branding} size={20} />
      </span>
      <span className={joinClasses(rowStyles.name, styles.bannerName)}>{name}</span>
      {banner}
      <span className={styles.bannerMenu}>
        <ConnectionActionsMenu
          label={name}
          isFederatedConnector={isFederatedConnector}
          onDisconnect={() => onDisconnect(connection)}
        />
      </span>
    </li>
  );
}
