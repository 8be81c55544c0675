/*
 * Draws a filter button that opens a menu with the given choices. It keeps no choice itself:
 * `filter` marks the current item and names it on the button, and a pick goes out through
 * `onChoose`. Storing the pick is up to the parent.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Filter } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { type StackFilterChoice, StackPageFilter } from '../data/stack-filter.ts';

export interface StackFilterMenuProps {
  choices: readonly StackFilterChoice[];
  /** The value of the chosen one. */
  filter: number;
  /**
   * Gets the whole choice, not just its value, since the items carry the choice objects; the
   * parent can read the name for its events.
   */
  onChoose: (choice: StackFilterChoice) => void;
}

/** Chooses which stacks a list shows, where there is no room for chips. */
export function StackFilterMenu({ choices, filter, onChoose }: StackFilterMenuProps) {
  const { t } = useTranslation();
  // Who doesn't see all of their stacks should know why.
  const chosen = choices.find(({ value }) => value === filter && value !== StackPageFilter.all);
  // Undefined when all stacks are shown or the filter is unknown. The button then has just its
  // icon, and `filter(Boolean)` keeps a stray colon out of the label. With a filter, the label
  // reads as the general label, a colon and the filter's name.
  const filterName = chosen && t(chosen.labelKey);
  return (
    <Menu.Wrapper<StackFilterChoice> onSelection={onChoose}>
      {({ getTriggerProps, getContentProps }) => (
        <>
          <Tooltip title={t('filter_option_label')}>
            <Button
              variant="transparent"
              hasUnderline={false}
              withDropdownIcon
              {...getTriggerProps()}
              aria-label={[t('filter_option_label'), filterName].filter(Boolean).join(': ')}
            >
              <UIIcon src={Filter} size="small" />
              {filterName}
            </Button>
          </Tooltip>
          <Menu.Content {...getContentProps()} minWidth={236}>
            <Menu.Segment withLabel={t('filter_option_label')}>
              {choices.map((choice) => (
                <Menu.SelectItem
                  key={choice.value}
                  value={choice}
                  selected={choice.value === filter}
                  withLeftAccessory={<UIIcon src={choice.icon} size="small" />}
                >
                  {t(choice.labelKey)}
                </Menu.SelectItem>
              ))}
            </Menu.Segment>
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}
