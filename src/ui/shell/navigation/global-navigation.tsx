import { useAtom } from 'jotai';
import { House, PanelLeft } from 'lucide-react';
import { lazy, Suspense } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ProductGlyph } from '#ui/icons/product-glyph.tsx';
import { CrashBoundary } from '../crash-boundary.tsx';
import { features, type NavigationRow } from '../feature.ts';
import { GlobalNavAvatar } from './global-nav-avatar.tsx';
import { GlobalNavLink } from './global-nav-link.tsx';
import * as styles from './global-navigation.css.ts';
import { globalNavIsCollapsed } from './navigation-state.ts';

const home: NavigationRow = { to: '/', navTab: 'home', icon: House, labelKey: 'home', order: 0 };

const rows = [home, ...features.flatMap(({ navigationRow }) => navigationRow ?? [])].sort(
  (a, b) => a.order - b.order,
);

const blocks = features
  .flatMap(({ navigationBlocks = [] }, feature) =>
    navigationBlocks.map((block) => ({ ...block, key: `${feature}-${block.id}` })),
  )
  .sort((a, b) => a.order - b.order)
  .map(({ key, load }) => [key, lazy(async () => ({ default: (await load()).Block }))] as const);

/** The column at the left of the main window. */
export function GlobalNavigation() {
  const { t } = useTranslation();
  const [isCollapsed, setIsCollapsed] = useAtom(globalNavIsCollapsed);
  const toLink = (row: NavigationRow) => (
    <GlobalNavLink
      key={row.to}
      to={row.to}
      {...(row.state && { state: row.state })}
      navTab={row.navTab}
      lineIcon={row.icon}
      label={t(row.labelKey)}
      isCollapsed={isCollapsed}
      includesPagesBelow={row.includesPagesBelow ?? false}
    />
  );
  return (
    <nav className={styles.globalNav} data-collapsed={isCollapsed} aria-label={t('app_name')}>
      <div className={styles.globalNavHeaderRow}>
        {!isCollapsed && (
          <span className={styles.globalNavLogoParent}>
            <ProductGlyph size={20} /> Vesk
          </span>
        )}
        <IconButton
          variant="transparent"
          size="small"
          aria-expanded={!isCollapsed}
          aria-label={t(isCollapsed ? 'expand_nav_aria' : 'collapse_nav_aria')}
          onClick={() => setIsCollapsed(!isCollapsed)}
        >
          <UIIcon src={PanelLeft} size="small" />
        </IconButton>
      </div>
      <div className={styles.globalNavScroller}>
        <ul className={styles.globalNavRows}>{rows.filter((row) => !row.isAtEnd).map(toLink)}</ul>
        {blocks.map(([key, Block]) => (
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
        <GlobalNavAvatar showTooltip={isCollapsed} />
      </div>
    </nav>
  );
}
