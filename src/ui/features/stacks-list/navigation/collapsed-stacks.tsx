/*
 * Draws the stacks entry of the collapsed navigation as a single icon. Without stacks it is a link
 * to making one. Otherwise hovering opens a popover with NavStacksList, and a click goes to the
 * page of all stacks. The open state is held here because the popover, the icon and the list
 * inside all change it.
 */
import { Layers } from 'lucide-react';
import { useState } from 'react';
import { useLocation, useNavigate } from 'react-router';
import type { Stack } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Popover } from '#ui/design/popover/popover.tsx';
import { isStacksPath } from '#ui/features/stacks/entry.ts';
import { GlobalNavLink } from '#ui/shell/navigation/global-nav-link.tsx';
import * as navigation from '#ui/shell/navigation/global-navigation.css.ts';
import * as styles from './collapsed-stacks.css.ts';
import { NavStacksList } from './nav-stacks-list.tsx';

/** Where the navigation shows icons alone: one for all stacks, with the list beside it. */
export function CollapsedStacks({ stacks }: { stacks: readonly Stack[] }) {
  const { t } = useTranslation();
  const { pathname } = useLocation();
  const navigate = useNavigate();
  const [isOpen, setIsOpen] = useState(false);
  // Returns only after the hooks above, which must run in the same order whether or not there are
  // stacks.
  if (stacks.length === 0) {
    return (
      <ul className={navigation.globalNavRows}>
        <GlobalNavLink
          label={t('create_stack')}
          to="/stacks/new"
          lineIcon={Layers}
          navTab="stacks"
          isCollapsed
        />
      </ul>
    );
  }
  // As hovering alone opens the popover, it must not disturb the page: it locks no scrolling, and
  // focus is neither moved into it nor trapped there. The portal takes it out of the scrolling
  // column, which would otherwise clip it.
  return (
    <ul className={navigation.globalNavRows}>
      <Popover
        open={isOpen}
        onToggle={setIsOpen}
        triggerStrategy="hover"
        hasScrollLock={false}
        // The popover stands beside the column, which scrolls.
        shouldHideOnEscaped={false}
        trapFocus={false}
        shouldFocusContentOnOpen={false}
        isPortaled
        placement="right-start"
        spacing="small"
      >
        <li className={navigation.globalNavListItem}>
          <Popover.Trigger asChild>
            <StylelessButton
              data-testid="NavTab-stacks"
              aria-label={t('stacks')}
              aria-current={isStacksPath(pathname) ? 'page' : undefined}
              className={navigation.globalNavLinkItem}
              onClick={() => {
                // Closed by hand, since the pointer still rests on the icon after the click and
                // hovering would keep the list over the new page.
                setIsOpen(false);
                void navigate('/stacks');
              }}
            >
              <span className={navigation.globalNavIcon}>
                <Layers size={18} strokeWidth={1.7} aria-hidden="true" />
              </span>
            </StylelessButton>
          </Popover.Trigger>
        </li>
        <Popover.Overlay>
          <Popover.Content aria-label={t('stacks')}>
            <div className={styles.list}>
              <NavStacksList stacks={stacks} onLeave={() => setIsOpen(false)} />
            </div>
          </Popover.Content>
        </Popover.Overlay>
      </Popover>
    </ul>
  );
}
