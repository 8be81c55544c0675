import type { LucideIcon } from 'lucide-react';
import type { MouseEvent, ReactNode, Ref } from 'react';
import { useMatch, useNavigate } from 'react-router';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { textOfNode } from '#ui/design/text/text-of-node.ts';
import * as styles from './global-navigation.css.ts';
import { NavigationTooltip } from './navigation-tooltip.tsx';

export interface GlobalNavLinkProps {
  /** For tours and tips that point at the row. */
  ref?: Ref<HTMLLIElement>;
  label: ReactNode;
  to: string;
  /** Handed to the page as the state of its address. */
  state?: Record<string, unknown>;
  lineIcon: LucideIcon;
  /** While the page is open; by default the same icon in a bolder line. */
  fillIcon?: LucideIcon;
  /** Names the row in tests and tours. */
  navTab: string;
  /** The row shows its icon alone. */
  isCollapsed?: boolean;
  /** Pages below its own belong to the row as well. */
  includesPagesBelow?: boolean;
  /** Whether the row shows as open, whatever the address says. */
  isActiveOverride?: boolean;
  showTooltip?: boolean;
  /** The text of the tooltip, unless it is the label. */
  tooltip?: string;
  onTooltipShown?: () => void;
  /** Shows the two badges: one at the icon, one after the label. */
  hasNotificationBadge?: boolean;
  iconBadge?: ReactNode;
  textBadge?: ReactNode;
  /** Stands at the end of the row. */
  withIconEnd?: ReactNode;
  onClick?: (event: MouseEvent) => void;
  iconClassName?: string;
  wrapperClassName?: string;
}

/**
 * A row of the navigation.
 *
 * It is no link: the browser below would show its address in a corner of the window.
 */
export function GlobalNavLink({
  ref,
  label,
  to,
  state,
  lineIcon,
  fillIcon = lineIcon,
  navTab,
  isCollapsed = false,
  includesPagesBelow = false,
  isActiveOverride,
  showTooltip = isCollapsed,
  tooltip = textOfNode(label),
  onTooltipShown,
  hasNotificationBadge = false,
  iconBadge,
  textBadge,
  withIconEnd,
  onClick,
  iconClassName,
  wrapperClassName,
}: GlobalNavLinkProps) {
  const navigate = useNavigate();
  const isOpen = useMatch({ path: to, end: !includesPagesBelow }) !== null;
  const isActive = isActiveOverride ?? isOpen;
  const Icon = isActive ? fillIcon : lineIcon;
  return (
    <li ref={ref} className={joinClasses(styles.globalNavListItem, wrapperClassName)}>
      <NavigationTooltip
        title={tooltip}
        // The row says it already, unless the tooltip has more to tell.
        ariaDescription={tooltip === textOfNode(label) ? '' : tooltip}
        isDisabled={!showTooltip}
        onDisplayed={onTooltipShown}
      >
        <StylelessButton
          id={`vesk-sidebar-${navTab}-button`}
          data-testid={`NavTab-${navTab}`}
          className={styles.globalNavLinkItem}
          aria-label={isCollapsed ? textOfNode(label) : undefined}
          aria-current={isActive ? 'page' : undefined}
          onClick={(event) => {
            onClick?.(event);
            if (!event.defaultPrevented) void navigate(to, { state });
          }}
        >
          <span className={styles.globalNavIcon}>
            {hasNotificationBadge && iconBadge && (
              <span className={styles.globalNavBadge}>{iconBadge}</span>
            )}
            <Icon
              size={18}
              strokeWidth={isActive ? 2.2 : 1.7}
              aria-hidden="true"
              className={iconClassName}
            />
          </span>
          {!isCollapsed && <span className={styles.globalNavLinkItemContent}>{label}</span>}
          {!isCollapsed && hasNotificationBadge && textBadge}
          {!isCollapsed && withIconEnd}
        </StylelessButton>
      </NavigationTooltip>
    </li>
  );
}
GlobalNavLink.displayName = 'GlobalNavLink';
