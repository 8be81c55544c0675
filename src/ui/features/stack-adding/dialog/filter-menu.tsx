/*
 * Draws a menu of checkable apps that narrows a search. The entries come from the user's
 * connections, while the chosen filters belong to the parent: each selection hands a whole new
 * list to onChange, and the ticks follow once the parent passes that list back. Nothing is drawn
 * while no connection yields a filter.
 */
import { useMemo } from 'react';
import type { SearchFilter } from '#api/search-filter.ts';
import { useTranslation, useUiLocale } from '#i18n/use-translation.ts';
import { connectionToFilter } from '#typeahead/search-filters/filter-options.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Filter } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useConnectors } from '#ui/features/connectors/entry.ts';
import { ConnectorIcon } from '#ui/features/results/entry.ts';

export interface FilterMenuProps {
  /**
   * Matched to the menu entries by id, so these objects needn't be the very ones that the menu
   * builds.
   */
  filters: readonly SearchFilter[];
  /**
   * Gets the complete next list, not the difference; an empty list lifts the restriction.
   */
  onChange: (filters: readonly SearchFilter[]) => void;
}

/** The connected apps that are searched. All of them when none is chosen. */
export function FilterMenu({ filters, onChange }: FilterMenuProps) {
  const { t } = useTranslation();
  const locale = useUiLocale();
  const { connections } = useConnectors();
  const apps = useMemo(() => {
    // A connection without a filter becomes an empty array, which flatMap drops.
    const options = connections.flatMap((connection) => connectionToFilter(connection) ?? []);
    // Several connections can yield the same filter id. The map keeps one option for each id, the
    // last one, so ids are unique as React keys.
    const unique = [...new Map(options.map((option) => [option.id, option])).values()];
    const nameOf = (option: (typeof options)[number]) => option.parameters.displayName ?? '';
    // Sorting in place is harmless here, as the array was just made. Options without a name count
    // as '' and come first.
    return unique.sort((one, other) => nameOf(one).localeCompare(nameOf(other), locale));
  }, [connections, locale]);
  // This return has to stay below the hooks, which must run in the same order on every render.
  if (apps.length === 0) return null;

  const isOn = (id: string) => filters.some((filter) => filter.id === id);
  return (
    <Menu.Wrapper<SearchFilter | undefined>
      closeOnSelection={false}
      onSelection={(filter) => {
        // Undefined is the value of the entry that deselects all. Other entries toggle: with a and
        // b chosen, picking a gives [b], and picking c gives [a, b, c].
        if (!filter) onChange([]);
        else if (isOn(filter.id)) onChange(filters.filter(({ id }) => id !== filter.id));
        else onChange([...filters, filter]);
      }}
    >
      {({ getTriggerProps, getContentProps }) => (
        <>
          <Tooltip title={t('filter_by_app')}>
            <IconButton
              variant={filters.length > 0 ? 'opacity' : 'borderless'}
              size="small"
              iconSize={16}
              {...getTriggerProps()}
              aria-label={t('filter_by_app')}
            >
              <UIIcon src={Filter} />
            </IconButton>
          </Tooltip>
          <Menu.Content {...getContentProps()} placement="bottom-end" minWidth={200}>
            <Menu.Segment withLabel={t('filter_by')}>
              {filters.length > 0 && (
                <Menu.ActionItem value={undefined}>{t('deselect_all')}</Menu.ActionItem>
              )}
              {apps.map((app) => (
                <Menu.SelectItem
                  key={app.id}
                  role="menuitemcheckbox"
                  value={app}
                  selected={isOn(app.id)}
                  withLeftAccessory={
                    <ConnectorIcon
                      connectorName={app.parameters.connectorId}
                      iconUrl={app.parameters.iconLightSrc}
                      size={20}
                    />
                  }
                >
                  {app.parameters.displayName}
                </Menu.SelectItem>
              ))}
            </Menu.Segment>
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}
