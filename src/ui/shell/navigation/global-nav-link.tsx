import type { LucideIcon } from 'lucide-react';
import { NavLink } from 'react-router';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import * as styles from './global-navigation.css.ts';

export interface GlobalNavLinkProps {
  to: string;
  /** Names the row in tests and tours. */
  navTab: string;
  icon: LucideIcon;
  label: string;
  /** The icon stands alone, and a tooltip names it. */
  isCollapsed: boolean;
}

/** A row of the navigation. Its icon is bolder while its page is open. */
export function GlobalNavLink({ to, navTab, icon: Icon, label, isCollapsed }: GlobalNavLinkProps) {
  return (
    <li>
      <Tooltip title={label} placement="right" openDelay={500} isDisabled={!isCollapsed}>
        <NavLink
          to={to}
          end={to === '/'}
          className={styles.row}
          data-testid={`NavTab-${navTab}`}
          aria-label={label}
        >
          {({ isActive }) => (
            <>
              <Icon size={18} strokeWidth={isActive ? 2.2 : 1.7} aria-hidden="true" />
              {!isCollapsed && <span className={styles.label}>{label}</span>}
            </>
          )}
        </NavLink>
      </Tooltip>
    </li>
  );
}
