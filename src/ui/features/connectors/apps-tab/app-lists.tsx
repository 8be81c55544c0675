/*
 * Sorts the given entries into lists by what the user can do with them. Connections are split into
 * those with an open need, shown with a banner, and the rest; browser extensions go to the
 * connected or the addable apps by their own flag; plain connectors are addable. Details of a
 * connection come from the atoms, not from entries, so they are found even where entries lacks the
 * connector. The row actions and their prompts come from one hook, so the prompts have to be
 * rendered along with the lists.
 */
import { useAtomValue } from 'jotai';
import { type ReactNode, useId } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import type { ConnectorGroup } from '../groups/connector-groups.tsx';
import { getConnectionInfo } from '../model/connection-info.ts';
import {
  connectionsListByTypeAtom,
  connectorsAtom,
  typeOfConnection,
} from '../model/connection-states.ts';
import {
  type Connector,
  type ConnectorConnection,
  type ConnectorEntry,
  isBrowserExtensionEntry,
  isConnectorConnection,
} from '../model/connector-records.ts';
import { sortConnectionsTeamFirst, sortConnectorsByName } from '../model/sort-connectors.ts';
import * as rowStyles from '../rows/rows.css.ts';
import { useRowActions } from '../rows/use-row-actions.tsx';
import * as styles from './apps-tab.css.ts';
import { ConnectionBanner, getConnectionNeed } from './connection-banner.tsx';
import { ConnectorListItem, TroubledConnectionItem } from './connector-list-item.tsx';
import { GroupConnectorCard, GroupConnectorListItem } from './group-connector.tsx';

/**
 * Outside of the component, so that the hook gets the same object in each render.
 */
const actionOptions = { eventProps: { featureLine: 'settings' } } as const;

export interface AppListsProps {
  entries: readonly ConnectorEntry[];
  /** Suites that can be connected at once. */
  groups: readonly ConnectorGroup[];
  /** Apps then stand by how well they fit, and otherwise by name. */
  isSearching: boolean;
}

