import {
  type ComponentPropsWithRef,
  createContext,
  type KeyboardEvent,
  type MouseEvent,
  type ReactNode,
  useContext,
  useLayoutEffect,
  useRef,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { useMergedRef } from '../element/use-merged-ref.ts';
import * as styles from './tabs.css.ts';
import { TabsContext } from './tabs-context.ts';

export interface TabProps extends Omit<ComponentPropsWithRef<'li'>, 'id'> {
  /** The `tabId` of its panel. */
  id: string;
  /** An icon before the label. */
  withAccessory?: ReactNode;
  /** May contain "focus" and "hover", to show these states for good. */
  _pseudoClass?: string;
}

/** True for the copies by which a group finds out how many tabs it has room for. */
export const TabCopyContext = createContext(false);

/** One tab of a `Tabs.Group`. */
export function Tab({
  ref,
  id,
  withAccessory,
  onClick,
  onKeyDown,
  _pseudoClass: pseudoClass = '',
  className,
  children,
  ...others
}: TabProps) {
  const { selectedTab, isSettledOn, selectTab, moveFocus, registerTab, isMenuOpen, closeMenu } =
    useContext(TabsContext);
  const isCopy = useContext(TabCopyContext);
  const tabRef = useRef<HTMLLIElement>(null);
  const isSelected = selectedTab === id;

  useLayoutEffect(() => {
    return tabRef.current && !isCopy ? registerTab(id, tabRef.current) : undefined;
  }, [id, isCopy, registerTab]);

  function select(event: MouseEvent<HTMLLIElement>) {
    if (isSettledOn(id) || event.button !== 0) return;
    selectTab(id, { isByKeyboard: false });
    onClick?.(event);
  }

  function handleKeys(event: KeyboardEvent<HTMLLIElement>) {
    if (event.key === 'ArrowRight' || event.key === 'ArrowLeft') {
      event.preventDefault();
      moveFocus(event.key === 'ArrowRight' ? 1 : -1);
    } else if ((event.key === 'Enter' || event.key === ' ') && event.target === tabRef.current) {
      // Screen readers bring the keyboard to a tab without the arrow keys.
      event.preventDefault();
      tabRef.current.click();
    } else if (event.key === 'Tab' && isMenuOpen) closeMenu();
    onKeyDown?.(event);
  }

  return (
    <li
      // biome-ignore lint/a11y/noNoninteractiveElementToInteractiveRole: a row of tabs is a list
      role="tab"
      aria-selected={isSelected}
      aria-controls={`${id}-panel`}
      tabIndex={isSelected ? 0 : -1}
      {...others}
      ref={useMergedRef(tabRef, ref)}
      id={id}
      onClick={select}
      onKeyDown={handleKeys}
      className={joinClasses(
        'tvm-Tabs-tab',
        styles.tab({ focus: pseudoClass.includes('focus'), hover: pseudoClass.includes('hover') }),
        className,
      )}
    >
      <span className={styles.tabContent}>
        {withAccessory && <span className={styles.accessory}>{withAccessory}</span>}
        <span>{children}</span>
      </span>
    </li>
  );
}
Tab.displayName = 'Tabs.Tab';
