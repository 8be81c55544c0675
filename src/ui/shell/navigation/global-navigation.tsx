/*
 * Builds the main navigation from the registered features and draws it in one of three forms. When
 * the module loads, rows and blocks are gathered into two sorted lists, with `lazy` putting off
 * the fetch of their own code until first render. `GlobalNavigation` then draws a column beside
 * the page, a rail of icons or a bar on top, the last two with a drawer that holds the full
 * column. All forms share `globalNavIsCollapsed`, which means a narrow column in the first and a
 * shut drawer in the others.
 */
import { useAtom, useAtomValue, useSetAtom } from 'jotai';
import { House, Menu, PanelLeft } from 'lucide-react';
import { type ComponentType, lazy, Suspense, useEffect } from 'react';
import { matchPath, useLocation } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { ModalDrawer } from '#ui/design/drawer/modal-drawer.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { useIsDeveloper } from '#ui/page/sign-in/use-is-developer.ts';
import { CrashBoundary } from '../crash-boundary.tsx';
import { features, type NavigationRow } from '../feature.ts';
import { GlobalNavAvatar } from './global-nav-avatar.tsx';
import { GlobalNavLink, type GlobalNavLinkProps } from './global-nav-link.tsx';
import { GlobalNavLogo } from './global-nav-logo.tsx';
import * as styles from './global-navigation.css.ts';
import {
  globalNavIsCollapsed,
  leaveNavigationAtom,
  navigationFormAtom,
} from './navigation-state.ts';
import { ShortcutText } from './shortcut-text.tsx';

const home: NavigationRow = { to: '/', navTab: 'home', icon: House, labelKey: 'home', order: 0 };

/**
 * The sort is stable, so `home` stays ahead of another row with order 0. `lazy` has to be called
 * out here, once per row: called during render it would give a new component type each time, and
 * React would mount the row afresh.
 */
const rows = [home, ...features.flatMap(({ navigationRow }) => navigationRow ?? [])]
  .sort((a, b) => a.order - b.order)
  .map(({ load, ...row }) => ({
    ...row,
    Row: load
      ? lazy(async () => ({ default: (await load()).Row }))
      : (GlobalNavLink as ComponentType<GlobalNavLinkProps>),
  }));

/**
 * `feature` is the index in `features`, taken before the sort, so block ids need to be unique only
 * within their feature: a block `recent` of the third feature gets the key `2-recent`.
 */
const blocks = features
  .flatMap(({ navigationBlocks = [] }, feature) =>
    navigationBlocks.map((block) => ({
      ...block,
      key: `${feature}-${block.id}`,
      Block: lazy(async () => ({ default: (await block.load()).Block })),
    })),
  )
  .sort((a, b) => a.order - b.order);

/** The way around the main window: a column beside the page, where there is room for it. */
export function GlobalNavigation() {
  const { t } = useTranslation();
  const form = useAtomValue(navigationFormAtom);
  const [isCollapsed, setIsCollapsed] = useAtom(globalNavIsCollapsed);
  const leave = useSetAtom(leaveNavigationAtom);
  // The effect below depends on the whole location, not just the path, so opening the current page
  // again also runs `leave`. It runs after the first render and on a change of form too.
  const location = useLocation();
  // biome-ignore lint/correctness/useExhaustiveDependencies: whoever goes somewhere wants to see it.
  useEffect(leave, [leave, location, form]);

  if (form === 'column') {
    return (
      <NavigationColumn isCollapsed={isCollapsed} onToggle={() => setIsCollapsed(!isCollapsed)} />
    );
  }
  // From here on the flag says whether the drawer is open, so the rail passes a fixed
  // `isCollapsed` and stays narrow behind an open drawer.
  const open = () => setIsCollapsed(false);
  return (
    <>
      {form === 'rail' ? (
        <NavigationColumn isCollapsed onToggle={open} />
      ) : (
        <header className={styles.navigationBar}>
          <IconButton
            variant="transparent"
            size="small"
            aria-expanded={!isCollapsed}
            aria-label={t('expand_nav_aria')}
            onClick={open}
          >
            <UIIcon src={Menu} size="small" />
          </IconButton>
          <GlobalNavLogo />
        </header>
      )}
      <ModalDrawer
        alignment="left"
        width="min(280px, 85vw)"
        aria-label={t('app_name')}
        isOpen={!isCollapsed}
        onRequestClose={leave}
      >
        <NavigationColumn isCollapsed={false} onToggle={leave} onRowClick={leave} />
      </ModalDrawer>
    </>
  );
}

