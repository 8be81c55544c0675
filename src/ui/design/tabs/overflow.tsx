/*
 * Lays out a row of tabs and moves those without room into a menu. The tabs are rendered twice: as
 * copies hidden from assistive technology, which are only measured, and as the real row. Measuring
 * the copies fills the visibilityMap in TabsContext, and the next render uses it to make tabs
 * invisible in the row and to list them in the menu. The copies don't depend on the result for
 * their own look, so a tab that was hidden can be found to fit again.
 */
import {
  Children,
  type ComponentPropsWithRef,
  cloneElement,
  isValidElement,
  type ReactElement,
  type ReactNode,
  useContext,
  useLayoutEffect,
  useRef,
} from 'react';
import type { ButtonProps } from '../button/button.tsx';
import { joinClasses } from '../element/join-classes.ts';
import { Menu } from '../menu/menu.ts';
import { OverflowTabItem } from './overflow-tab-item.tsx';
import { TabCopyContext, type TabProps } from './tab.tsx';
import * as styles from './tabs.css.ts';
import { TabsContext } from './tabs-context.ts';

export interface OverflowProps extends ComponentPropsWithRef<'ul'> {
  /**
   * Called twice in a render while tabs are hidden: for a copy that takes up room beside the
   * measured tabs, and for the real trigger of the menu.
   */
  withOverflowTrigger: (props: Partial<ButtonProps>) => ReactNode;
}

type TabElement = ReactElement<TabProps & { 'data-testid'?: string }>;

/**
 * Keeps the ids of the copies apart from those of the real tabs. The copy of a tab "notes" is
 * "tvmTabsOverflowShadow-notes", and cutting off the prefix gives back the key for the map.
 */
const copyPrefix = 'tvmTabsOverflowShadow-';

/** A row of tabs with a menu for those that don't fit. */
export function Overflow({ withOverflowTrigger, className, children, ...others }: OverflowProps) {
  const { selectedTab, visibilityMap, moveFocus, setIsMenuOpen, overflowMenuRef } =
    useContext(TabsContext);
  const copiesRef = useRef<HTMLUListElement>(null);
  // Flattens arrays and drops empty children, then keeps the elements with an id. A fragment isn't
  // opened, so tabs wrapped in one are left out.
  const tabs = Children.toArray(children).filter((child): child is TabElement =>
    isValidElement<Partial<TabProps>>(child) ? child.props.id !== undefined : false,
  );
  const ids = tabs.map((tab) => tab.props.id);
  useTabVisibility(copiesRef, ids);
  // Only an explicit false puts a tab into the menu. One that the map doesn't know yet is
  // invisible in the row but not listed either.
  const hiddenTabs = tabs.filter((tab) => visibilityMap[tab.props.id] === false);
  // In a narrow row nothing else may say which tab is shown.
  const selected = hiddenTabs.find((tab) => tab.props.id === selectedTab);
  // Given to the real trigger and to its copy, so that both have the same content and the measured
  // room is right. Without a selected hidden tab this is undefined, and the trigger keeps its own
  // label.
  const label = selected && { children: selected.props.children };

  return (
    <div className={styles.overflowRow}>
      <div aria-hidden="true" className={styles.copies}>
        <ul ref={copiesRef} className={styles.copiesList}>
          <TabCopyContext value={true}>
            {tabs.map((tab) =>
              cloneElement(tab, {
                id: `${copyPrefix}${tab.props.id}`,
                tabIndex: -1,
                ...(tab.props['data-testid'] && {
                  'data-testid': `${copyPrefix}${tab.props['data-testid']}`,
                }),
              }),
            )}
          </TabCopyContext>
        </ul>
        {hiddenTabs.length > 0 && withOverflowTrigger({ ...label, tabIndex: -1 })}
      </div>
      {/* biome-ignore lint/a11y/noNoninteractiveElementToInteractiveRole: a row of tabs is a list */}
      <ul role="tablist" {...others} className={joinClasses(styles.row, className)}>
        {tabs.map((tab) =>
          visibilityMap[tab.props.id]
            ? tab
            : cloneElement(tab, {
                className: joinClasses(
                  tab.props.className,
                  'tvm-Tabs-overflow-child-invisible',
                  styles.invisible,
                ),
              }),
        )}
      </ul>
      {hiddenTabs.length > 0 && (
        <Menu.Wrapper
          ref={overflowMenuRef}
          className="tvm-Tabs-overflow-menu"
          onToggle={({ isOpen }) => setIsMenuOpen(isOpen)}
          onKeyDown={({ key }) => {
            // The menu stands at the end of the row, so these keys lead from it to other tabs, as
            // they do on a tab.
            if (key === 'ArrowRight' || key === 'ArrowLeft')
              moveFocus(key === 'ArrowRight' ? 1 : -1);
          }}
        >
          {({ getTriggerProps, getContentProps }) => (
            <>
              {withOverflowTrigger({ ...label, ...getTriggerProps() })}
              <Menu.Content
                {...getContentProps()}
                className="tvm-Tabs-overflow-menu-content"
                positioningStrategy="fixed"
                placement="bottom-end"
              >
                <Menu.Segment>
                  {hiddenTabs.map((tab) => (
                    <OverflowTabItem key={tab.props.id} {...tab.props} />
                  ))}
                </Menu.Segment>
              </Menu.Content>
            </>
          )}
        </Menu.Wrapper>
      )}
    </div>
  );
}
Overflow.displayName = 'Overflow';

/** Follows which tabs the row has room for, by copies that always stand in it side by side. */
function useTabVisibility(
  copiesRef: { readonly current: HTMLElement | null },
  ids: readonly string[],
) {
  const { setVisibilityMap } = useContext(TabsContext);
  // The array is new on each render, and as a dependency it would start the effect again after
  // every map it sets. The string changes only with the ids or their order.
  const idList = ids.join('\n');

  useLayoutEffect(() => {
    const root = copiesRef.current;
    if (!root || !idList) return;
    const copies = [...root.children];
    const idOf = (copy: Element) => copy.id.slice(copyPrefix.length);
    // Before the first painting, or the row would appear empty.
    const end = root.getBoundingClientRect();
    let map = Object.fromEntries(
      copies.map((copy) => {
        // Positions can be fractions of a pixel, hence the tolerance of half a pixel. In a row
        // from 0 to 300, a copy that ends at 300.4 fits and one that ends at 301 doesn't. Both
        // edges are checked, so the direction of the text doesn't matter.
        const { left, right } = copy.getBoundingClientRect();
        return [idOf(copy), left >= end.left - 0.5 && right <= end.right + 0.5];
      }),
    );
    setVisibilityMap(map);

    const observer = new IntersectionObserver(
      (entries) => {
        // The entries hold only the copies whose state was reported, so they are merged over the
        // last map and the other tabs keep their values.
        const changes = entries.map(({ target, intersectionRatio }) => [
          idOf(target),
          intersectionRatio >= 1,
        ]);
        map = { ...map, ...Object.fromEntries(changes) };
        setVisibilityMap(map);
      },
      { root, threshold: 1 },
    );
    for (const copy of copies) observer.observe(copy);
    // Runs when the tabs change as well, so that an observer of former copies doesn't write an
    // outdated map.
    return () => observer.disconnect();
  }, [copiesRef, idList, setVisibilityMap]);
}
