/*
 * Lays out apps as rows in a grid, where an entry is either an existing connection or a connector
 * that can still be connected. That difference decides what a row shows and which of the two
 * actions passed in can take effect.
 */
import {
  AppIcon,
  getConnectionInfo,
  getConnectorDescription,
  isConnectorConnection,
  typeOfEntry,
  type useRowActions,
} from '#ui/features/connectors/entry.ts';
import * as styles from './apps.css.ts';
import { OnboardingConnectionRow } from './onboarding-connection-row.tsx';
import type { AppEntry } from './use-apps.ts';

export interface ConnectorTileGridProps {
  apps: readonly AppEntry[];
  /** What connects and disconnects. Its prompts have to stand beside the grid. */
  actions: Pick<ReturnType<typeof useRowActions>, 'onConnect' | 'onDisconnect'>;
}

/** Apps beside each other, each with what can be found in it. */
export function ConnectorTileGrid({ apps, actions }: ConnectorTileGridProps) {
  return (
    <div className={styles.grid}>
      {apps.map((entry) => {
        const type = typeOfEntry(entry) ?? '';
        const connection = isConnectorConnection(entry) ? entry : undefined;
        // Only a connection can be the team's. For a mere connector this is false, which does no
        // harm, as its row isn't connected and its onDisconnect does nothing.
        const isOfTeam = connection !== undefined && getConnectionInfo(connection).teamConnector;
        // The connection's id comes first as key, so two connections of the same type stay apart;
        // a connector falls back to its type.
        return (
          <OnboardingConnectionRow
            key={connection?.id_attributes?.id ?? type}
            type={type}
            name={entry.branding?.display_name ?? ''}
            description={getConnectorDescription(entry)}
            icon={<AppIcon type={type} branding={entry.branding} size={24} />}
            isConnected={connection !== undefined}
            canDisconnect={!isOfTeam}
            isLoading={entry.loading === true}
            onConnect={() => {
              // The check keeps a connected entry from being connected again and narrows the type
              // to what onConnect takes. The result isn't waited for.
              if (!isConnectorConnection(entry)) void actions.onConnect(entry);
            }}
            onDisconnect={() => connection && actions.onDisconnect(connection)}
          />
        );
      })}
    </div>
  );
}
