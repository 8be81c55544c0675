/*
 * Draws an icon button that opens a menu of the connected apps, each with a checkbox, and reports
 * the ticked ones as search filters. The choice isn't kept here: `apps` comes from the parent, and
 * each click hands a whole new list to `onChange`, which has to come back as `apps` before the
 * checkmarks change. The offered apps are derived from the connectors on each render.
 */
import type { SearchFilter } from '#api/search-filter.ts';
import { unlocalizableString } from '#i18n/text-classes.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Checkbox } from '#ui/design/checkbox/checkbox.tsx';
import { Filter } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { useConnectors } from '#ui/features/connectors/entry.ts';
import { ConnectorIcon } from '#ui/features/results/entry.ts';

export interface AppFilterProps {
  /** A filter for each app that is searched. Without any, all apps are. */
  apps: readonly SearchFilter[];
  disabled?: boolean;
  /**
   * Gets the complete new list, not the difference. The array in `apps` is never changed in place.
   */
  onChange: (apps: readonly SearchFilter[]) => void;
  onToggle: (event: { isOpen: boolean }) => void;
}

/** Narrows the search for sources to some of the connected apps. */
export function AppFilter({ apps, disabled = false, onChange, onToggle }: AppFilterProps) {
  const { t } = useTranslation();
  const offered = useOfferedApps();
  return (
    <Menu.Wrapper closeOnSelection={false} onToggle={onToggle}>
      {({ getTriggerProps, getContentProps, closeMenu }) => (
        <>
          <IconButton
            variant="borderless"
            size="small"
            aria-label={t('filter_by_app')}
            disabled={disabled}
            {...getTriggerProps()}
          >
            <UIIcon src={Filter} />
          </IconButton>
          <Menu.Content {...getContentProps()} placement="bottom-end" minWidth={240}>
            <Menu.Segment
              withLabel={
                <>
                  {t('filter_by')}
                  {apps.length > 0 && (
                    <Button
                      variant="borderless"
                      size="small"
                      onClick={() => {
                        // `closeOnSelection` is off so that several apps can be ticked in a row,
                        // so this button has to close the menu itself.
                        closeMenu();
                        onChange([]);
                      }}
                    >
                      {t('deselect_all')}
                    </Button>
                  )}
                </>
              }
            >
              {offered.map(({ type, name, iconUrl }) => {
                // The id of a filter holds the type of the connector, so an app is ticked when the
                // two are equal.
                const isSelected = apps.some(({ id }) => id === type);
                // The name travels along in the filter, so that the chip in the search field can
                // show it without asking for the connectors again.
                const filter: SearchFilter = {
                  id: type,
                  type: 'connector',
                  parameters: { connectorId: type, displayName: name },
                };
                return (
                  <Menu.ActionItem
                    key={type}
                    role="menuitemcheckbox"
                    aria-checked={isSelected}
                    withLeftAccessory={<Checkbox readOnly checked={isSelected} />}
                    withRightAccessory={
                      <ConnectorIcon connectorName={type} iconUrl={iconUrl} size={20} />
                    }
                    onClick={() =>
                      onChange(
                        isSelected ? apps.filter(({ id }) => id !== type) : [...apps, filter],
                      )
                    }
                  >
                    <span translate="no" className={unlocalizableString}>
                      {name}
                    </span>
                  </Menu.ActionItem>
                );
              })}
            </Menu.Segment>
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}

/** Each app once, whatever the number of its accounts. Stacks are no app. */
function useOfferedApps() {
  const { connectors } = useConnectors();
  // Keyed by type, so connectors of the types a, b, a give two entries. The name and icon of the
  // later account win.
  const apps = new Map(
    connectors.flatMap(({ id_attrs: ids, branding }) => {
      const type = ids?.type;
      const name = branding?.display_name;
      // Without a type there is nothing to filter by, and without a name nothing to show.
      if (!type || !name || type === 'veskstacks') return [];
      return [[type, { type, name, iconUrl: branding.icon_src }] as const];
    }),
  );
  // The spread makes a new array, so sorting in place touches nothing shared. Upper and lower case
  // don't affect the order.
  return [...apps.values()].sort((one, other) =>
    one.name.toLowerCase().localeCompare(other.name.toLowerCase()),
  );
}
