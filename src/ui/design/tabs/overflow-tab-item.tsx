/*
 * Renders a menu row that selects a hidden tab, and registers it in the shared overflowRows under
 * the tab's id. Selection comes in two ways: by focus, when the keyboard brought it, and by
 * releasing the pointer on the row. The caller's handlers run after either.
 */
import {
  type FocusEventHandler,
  type PointerEventHandler,
  useCallback,
  useContext,
  useRef,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { MenuSelectItem } from '../menu/menu-items.tsx';
import type { MenuRowHandle } from '../menu/menu-row.tsx';
import type { TabProps } from './tab.tsx';
import * as styles from './tabs.css.ts';
import { TabsContext } from './tabs-context.ts';

export interface OverflowTabItemProps extends Pick<TabProps, 'id' | 'withAccessory' | 'children'> {
  onFocus?: FocusEventHandler<HTMLElement> | undefined;
  onPointerUp?: PointerEventHandler<HTMLElement> | undefined;
}

/** The row of the overflow menu that stands for a hidden tab, whose properties it takes. */
export function OverflowTabItem({
  id,
  withAccessory,
  onFocus,
  onPointerUp,
  children,
}: OverflowTabItemProps) {
  const { selectedTab, selectTab, overflowRows } = useContext(TabsContext);
  const isSelected = selectedTab === id;
  // The menu moves the focus along with the pointer, and that is no choice.
  const isByPointer = useRef(false);
  // Kept stable, since React detaches and attaches a ref again whenever its function changes. When
  // the id changes, the old function gets null and removes the old entry.
  const attach = useCallback(
    (row: MenuRowHandle | null) => {
      if (row) overflowRows.set(id, row);
      else overflowRows.delete(id);
    },
    [overflowRows, id],
  );

  return (
    <MenuSelectItem
      ref={attach}
      value={id}
      selected={isSelected}
      // The panels of other tabs aren't there.
      aria-controls={isSelected ? `${id}-panel` : undefined}
      withRightAccessory={withAccessory}
      className={joinClasses(
        !isSelected && 'tvm-Tabs-overflow-item--unselected',
        !isSelected && styles.unselectedItem,
      )}
      onPointerMove={() => {
        // Browsers send pointermove before the mousemove of the same movement, so focus that
        // arrives between the two counts as the pointer's. The mousemove clears the mark, and a
        // later focus by key selects again.
        isByPointer.current = true;
      }}
      onMouseMove={() => {
        isByPointer.current = false;
      }}
      onFocus={(event) => {
        if (!isByPointer.current && !isSelected) selectTab(id);
        onFocus?.(event);
      }}
      onPointerUp={(event) => {
        selectTab(id, { isByKeyboard: false });
        onPointerUp?.(event);
      }}
    >
      {children}
    </MenuSelectItem>
  );
}
OverflowTabItem.displayName = 'Tabs.OverflowTabItem';
