/*
 * Shows a button with the name of the current filter and a menu to change it. The choice isn't
 * kept here: the caller passes it in, hears of a selection through `onChange`, and has to pass the
 * new value back before the button and the selected item change.
 */
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Menu } from '#ui/design/menu/menu.ts';

/**
 * `satisfies` checks the message keys but keeps the literal names, from which `StudioFilter` is
 * derived. The menu below lists its values by hand, so a new filter needs an entry in both places.
 */
const labels = {
  all: 'agent_studio_filter_all_agents',
  own: 'agent_studio_filter_your_agents',
} as const satisfies Record<string, PlainMessageKey>;

export type StudioFilter = keyof typeof labels;

export interface StudioFilterMenuProps {
  filter: StudioFilter;
  onChange: (filter: StudioFilter) => void;
}

/** Whose agents the studio shows. */
export function StudioFilterMenu({ filter, onChange }: StudioFilterMenuProps) {
  const { t } = useTranslation();
  return (
    <Menu.Wrapper<StudioFilter> onSelection={onChange}>
      {({ getTriggerProps, getContentProps }) => (
        <>
          <Button variant="borderless" withDropdownIcon {...getTriggerProps()}>
            {t(labels[filter])}
          </Button>
          <Menu.Content {...getContentProps()} placement="bottom-end" minWidth={180}>
            <Menu.Segment>
              {(['all', 'own'] as const).map((value) => (
                <Menu.SelectItem key={value} value={value} selected={value === filter}>
                  {t(labels[value])}
                </Menu.SelectItem>
              ))}
            </Menu.Segment>
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}
