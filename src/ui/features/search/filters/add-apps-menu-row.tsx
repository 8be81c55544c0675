/*
 * Renders a menu row that invites the user to connect apps the search can't be narrowed to yet. It
 * takes the known connector types, drops those already among the filters, ranks the rest and shows
 * a few icons with a count. A click reports the choice and opens the connecting of apps.
 */
import { useAtomValue } from 'jotai';
import { useEffect, useRef } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { upsellSelectEvent, upsellShownEvent } from '#analytics/events/upsell-events.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { useEnvironmentContext } from '#runtime/environment-provider.tsx';
import { AddApps } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { connectorsByTypeAtom, showConnectApps } from '#ui/features/connectors/entry.ts';
import { ConnectorIcon } from '#ui/features/results/entry.ts';
import { nameOf } from './connector-filter-options.ts';
import * as styles from './filters.css.ts';
import type { FilterOf } from './use-page-filters.ts';

export interface AddAppsMenuRowProps {
  /** The apps that the search can be narrowed to already. */
  apps: readonly FilterOf<'connector'>[];
}

/** The apps that most people use come first. */
const featuredTypes = [
  'googledrive',
  'gmail',
  'slack',
  'googleCalendar',
  'outlook',
  'notion',
  'jira',
];

const upsell = {
  actionSurface: 'serp',
  upsellFeature: 'vesk_connectors',
  upsellFormat: 'modal',
  actionElement: 'vesk_connector_filter',
  ctaName: 'add_vesk_connectors',
};

/** Shows what else could be searched, and lets the user connect it. */
export function AddAppsMenuRow({ apps }: AddAppsMenuRowProps) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const { surface } = useEnvironmentContext();
  // Apps are compared by display name, not by type: two types of the same name both vanish once
  // one of them is connected. Types without a name are left out too.
  const names = new Set(apps.map(nameOf));
  const others = [...useAtomValue(connectorsByTypeAtom)]
    .map(([type, { branding }]) => ({ type, name: branding?.display_name ?? '', branding }))
    .filter(({ name }) => name && !names.has(name))
    .sort((a, b) => rankOf(a.type) - rankOf(b.type) || a.type.localeCompare(b.type));
  const isShown = others.length > 0 && (surface === 'web' || surface === 'desktop');

  // A ref, so that noting the report causes no render. The event goes out once per mount, even if
  // the row disappears and comes back.
  const isReported = useRef(false);
  useEffect(() => {
    if (!isShown || isReported.current) return;
    isReported.current = true;
    reportQepEvent(upsellShownEvent(upsell));
  }, [isShown, reportQepEvent]);

  // Must stay below the hooks, which have to run in the same order in each render.
  if (!isShown) return null;
  // Up to three apps are all shown. Four become two icons and "+2", so the count never reads "+1",
  // where a third icon would fit as well.
  const shown = others.slice(0, others.length > 3 ? 2 : 3);
  return (
    <Menu.Segment>
      <Menu.ActionItem
        withLeftAccessory={<UIIcon src={AddApps} size="small" />}
        withRightAccessory={
          <span className={styles.chosenApps}>
            {shown.map(({ type, branding }) => (
              <ConnectorIcon
                key={type}
                connectorName={type}
                iconUrl={branding?.icon_src}
                size={16}
              />
            ))}
            {others.length > shown.length && `+${others.length - shown.length}`}
          </span>
        }
        onClick={() => {
          reportQepEvent(upsellSelectEvent(upsell));
          showConnectApps();
        }}
      >
        {t('add_apps')}
      </Menu.ActionItem>
    </Menu.Segment>
  );
}

function rankOf(type: string): number {
  // indexOf gives -1 for other types, which would sort them first. They get 7 instead, behind
  // 'jira' with 6, and the caller then orders equals by type.
  const index = featuredTypes.indexOf(type);
  return index < 0 ? featuredTypes.length : index;
}
