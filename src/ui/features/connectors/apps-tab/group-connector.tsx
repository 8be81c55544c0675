/*
 * Shows a suite of apps that is connected as one, either as a card or as a list row. Both take
 * their state and their handler from useGroupConnection and give them to the same button and
 * prompt. While the suite is not connected the whole surface can be pressed; once it is, the
 * handler is removed and a sign replaces the button.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import type { ConnectorGroup } from '../groups/connector-groups.tsx';
import { GroupConnectPrompt } from '../groups/group-connect-prompt.tsx';
import { useGroupConnection } from '../groups/use-group-connection.ts';
import { ConnectedSign } from '../rows/action-signs.tsx';
import * as rowStyles from '../rows/rows.css.ts';
import * as styles from './apps-tab.css.ts';

/**
 * Made once outside the components, so the hook gets the same object on every render.
 */
const options = { eventProps: { featureLine: 'settings' } } as const;

type GroupConnection = ReturnType<typeof useGroupConnection>;

/** A suite as a card. */
export function GroupConnectorCard({ group }: { group: ConnectorGroup }) {
  const connection = useGroupConnection(group, options);
  const Logo = group.logo;
  // The prompt stands beside the card and not in it: React passes clicks up the component tree,
  // even out of a portal, so a press in a nested prompt would call handleConnect again.
  return (
    <>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: more room to hit the button inside */}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: the button has them */}
      <div
        className={styles.suite}
        data-testid="connector-card"
        data-connected={connection.isConnected || undefined}
        onClick={connection.isConnected ? undefined : connection.handleConnect}
      >
        <Logo size={28} />
        <b className={styles.suiteName}>{group.title}</b>
        <span className={styles.suiteText}>{group.description}</span>
        <GroupConnectButton {...connection} />
      </div>
      <GroupConnectPrompt group={group} connection={connection} />
    </>
  );
}

/** The same as a row. */
export function GroupConnectorListItem({ group }: { group: ConnectorGroup }) {
  const connection = useGroupConnection(group, options);
  const [isHovered, setHovered] = useState(false);
  const Logo = group.logo;
  // The prompt is kept outside the row for the same reason as with the card. The hover attribute
  // is undefined rather than false, since the style asks only whether it is there.
  return (
    <>
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: the button has them */}
      <li
        className={joinClasses(rowStyles.row, styles.row)}
        data-testid={`GroupConnectorListItem-${group.groupId}`}
        data-hovered={isHovered || undefined}
        onPointerEnter={() => setHovered(true)}
        onPointerLeave={() => setHovered(false)}
        onClick={connection.isConnected ? undefined : connection.handleConnect}
      >
        <span className={rowStyles.icon}>
          <Logo size={20} />
        </span>
        <span className={rowStyles.text}>
          <b className={rowStyles.name}>{group.title}</b>
          <span className={rowStyles.status}>{group.description}</span>
        </span>
        <GroupConnectButton {...connection} />
      </li>
      <GroupConnectPrompt group={group} connection={connection} />
    </>
  );
}

function GroupConnectButton({ isConnected, isLoading, handleConnect }: GroupConnection) {
  const { t } = useTranslation();
  if (isConnected) return <ConnectedSign />;
  return (
    <Button
      variant="primary"
      isLoading={isLoading}
      onClick={(event) => {
        // The surface around the button has the same handler. Without this, one press would call
        // handleConnect twice.
        event.stopPropagation();
        handleConnect();
      }}
    >
      {t('connect')}
    </Button>
  );
}
