import type { LucideIcon } from 'lucide-react';
import { useMatch, useNavigate } from 'react-router';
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

/**
 * A row of the navigation. Its icon is bolder while its page is open.
 *
 * It has no address of its own: the browser below would show it in a corner of the window.
 */
export function GlobalNavLink({ to, navTab, icon: Icon, label, isCollapsed }: GlobalNavLinkProps) {
  const navigate = useNavigate();
  const isActive = useMatch({ path: to, end: to === '/' }) !== null;
  return (
    <li>
      <Tooltip title={label} placement="right" openDelay={500} isDisabled={!isCollapsed}>
        <button
          type="button"
          onClick={() => void navigate(to)}
          className={styles.row}
          data-testid={`NavTab-${navTab}`}
          aria-label={label}
          aria-current={isActive ? 'page' : undefined}
        >
          <Icon size={18} strokeWidth={isActive ? 2.2 : 1.7} aria-hidden="true" />
          {!isCollapsed && <span className={styles.label}>{label}</span>}
        </button>
      </Tooltip>
    </li>
  );
}
