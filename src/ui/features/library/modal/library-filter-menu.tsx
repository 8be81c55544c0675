/*
 * Renders a button with a menu of checkbox rows, one per source of library items, and a row that
 * clears them while any is ticked. No choice is kept here: the ticks are drawn from `filters`, and
 * a click hands a new array to `onChange`. The owner has to pass that array back in, or the ticks
 * stay as they were.
 */
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Checkbox } from '#ui/design/checkbox/checkbox.tsx';
import { Filter } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import type { LibraryFilter } from '../items/library-item.ts';

interface LibraryFilterMenuProps {
  labels: Record<LibraryFilter, PlainMessageKey>;
  filters: readonly LibraryFilter[];
  /**
   * Gets the whole next list, not the filter that was clicked. With `['your']`, a click on
   * `company` gives `['your', 'company']`, and a click on `your` after that gives `['company']`.
   */
  onChange: (filters: readonly LibraryFilter[]) => void;
}

/**
 * The rows stand in this order, while `filters` is in the order of the clicks. A new
 * `LibraryFilter` has to be added here by hand: the compiler demands it in `labels`, but not in
 * this array.
 */
const options: readonly LibraryFilter[] = ['your', 'company', 'vesk'];

/** Whose templates or tones are shown. All of them when nothing is chosen. */
export function LibraryFilterMenu({ labels, filters, onChange }: LibraryFilterMenuProps) {
  const { t } = useTranslation();
  // `closeOnSelection` is off so that several sources can be ticked in one go. The checkbox is
  // read-only because the row around it takes the click.
  return (
    <Menu.Wrapper<LibraryFilter>
      closeOnSelection={false}
      onSelection={(filter) =>
        onChange(
          filters.includes(filter) ? filters.filter((it) => it !== filter) : [...filters, filter],
        )
      }
    >
      {({ getTriggerProps, getContentProps, closeMenu }) => (
        <>
          <IconButton
            variant={filters.length > 0 ? 'opacity' : 'outline'}
            iconSize={18}
            {...getTriggerProps()}
            aria-label={t('filter_by')}
          >
            <UIIcon src={Filter} />
          </IconButton>
          <Menu.Content {...getContentProps()} placement="bottom-end" minWidth={232}>
            <Menu.Segment withLabel={t('filter_by')}>
              {options.map((option) => (
                <Menu.SelectItem
                  key={option}
                  role="menuitemcheckbox"
                  aria-checked={filters.includes(option)}
                  value={option}
                  withLeftAccessory={<Checkbox readOnly checked={filters.includes(option)} />}
                >
                  {t(labels[option])}
                </Menu.SelectItem>
              ))}
            </Menu.Segment>
            {filters.length > 0 && (
              <Menu.Segment>
                <Menu.ActionItem
                  onClick={() => {
                    onChange([]);
                    closeMenu();
                  }}
                >
                  {t('deselect_all')}
                </Menu.ActionItem>
              </Menu.Segment>
            )}
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}
