/*
 * Offers the pages open in the browser as sources for a chat, in a menu with a search field.
 * TabsButton loads the tabs and works out which are selected from the sources it is given; it
 * keeps no selection of its own, so a tick changes only when the parent passes new sources after
 * onAdd or onRemove. TabsMenu filters the tabs and groups them by window, and TabItem draws one
 * row.
 */
import { useQuery } from '@tanstack/react-query';
import { type KeyboardEvent, useState } from 'react';
import { type ChatSource, getChatSourceUuid } from '#chat-model/chat-source.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { useIsNarrowWindow } from '#ui/design/breakpoints/window-size.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Checkbox } from '#ui/design/checkbox/checkbox.tsx';
import { Search } from '#ui/design/icons/component-glyphs.ts';
import { AppWindow } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { LinkFavicon } from '#ui/features/stacks/entry.ts';
import { factsOfSource } from '../rows/shown-source.ts';
import { loadBrowserTabs, type TabSource, tabMatchesSearch } from './browser-tabs.ts';
import * as styles from './tabs-button.css.ts';

/**
 * The sources may be of any type, not just tabs. Adding hands over the whole source, while
 * removing needs only its uuid.
 */
export interface TabsButtonProps {
  sources: readonly ChatSource[];
  onAdd: (source: ChatSource) => void;
  onRemove: (uuid: string) => void;
}

/** Adds pages that are open in the browser. Without its extension there is nothing to see. */
export function TabsButton({ sources, onAdd, onRemove }: TabsButtonProps) {
  const { t } = useTranslation();
  const isNarrow = useIsNarrowWindow();
  // The loader answers with an empty list when the extension is absent or fails, so both look the
  // same here as a list still loading: no button. Opening the menu fetches again, and the former
  // tabs stay on show until the new ones arrive.
  const { data: tabs = [], refetch } = useQuery({
    queryKey: ['browser-tabs'],
    queryFn: loadBrowserTabs,
    // Pages come and go, and so does the browser.
    staleTime: 0,
  });
  if (tabs.length === 0) return null;
  // Taken from the sources and not from the loaded tabs, so the number on the button still counts
  // a chosen page that has been closed since. Sources of other types are left out of it.
  const selected = new Set(
    sources.filter(({ type }) => type === 'browser_tab_snapshot').map(getChatSourceUuid),
  );
  const toggle = (tab: TabSource) => {
    const uuid = getChatSourceUuid(tab);
    // A tab without a uuid can't be named to onRemove, so it goes to onAdd.
    if (uuid && selected.has(uuid)) onRemove(uuid);
    else onAdd(tab);
  };
  // The menu stays open on selection, so that several pages can be ticked in one go.
  return (
    <Menu.Wrapper
      closeOnSelection={false}
      slideSubmenu={isNarrow}
      onToggle={({ isOpen }) => isOpen && void refetch()}
    >
      {({ getTriggerProps, getContentProps }) => (
        <>
          <Button
            variant="opacity"
            size="large"
            withDropdownIcon
            withIconStart={<UIIcon src={AppWindow} />}
            {...getTriggerProps()}
          >
            {t('compose_assistant_browser_tab_sources_button_label')}
            {selected.size > 0 && ` ${selected.size}`}
          </Button>
          <Menu.Content {...getContentProps()} placement="bottom-end" minWidth={360}>
            <TabsMenu tabs={tabs} selected={selected} onToggle={toggle} />
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}

/** Tabs that stand in the menu itself. */
const mostTabs = 5;
/** These keys move in the menu; all others belong to the text. */
const menuKeys = new Set(['ArrowDown', 'ArrowUp', 'Escape', 'Tab']);

interface TabsMenuProps {
  tabs: readonly TabSource[];
  selected: ReadonlySet<string | undefined>;
  onToggle: (tab: TabSource) => void;
}

function TabsMenu({ tabs, selected, onToggle }: TabsMenuProps) {
  const { t } = useTranslation();
  const [text, setText] = useState('');
  // An empty or blank search finds every tab, as each address contains the empty string. With five
  // found, all stand in the menu itself; with six, the first five do and a submenu lists all six.
  const found = tabs.filter((tab) => tabMatchesSearch(tab, text));
  // Groups keep the order in which their first tab appears, and tabs come latest first. Tabs of
  // windows 7, 3, 7 give window 7 with two tabs as number 1 and window 3 as number 2. The numbers
  // are thus positions among the found tabs, and a search can change them. Tabs without a window
  // id share one group.
  const windows = Map.groupBy(found, ({ tabInfo }) => tabInfo.windowID);
  const renderTab = (tab: TabSource) => {
    // The same tab may be drawn both in the menu and in the submenu. The keys don't clash, because
    // the two lists have different parents.
    const uuid = getChatSourceUuid(tab);
    const isSelected = selected.has(uuid);
    return <TabItem key={uuid} tab={tab} isSelected={isSelected} onToggle={() => onToggle(tab)} />;
  };
  const placeholder = t('context_picker_browser_tabs_search_placeholder');
  return (
    <>
      <Menu.Segment>
        <div className={styles.search}>
          <TextInput.Container isTransparent>
            <TextInput.Accessory position="start">
              <UIIcon src={Search} size="small" />
            </TextInput.Accessory>
            <TextInput.Input
              aria-label={placeholder}
              placeholder={placeholder}
              value={text}
              onChange={(event) => setText(event.currentTarget.value)}
              onKeyDown={(event: KeyboardEvent) => {
                // The field sits inside the menu, so a typed character would otherwise bubble up
                // to the menu's own key handling.
                if (!menuKeys.has(event.key)) event.stopPropagation();
              }}
            />
          </TextInput.Container>
        </div>
        {found.slice(0, mostTabs).map(renderTab)}
      </Menu.Segment>
      {found.length > mostTabs && (
        <Menu.Segment>
          <Menu.Submenu
            withTriggerContent={t('context_picker_browser_tabs_all_tabs_label')}
            closeOnSelection={false}
          >
            {[...windows.values()].map((ofWindow, index) => (
              <Menu.Segment
                key={ofWindow[0]?.tabInfo.windowID ?? ''}
                {...(windows.size > 1 && {
                  withLabel: t('context_picker_browser_tabs_window_label', { index: index + 1 }),
                })}
              >
                {ofWindow.map(renderTab)}
              </Menu.Segment>
            ))}
          </Menu.Submenu>
        </Menu.Segment>
      )}
    </>
  );
}

interface TabItemProps {
  tab: TabSource;
  isSelected: boolean;
  onToggle: () => void;
}

/**
 * The whole row is the control: the checkbox is read-only and merely mirrors the state. Long names
 * are cut off by the style, so the title attribute carries the full one; a page without a title
 * shows its address.
 */
function TabItem({ tab, isSelected, onToggle }: TabItemProps) {
  const translation = useTranslation();
  const { title, url } = tab.tabInfo;
  return (
    <Menu.ActionItem
      role="menuitemcheckbox"
      aria-checked={isSelected}
      withLeftAccessory={<LinkFavicon url={url} size={20} />}
      withSubtitle={
        <span className={styles.line}>{factsOfSource(tab, translation).join(' · ')}</span>
      }
      withRightAccessory={<Checkbox readOnly checked={isSelected} />}
      onClick={onToggle}
    >
      <span className={styles.line} title={title}>
        {title || url}
      </span>
    </Menu.ActionItem>
  );
}
