/*
 * Offers the apps of a search as a chip with a menu of checkboxes. The chip sums up what is
 * chosen, and the menu, which can also be used without the chip, ticks and unticks apps through
 * the page filters. The options say what can be chosen and the page filters what is chosen; the
 * two are matched by filter id. The menu stays open after a choice, so that several apps can be
 * ticked in a row.
 */
import { unlocalizableString } from '#i18n/text-classes.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Checkbox } from '#ui/design/checkbox/checkbox.tsx';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { Menu } from '#ui/design/menu/menu.ts';
import { FilterIcon } from '#ui/features/results/entry.ts';
import { AddAppsMenuRow } from './add-apps-menu-row.tsx';
import { type ConnectorFilterOptions, nameOf } from './connector-filter-options.ts';
import { FilterChip } from './filter-chip.tsx';
import * as styles from './filters.css.ts';
import type { FilterOf, PageFilters } from './use-page-filters.ts';

export interface ConnectorFilterProps {
  options: ConnectorFilterOptions;
  pageFilters: PageFilters;
}

export interface ConnectorFilterChipProps extends ConnectorFilterProps {
  onOpen: () => void;
}

/** Of more apps only the number is told. */
const shownIcons = 3;

export function ConnectorFilterChip({ options, pageFilters, onOpen }: ConnectorFilterChipProps) {
  const { t } = useTranslation();
  const selected = pageFilters.connectors;
  // With nothing to offer there is no chip at all. The return stands after the hook, which has to
  // run on each render.
  if (options.connectorFilters.length + options.browserHistoryFilters.length === 0) return null;
  // With five apps chosen, three icons and "+2" are shown. The icons and the number don't name the
  // apps, so a visually hidden text lists all five names, and the number is kept from screen
  // readers.
  return (
    <Menu.Wrapper closeOnSelection={false} onToggle={({ isOpen }) => isOpen && onOpen()}>
      {({ getTriggerProps, getContentProps, closeMenu }) => (
        <>
          <FilterChip
            {...getTriggerProps()}
            isSelected={selected.length > 0}
            data-testid="app-filter-chip"
            aria-label={t('filter_bar_connector_dropdown_label')}
          >
            {selected.length === 0 ? (
              t('filter_by_app')
            ) : (
              <span className={styles.chosenApps}>
                <span className={visuallyHidden}>{selected.map(nameOf).join(', ')}</span>
                {selected.slice(0, shownIcons).map((filter) => (
                  <FilterIcon key={filter.id} filter={filter} size={16} />
                ))}
                {selected.length > shownIcons && (
                  <span aria-hidden="true">+{selected.length - shownIcons}</span>
                )}
              </span>
            )}
          </FilterChip>
          <Menu.Content {...getContentProps()} placement="bottom-end" minWidth={240}>
            <ConnectorFilterMenu
              options={options}
              pageFilters={pageFilters}
              closeMenu={() => closeMenu()}
            />
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}

export interface ConnectorFilterMenuProps extends ConnectorFilterProps {
  closeMenu: () => void;
}

/** For any menu. */
export function ConnectorFilterMenu({ options, pageFilters, closeMenu }: ConnectorFilterMenuProps) {
  const { t } = useTranslation();
  const { connectors, toggleConnector, clearConnectors } = pageFilters;
  const renderOption = (filter: FilterOf<'connector'>) => {
    // The tick is derived from the page filters at each render, and the checkbox is read-only: the
    // click on the row does the toggling.
    const isSelected = connectors.some(({ id }) => id === filter.id);
    return (
      <Menu.ActionItem
        key={filter.id}
        role="menuitemcheckbox"
        aria-checked={isSelected}
        data-testid={`FilterCheckbox-${toTestName(nameOf(filter))}`}
        withLeftAccessory={<Checkbox readOnly checked={isSelected} />}
        withRightAccessory={<FilterIcon filter={filter} size={16} />}
        onClick={() => toggleConnector(filter)}
      >
        <span translate="no" className={unlocalizableString}>
          {nameOf(filter)}
        </span>
      </Menu.ActionItem>
    );
  };
  // Beside the name, where it moves none of the rows that are being ticked.
  const label = (
    <span className={styles.appsLabel}>
      {t('filter_by')}
      {connectors.length > 0 && (
        <Button
          variant="transparent"
          size="small"
          className={styles.deselect}
          onClick={() => {
            // Clearing removes this button, which is rendered only while an app is chosen; the
            // menu is closed before that.
            closeMenu();
            clearConnectors();
          }}
        >
          {t('deselect_all')}
        </Button>
      )}
    </span>
  );
  // The label of the first segment also contains the button, so the segment is named by the plain
  // text instead of by that element.
  return (
    <>
      {options.connectorFilters.length > 0 && (
        <Menu.Segment withLabel={label} aria-labelledby={undefined} aria-label={t('filter_by')}>
          {options.connectorFilters.map(renderOption)}
        </Menu.Segment>
      )}
      {options.browserHistoryFilters.length > 0 && (
        <Menu.Segment withLabel={t('browser_history_filter_title')}>
          {options.browserHistoryFilters.map(renderOption)}
        </Menu.Segment>
      )}
      <AddAppsMenuRow apps={options.connectorFilters} />
    </>
  );
}

/**
 * Turns a shown name into the end of a test id: "custom.My App*" becomes "custom.My-App*", then
 * "custom.My-App", "My-App" and at last "my-app". The prefix is matched before the text is put in
 * lower case, so "Custom." would stay, and only its first occurrence goes. Tests that look rows up
 * by this id depend on these steps.
 */
function toTestName(label: string): string {
  return label.replaceAll(' ', '-').replaceAll('*', '').replace('custom.', '').toLowerCase();
}