/** Apps by how urgent they are: those that need their owner, the connected ones, the others. */
export function AppLists({ entries, groups, isSearching }: AppListsProps) {
  const { t } = useTranslation();
  // onConnectPrivate is taken out of the actions because they are spread into the rows: only
  // federated connections and the banners get it, under the name onConnect.
  const { prompts, onConnectPrivate, ...actions } = useRowActions(actionOptions);
  const { data: catalogue } = useAtomValue(connectorsAtom);
  // All accounts of a type, by type, so that a row can know of the other accounts beside its own.
  const accounts = useAtomValue(connectionsListByTypeAtom);
  const { settings } = useSettings('dismissedUpsellBanners');

  const connections = entries.filter(isConnectorConnection);
  // A connection needs its owner when there is something to tell and its banner hasn't been
  // dismissed. Once dismissed, it moves to the connected apps although the need may remain. As
  // long as the settings aren't there, nothing counts as dismissed.
  const needsOwner = (connection: ConnectorConnection) => {
    const id = connection.id_attributes?.id ?? '';
    const isAdminConnector = getConnectionInfo(connection).teamConnector;
    return (
      settings?.dismissedUpsellBanners?.[id] !== true &&
      getConnectionNeed(connection, isAdminConnector) !== undefined
    );
  };
  const troubled = connections.filter(needsOwner);
  // Whatever isn't troubled is healthy, so no connection is lost or shown twice. includes compares
  // references, which works because both lists are filtered from the same array.
  const healthy = connections.filter((connection) => !troubled.includes(connection));
  const extensions = entries.filter(isBrowserExtensionEntry);
  // Being neither of the other two kinds is what makes an entry a connector; the type predicate
  // tells the compiler so.
  const others = entries.filter(
    (entry): entry is Connector => !isConnectorConnection(entry) && !isBrowserExtensionEntry(entry),
  );

  // The catalogue goes first and the connector that the connection carries is the fallback, for
  // types that the catalogue doesn't list.
  const findConnector = (connection: ConnectorConnection): Connector | undefined =>
    catalogue.find(({ id_attrs }) => id_attrs?.type === typeOfConnection(connection)) ??
    connection.connector;

  // Used for healthy connections only; troubled ones get a row with a banner further down.
  const renderConnection = (connection: ConnectorConnection) => {
    const connector = findConnector(connection);
    const { teamConnector, isFederatedConnector } = getConnectionInfo(connection);
    // Only a team connector can lead to an individual one. For others this is false or undefined,
    // never an id.
    const individualId = teamConnector && connector?.auth_details?.federated_connector_id;
    // The check of individualId keeps a missing id from matching a catalogue entry that has no id
    // either: undefined would equal undefined.
    const individual = catalogue.find(
      ({ id_attrs }) => individualId && id_attrs?.id === individualId,
    );
    // The order of the spreads counts: for a federated connection, onConnect has to come after the
    // actions to replace theirs. Spreading false adds nothing. The row is loading when either the
    // connection or its connector is.
    return (
      <ConnectorListItem
        key={connection.id_attributes?.id}
        {...actions}
        {...(isFederatedConnector && { onConnect: onConnectPrivate })}
        connection={connection}
        connector={connector}
        connectionsForType={accounts.get(typeOfConnection(connection) ?? '')}
        individualConnector={individual}
        canAddIndividualConnection={individual !== undefined}
        isAdminConnector={teamConnector}
        isFederatedConnector={isFederatedConnector}
        isLoading={connection.loading === true || connector?.loading === true}
      />
    );
  };

  // While searching, the suites move from their cards at the top into the list of apps to add, and
  // the lists keep the order of entries; otherwise team connections go first and the apps to add
  // are sorted by name. Each list is left out when it would be empty, so that no heading stands
  // alone: with no healthy connection and one connected extension the sum is 1, and the section
  // appears.
  return (
    <>
      {!isSearching && groups.length > 0 && (
        <div className={styles.suites}>
          {groups.map((group) => (
            <GroupConnectorCard key={group.groupId} group={group} />
          ))}
        </div>
      )}
      {troubled.length > 0 && (
        <ul className={joinClasses(styles.rows, styles.firstRows)}>
          {troubled.map((connection) => {
            // Read again for each row, since the banner and the row differ for team and federated
            // connections.
            const { teamConnector, isFederatedConnector } = getConnectionInfo(connection);
            return (
              <TroubledConnectionItem
                key={connection.id_attributes?.id}
                connection={connection}
                isFederatedConnector={isFederatedConnector}
                onDisconnect={actions.onDisconnect}
                banner={
                  <ConnectionBanner
                    connection={connection}
                    connector={findConnector(connection)}
                    isAdminConnector={teamConnector}
                    onReconnect={actions.onReconnect}
                    onConnect={(connector) => void onConnectPrivate(connector)}
                  />
                }
              />
            );
          })}
        </ul>
      )}
      {healthy.length + extensions.filter(({ connected }) => connected).length > 0 && (
        <Section title={t('connected')}>
          {(isSearching ? healthy : sortConnectionsTeamFirst(healthy)).map(renderConnection)}
          {extensions
            .filter(({ connected }) => connected)
            .map((entry) => (
              <ConnectorListItem key={entry.id} {...actions} webExtension={entry} />
            ))}
        </Section>
      )}
      {others.length + extensions.filter(({ connected }) => !connected).length > 0 && (
        <Section title={t('add_apps')} className={styles.twoColumns}>
          {isSearching &&
            groups.map((group) => <GroupConnectorListItem key={group.groupId} group={group} />)}
          {(isSearching ? others : sortConnectorsByName(others)).map((connector) => (
            <ConnectorListItem
              key={connector.id_attrs?.type}
              {...actions}
              connector={connector}
              isLoading={connector.loading === true}
            />
          ))}
          {extensions
            .filter(({ connected }) => !connected)
            .map((entry) => (
              <ConnectorListItem key={entry.id} {...actions} webExtension={entry} />
            ))}
        </Section>
      )}
      {prompts}
    </>
  );
}

/**
 * A titled list, whose children have to be list items because they go straight into the ul.
 */
function Section({
  title,
  className,
  children,
}: {
  title: string;
  className?: string;
  children: ReactNode;
}) {
  // A page shows two of these at once, so each needs an id of its own for its heading to name the
  // right section.
  const id = useId();
  return (
    <section aria-labelledby={id}>
      <h2 id={id} className={styles.heading}>
        {title}
      </h2>
      <ul className={joinClasses(styles.rows, className)}>{children}</ul>
    </section>
  );
}

/** The skeleton is as large as what it stands for. */
export function AppListsSkeleton() {
  // Hidden from screen readers, since the boxes say nothing. The widths serve as keys as well and
  // must therefore differ from each other; the second line is 70 wider than the first, so 120
  // gives 190. Heading, rows and row share the styles of the real lists, which keeps the layout
  // from jumping when those arrive.
  return (
    <div aria-hidden="true">
      <div className={styles.heading}>
        <Skeleton.Box width={64} height={10} />
      </div>
      <div className={styles.rows}>
        {[120, 96, 140, 84, 110, 128, 90].map((width) => (
          <div key={width} className={rowStyles.row}>
            <Skeleton.Box width={32} height={32} withBorderRadius="medium" />
            <span className={styles.skeletonText}>
              <Skeleton.Box width={width} height={11} />
              <Skeleton.Box width={width + 70} height={8} />
            </span>
          </div>
        ))}
      </div>
    </div>
  );
}
