/*
 * Turns the facts from `useConnectors` into a badge, a label and a tooltip for the navigation
 * link. A connection that needs the user outranks a first sync, and with neither the link keeps
 * the props it was given. The hint for people without apps hangs on the same row, through the
 * shared ref.
 */
import { RefreshCw } from 'lucide-react';
import { useRef } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Badge } from '#ui/design/badge/badge.tsx';
import { GlobalNavLink, type GlobalNavLinkProps } from '#ui/shell/navigation/global-nav-link.tsx';
import { useConnectors } from '../model/use-connectors.ts';
import { AddAppsTooltip } from './add-apps-tooltip.tsx';

/** The apps in the navigation: whether one needs the user, or is read for the first time. */
export function AppsNavLink(props: GlobalNavLinkProps) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const { hasExpiredConnections, hasReauthConnections, initialConnectionsAreSyncing } =
    useConnectors();
  const rowRef = useRef<HTMLLIElement>(null);
  const needsUser = hasExpiredConnections || hasReauthConnections;
  // With one connection expired and another in its first sync, this is false: the badge is "!" and
  // the label stays the usual one.
  const isSyncing = initialConnectionsAreSyncing && !needsUser;
  // The second badge is also built when nothing is going on; `hasNotificationBadge` is false then.
  const badge = needsUser ? (
    <Badge tone="alert">!</Badge>
  ) : (
    <Badge tone="attention">
      <RefreshCw size={10} aria-hidden="true" />
    </Badge>
  );
  return (
    <>
      <GlobalNavLink
        {...props}
        ref={rowRef}
        hasNotificationBadge={needsUser || isSyncing}
        iconBadge={props.isCollapsed && badge}
        textBadge={badge}
        {...(isSyncing && {
          label: t('apps_syncing'),
          tooltip: t('apps_initial_sync_tooltip'),
          showTooltip: true,
          // Reported under the object name of the other tooltip, with `isAddAppsTooltip` false to
          // tell them apart.
          onTooltipShown: () =>
            reportQepEvent({
              class: 'vesk',
              action: 'shown',
              object: 'add_apps_tooltip',
              properties: { featureLine: 'onboarding', isAddAppsTooltip: false },
            }),
        })}
      />
      <AddAppsTooltip triggerRef={rowRef} />
    </>
  );
}