interface NavigationColumnProps {
  isCollapsed: boolean;
  onToggle: () => void;
  /** Runs before the row opens its page. */
  onRowClick?: () => void;
}

function NavigationColumn({ isCollapsed, onToggle, onRowClick }: NavigationColumnProps) {
  const { t } = useTranslation();
  const { pathname } = useLocation();
  // Chosen once for the whole column, so that two matching paths are not both marked as open. Each
  // row gets a plain true or false, which overrides the match `GlobalNavLink` makes itself.
  const openRow = findOpenRow(pathname);
  const isDeveloper = useIsDeveloper();
  const isPublishingAdmin = useFeatureEnabled('vesk_web_2024_09_24_published_content_is_admin');
  const toLink = ({ Row, ...row }: (typeof rows)[number]) => {
    const props: GlobalNavLinkProps = {
      to: row.to,
      ...(row.state && { state: row.state }),
      navTab: row.navTab,
      lineIcon: row.icon,
      label: t(row.labelKey),
      isCollapsed,
      isActiveOverride: row.to === openRow,
      withIconEnd: row.shortcut && <ShortcutText shortcut={row.shortcut} />,
      ...(onRowClick && { onClick: onRowClick }),
    };
    // Drawn with the same props while the row's own code loads and also if it crashes, so the link
    // is there in either case.
    const plain = <GlobalNavLink key={row.to} {...props} />;
    return (
      <CrashBoundary key={row.to} fallback={plain}>
        <Suspense fallback={plain}>
          <Row {...props} />
        </Suspense>
      </CrashBoundary>
    );
  };
  // Rows marked `isAtEnd` come after the scroller, so they do not scroll away with the blocks. A
  // block that is loading or has crashed shows nothing and leaves the others alone; one without a
  // collapsed form is left out of the narrow column.
  return (
    <nav className={styles.globalNav} data-collapsed={isCollapsed} aria-label={t('app_name')}>
      <div className={styles.globalNavHeaderRow}>
        {!isCollapsed && <GlobalNavLogo />}
        <IconButton
          variant="transparent"
          size="small"
          aria-expanded={!isCollapsed}
          aria-label={t(isCollapsed ? 'expand_nav_aria' : 'collapse_nav_aria')}
          onClick={onToggle}
        >
          <UIIcon src={PanelLeft} size="small" />
        </IconButton>
      </div>
      <div className={styles.globalNavScroller}>
        <ul className={styles.globalNavRows}>{rows.filter((row) => !row.isAtEnd).map(toLink)}</ul>
        {blocks
          .filter(({ hasCollapsedForm }) => hasCollapsedForm || !isCollapsed)
          .map(({ key, Block }) => (
            <CrashBoundary key={key} fallback={null}>
              <Suspense fallback={null}>
                <Block isCollapsed={isCollapsed} />
              </Suspense>
            </CrashBoundary>
          ))}
      </div>
      <ul className={styles.globalNavRows}>{rows.filter((row) => row.isAtEnd).map(toLink)}</ul>
      {/* biome-ignore lint/a11y/useSemanticElements: the menu's own element is the entry. */}
      <div role="list">
        <GlobalNavAvatar
          showTooltip={isCollapsed}
          enableDevFeatures={isDeveloper}
          enableAdminPublishedContentFeature={isPublishingAdmin}
        />
      </div>
    </nav>
  );
}

/** Of several rows that the page belongs to, the one that names it most closely. */
function findOpenRow(pathname: string): string | undefined {
  // With rows at `/library`, including the pages below, and at `/library/files`, the path
  // `/library/files` matches both, and the longer one, 14 characters against 8, comes first. Where
  // nothing matches, the result is undefined and no row shows as open. The sort works on the array
  // made by `map`, so `rows` keeps its order.
  return rows
    .filter(({ to, includesPagesBelow = false }) =>
      matchPath({ path: to, end: !includesPagesBelow }, pathname),
    )
    .map(({ to }) => to)
    .sort((a, b) => b.length - a.length)[0];
}
