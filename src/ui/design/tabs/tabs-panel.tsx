/*
 * Renders the content belonging to one tab, taking the selected id and the tab elements from the
 * context of the surrounding tabs. An unselected panel leaves the tree, unless it is costly and
 * was selected before, when it stays mounted without display.
 */
import { type ComponentPropsWithRef, useContext, useEffect, useState } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import * as styles from './tabs.css.ts';
import { TabsContext } from './tabs-context.ts';

export interface TabsPanelProps extends ComponentPropsWithRef<'div'> {
  /** The `id` of its tab. */
  tabId: string;
  /** Once shown, the content is kept while another tab is selected. */
  isCostly?: boolean;
}

/** What a tab shows. */
export function TabsPanel({
  tabId,
  isCostly = false,
  style,
  onKeyDown,
  className,
  ...others
}: TabsPanelProps) {
  const { selectedTab, tabs } = useContext(TabsContext);
  const isSelected = selectedTab === tabId;
  const [wasSelected, setWasSelected] = useState(false);
  // Set once and not taken back, so that what was typed into a costly panel outlives each later
  // change of tab.
  useEffect(() => {
    if (isSelected) setWasSelected(true);
  }, [isSelected]);

  if (!isSelected && !(isCostly && wasSelected)) return null;
  return (
    <div
      role="tabpanel"
      aria-labelledby={tabId}
      aria-hidden={isSelected ? undefined : true}
      {...others}
      id={`${tabId}-panel`}
      style={isSelected ? style : { ...style, display: 'none' }}
      onKeyDown={(event) => {
        // Ctrl or Cmd with the up arrow leads from the content back to its tab.
        if (event.key === 'ArrowUp' && (event.ctrlKey || event.metaKey)) {
          event.preventDefault();
          tabs.get(tabId)?.focus();
        }
        // The caller's handler runs for each key, also after the shortcut.
        onKeyDown?.(event);
      }}
      className={joinClasses(
        'tvm-Tabs-panel',
        styles.panel,
        isSelected && 'tvm-Tabs-panel--isSelected',
        className,
      )}
    />
  );
}
TabsPanel.displayName = 'Tabs.Panel';
