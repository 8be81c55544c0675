/*
 * Draws one filter button that opens a menu of submenus: apps, channels where they can be chosen,
 * last update, people and sort order. Apps, channels and people get panels of their own, each
 * handed the page filters and a way to close the menu. Times and sorts are plain lists drawn by
 * one helper, and the times come from the same hook that feeds the separate chip. No filter is
 * kept in state here: a choice goes back through `pageFilters` or through its own `onClick`.
 */
import type { ReactNode } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Filter } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { ChannelSearchPanel } from './channel-filter.tsx';
import type { Choice } from './choice-chip.tsx';
import { ConnectorFilterMenu, type ConnectorFilterProps } from './connector-filter.tsx';
import { FilterChip } from './filter-chip.tsx';
import { useLastUpdatedFilterOptions } from './last-updated-filter.tsx';
import { PeopleSearchPanel } from './person-filter.tsx';

export interface FoldedFiltersProps extends ConnectorFilterProps {
  sortChoices: readonly Choice[];
  /** Whether channels can be chosen. */
  hasChannels: boolean;
  onOpen: () => void;
}

/** All filters behind one button, where there is no room for more. */
export function FoldedFilters({
  options,
  pageFilters,
  sortChoices,
  hasChannels,
  onOpen,
}: FoldedFiltersProps) {
  const { t } = useTranslation();
  const lastUpdated = useLastUpdatedFilterOptions(pageFilters);
  // The menu stays open when something is picked, so that several apps can be ticked in a row;
  // whatever should close it calls `close` itself. `onOpen` runs when the menu opens, not when it
  // closes.
  return (
    <Menu.Wrapper closeOnSelection={false} onToggle={({ isOpen }) => isOpen && onOpen()}>
      {({ getTriggerProps, getContentProps, closeMenu }) => {
        const close = () => closeMenu();
        // A plain function, not a component: a component defined anew in each render would be
        // mounted again each time, and a search panel would lose the text typed into it.
        const submenu = (label: string, content: ReactNode) => (
          <Menu.Submenu withTriggerContent={label}>{content}</Menu.Submenu>
        );
        const choices = (list: readonly Choice[]) => (
          <Menu.Segment>
            {list.map(({ key, title, selected, onClick }) => (
              <Menu.SelectItem
                key={key}
                selected={selected}
                onClick={() => {
                  // The menu closes first, because a choice may open a dialog, as the custom date
                  // range does.
                  close();
                  onClick();
                }}
              >
                {title}
              </Menu.SelectItem>
            ))}
          </Menu.Segment>
        );
        return (
          <>
            <FilterChip
              {...getTriggerProps()}
              isSelected={pageFilters.filters.some(({ type }) => type !== 'contentType')}
              aria-label={t('filter_by')}
            >
              <UIIcon src={Filter} size="small" />
            </FilterChip>
            <Menu.Content {...getContentProps()} placement="bottom-end" minWidth={200}>
              <Menu.Segment>
                {submenu(
                  t('filter_by_app'),
                  <ConnectorFilterMenu
                    options={options}
                    pageFilters={pageFilters}
                    closeMenu={close}
                  />,
                )}
                {hasChannels &&
                  submenu(
                    t('channel_filter_chip_placeholder'),
                    <ChannelSearchPanel pageFilters={pageFilters} onClose={close} />,
                  )}
                {submenu(t('last_updated_filter_title'), choices(lastUpdated.choices))}
                {submenu(
                  t('people_search_chip_placeholder'),
                  <PeopleSearchPanel pageFilters={pageFilters} onClose={close} />,
                )}
                {submenu(t('sort_filter_title'), choices(sortChoices))}
              </Menu.Segment>
            </Menu.Content>
          </>
        );
      }}
    </Menu.Wrapper>
  );
}
