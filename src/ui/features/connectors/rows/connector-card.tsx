/*
 * Lays out one app as a card, with icon, name and status on the left and its actions on the right.
 * Whether the card is focused lives with the parent, and the card reports pointer events to it and
 * hands the answer down as isHovered.
 */
import { typeOfEntry } from '../model/connection-info.ts';
import { AppIcon } from '../parts/app-icon.tsx';
import { ConnectorActionContent } from './connector-action-content.tsx';
import { ConnectorStatusSubtext } from './connector-status-subtext.tsx';
import type { ConnectorRowProps } from './row-props.ts';
import * as styles from './rows.css.ts';

/**
 * The two props left out are set by the card itself: always compact, and hovered when focused.
 */
export interface ConnectorCardProps extends Omit<ConnectorRowProps, 'variant' | 'isHovered'> {
  /** The pointer is over the card. Whoever shows several knows of which. */
  isFocused: boolean;
  /**
   * Gets false when the menu closes, too, even if the pointer is still over the card.
   */
  setIsFocused: (isFocused: boolean) => void;
}

/** One app as a card. */
export function ConnectorCard({ isFocused, setIsFocused, ...props }: ConnectorCardProps) {
  if (!props.webExtension && !props.connection && !props.connector) return null;
  // False becomes undefined for the data attributes, so React leaves them out. The styles ask only
  // whether they are present, and "false" would count as that.
  return (
    <div
      className={styles.card}
      data-focused={isFocused || undefined}
      data-admin={props.isAdminConnector || undefined}
      onPointerEnter={() => setIsFocused(true)}
      onPointerLeave={() => setIsFocused(false)}
    >
      <ConnectorLabel {...props} />
      <ConnectorActionContent
        {...props}
        variant="compact"
        isHovered={isFocused}
        onMenuClose={() => setIsFocused(false)}
      />
    </div>
  );
}

/** Icon, name and status. */
export function ConnectorLabel({
  webExtension,
  connection,
  connector,
  connectionsForType,
}: Pick<ConnectorRowProps, 'webExtension' | 'connection' | 'connector' | 'connectionsForType'>) {
  // The connection decides the type and overrides the branding field by field.
  const record = connection ?? connector;
  const branding = { ...connector?.branding, ...connection?.branding };
  return (
    <>
      <span className={styles.icon}>
        {webExtension ? (
          webExtension.icon
        ) : (
          <AppIcon type={record && typeOfEntry(record)} branding={branding} size={20} />
        )}
      </span>
      <span className={styles.text}>
        <span className={styles.name}>{webExtension?.label ?? branding.display_name}</span>
        <ConnectorStatusSubtext
          webExtension={webExtension}
          connection={connection}
          connector={connector}
          connectionsForType={connectionsForType}
        />
      </span>
    </>
  );
}
