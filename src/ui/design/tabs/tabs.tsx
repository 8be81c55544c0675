import { type ComponentPropsWithRef, useCallback, useLayoutEffect, useRef, useState } from 'react';
import { byDocumentOrder } from '../element/by-document-order.ts';
import { joinClasses } from '../element/join-classes.ts';
import type { MenuRowHandle } from '../menu/menu-row.tsx';
import type { MenuWrapperHandle } from '../menu/menu-wrapper.tsx';
import { useInverseClass } from '../theme/use-inverse-class.ts';
import { OverflowTabItem } from './overflow-tab-item.tsx';
import { Tab } from './tab.tsx';
import * as styles from './tabs.css.ts';
import { TabsContext, type TabsContextValue } from './tabs-context.ts';
import { TabsGroup } from './tabs-group.tsx';
import { TabsPanel } from './tabs-panel.tsx';

export interface TabsProps extends ComponentPropsWithRef<'div'> {
  /** The id of a tab. */
  selectedTab: string;
  onSelection?: ((id: string) => void) | undefined;
  /** Of the bar under the selected tab: a reference to a colour token. */
  selectorColor?: string;
  /** Drawn in the opposite mode. */
  inverse?: boolean;
}

/** Several views in one place, one shown at a time. Its owner holds the selected tab. */
export function Tabs({
  selectedTab,
  onSelection,
  selectorColor,
  inverse = false,
  className,
  ...others
}: TabsProps) {
  const [tabs] = useState(() => new Map<string, HTMLElement>());
  const [overflowRows] = useState(() => new Map<string, MenuRowHandle>());
  const overflowMenuRef = useRef<MenuWrapperHandle>(null);
  const [shouldAnimate, setShouldAnimate] = useState(true);
  const [visibilityMap, setVisibilityMap] = useState<TabsContextValue['visibilityMap']>({});
  const [isMenuOpen, setIsMenuOpen] = useState(false);

  /** What the user chose last. Another page may take a moment until it is drawn, with its tab. */
  const wantedTab = useRef(selectedTab);
  useLayoutEffect(() => {
    wantedTab.current = selectedTab;
  }, [selectedTab]);

  const registerTab = useCallback(
    (id: string, element: HTMLElement) => {
      tabs.set(id, element);
      return () => {
        if (tabs.get(id) === element) tabs.delete(id);
      };
    },
    [tabs],
  );

  const closeMenu = () => {
    if (isMenuOpen) overflowMenuRef.current?.closeMenu();
  };

  function selectTab(id: string, { isByKeyboard = true } = {}) {
    const isVisible = visibilityMap[id] !== false;
    if (isVisible || !isByKeyboard) closeMenu();
    else if (!isMenuOpen) {
      const hiddenTabs = inOrder(tabs).filter((tab) => visibilityMap[tab] === false);
      overflowMenuRef.current?.openMenu({ autoFocus: true, index: hiddenTabs.indexOf(id) });
    }
    wantedTab.current = id;
    onSelection?.(id);
    setShouldAnimate(true);
  }

  function moveFocus(direction: 1 | -1) {
    const ids = inOrder(tabs);
    if (ids.length <= 1) return;
    const next = ids.at((ids.indexOf(wantedTab.current) + direction) % ids.length);
    if (next === undefined) return;
    selectTab(next);
    if (visibilityMap[next] !== false) tabs.get(next)?.focus();
    // A menu that only opens now gives the focus to the row by itself.
    else overflowRows.get(next)?.focus({ preventScroll: true });
  }

  return (
    <TabsContext
      value={{
        selectedTab,
        isSettledOn: (id) => id === selectedTab && id === wantedTab.current,
        selectTab,
        moveFocus,
        tabs,
        registerTab,
        selectorColor,
        shouldAnimate,
        setShouldAnimate,
        visibilityMap,
        setVisibilityMap,
        isMenuOpen,
        setIsMenuOpen,
        closeMenu,
        overflowMenuRef,
        overflowRows,
      }}
    >
      <div
        data-testid="tvmTabsContainer"
        {...others}
        className={joinClasses('tvm-Tabs-tabs', styles.tabs, className, useInverseClass(inverse))}
      />
    </TabsContext>
  );
}
Tabs.displayName = 'Tabs';
Tabs.Group = TabsGroup;
Tabs.Tab = Tab;
Tabs.Panel = TabsPanel;
Tabs.OverflowTabItem = OverflowTabItem;

/** The ids as the tabs stand in the row, also when one was added between others later. */
function inOrder(tabs: ReadonlyMap<string, HTMLElement>): string[] {
  return [...tabs].sort(([, a], [, b]) => byDocumentOrder(a, b)).map(([id]) => id);
}
