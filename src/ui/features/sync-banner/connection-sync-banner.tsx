/*
 * Tells the user that newly connected apps are still being read. The outer component gets its data
 * from the connectors' state and renders nothing when no app is syncing; the view works from its
 * props alone, so it can be rendered without that state. The view either speaks of one suite as a
 * whole or of single apps, with at most three icons and a number for the rest.
 */
import { useAtomValue } from 'jotai';
import type { ReactNode } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { useTheme } from '#ui/design/theme/use-theme.ts';
import {
  type ConnectorConnection,
  type ConnectorGroup,
  connectedConnectorGroupsAtom,
  connectorGroupsAtom,
  getConnectorInfoDisplayName,
  useConnectors,
} from '#ui/features/connectors/entry.ts';
import { ConnectorIcon } from '#ui/features/results/entry.ts';
import * as styles from './sync-banner.css.ts';

export interface ConnectionSyncBannerProps {
  /** In the chat it stands among the messages, elsewhere at the lower edge of the page. */
  surface?: 'start_page' | 'serp' | 'chat';
}

/** Of more apps only the number is told. */
const shownIcons = 3;

/** New apps are being read for the first time, so that not everything can be found yet. */
export function ConnectionSyncBanner({ surface = 'start_page' }: ConnectionSyncBannerProps) {
  const { syncingConnections } = useConnectors();
  const groups = useAtomValue(connectorGroupsAtom);
  const connected = useAtomValue(connectedConnectorGroupsAtom);
  if (syncingConnections.length === 0) return null;
  // A group counts as connected when the map has a truthy value under its groupId.
  const suites = groups.filter(({ groupId }) => connected[groupId]);
  return (
    <ConnectionSyncBannerView
      syncingConnections={syncingConnections}
      suites={suites}
      surface={surface}
    />
  );
}

export interface ConnectionSyncBannerViewProps {
  syncingConnections: readonly ConnectorConnection[];
  /** The suites that the user has connected. */
  suites: readonly ConnectorGroup[];
  surface: NonNullable<ConnectionSyncBannerProps['surface']>;
}

export function ConnectionSyncBannerView({
  syncingConnections,
  suites,
  surface,
}: ConnectionSyncBannerViewProps) {
  const { t } = useTranslation();
  const count = syncingConnections.length;
  // Only a single connected suite can stand for its apps. With two, suite is undefined and the
  // apps are counted: Gmail and Drive become "2 apps".
  const [suite] = suites.length === 1 ? suites : [];
  // One app from outside the suite is enough to make this false. It is also true for an empty
  // list, even without a suite, which is why suite is checked along with it below.
  const isOfSuite = syncingConnections.every((connection) =>
    suite?.connectorTypes.includes(typeOf(connection)),
  );
  const [first] = syncingConnections;
  let icons: ReactNode;
  let text: string;
  if (suite && isOfSuite) {
    const Logo = suite.logo;
    icons = <Logo size={16} />;
    text = t('connection_sync_status_banner_syncing_single', { connectorName: suite.title });
  } else {
    // Five syncing apps give three icons here and "+2" further down. With exactly three there is
    // no number.
    icons = syncingConnections
      .slice(0, shownIcons)
      .map((connection) => <AppIcon key={connection.id_attributes?.id} connection={connection} />);
    // Used only when a single app is syncing; the fallback is for the type checker and for an
    // empty list.
    const connectorName = first ? nameOf(first) : '';
    text =
      count === 1
        ? t('connection_sync_status_banner_syncing_single', { connectorName })
        : t('connection_sync_status_banner_syncing_multiple', { count });
  }
  // The "+2" is hidden from screen readers because the text beside it already tells the full
  // number. It is left out for a suite, whose one logo covers all its apps.
  return (
    <div className={styles.place({ surface: surface === 'chat' ? 'inline' : 'page' })}>
      <div role="status" className={styles.banner}>
        <span className={styles.icons}>{icons}</span>
        {!(suite && isOfSuite) && count > shownIcons && (
          <span aria-hidden="true">{`+${count - shownIcons}`}</span>
        )}
        <span className={styles.text}>
          <strong>{text}</strong> {t('app_syncing_banner_message')}
        </span>
      </div>
    </div>
  );
}

function AppIcon({ connection }: { connection: ConnectorConnection }) {
  const isDark = useTheme().mode === 'dark';
  const { icon_src, icon_dark_src } = connection.connector?.branding ?? {};
  // A dark icon is optional: without one, dark mode falls back to the ordinary icon. Both may be
  // missing, and then ConnectorIcon has only the type to go by.
  const iconUrl = (isDark && icon_dark_src) || icon_src;
  return <ConnectorIcon connectorName={typeOf(connection)} iconUrl={iconUrl} size={16} />;
}

/**
 * An empty string stands for a missing type, so callers needn't handle undefined; no suite check
 * or name lookup fails on it.
 */
function typeOf({ id_attributes }: ConnectorConnection): string {
  return id_attributes?.connector?.type ?? '';
}

function nameOf(connection: ConnectorConnection): string {
  // Takes the branding of the connector, or that of the connection itself when it has no
  // connector. A connector without branding does not fall back to the connection's.
  const { branding } = connection.connector ?? connection;
  return getConnectorInfoDisplayName({
    displayName: branding?.display_name,
    connectorName: typeOf(connection),
  });
}
