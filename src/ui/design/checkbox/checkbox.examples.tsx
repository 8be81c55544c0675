/*
 * Shows checkboxes in two roles. In the form rows they stand beside a label and keep their own
 * state, from `defaultChecked` on. In the menu the state belongs to `AppFilter`: a click on an
 * item changes the list of chosen names, and the next rendering turns that list into
 * `aria-checked` and the checkbox's `checked`.
 */
import { useState } from 'react';
import { Button } from '../button/button.tsx';
import { FormLabel } from '../form/form-label.tsx';
import { FormRow } from '../form/form-row.tsx';
import type { Examples } from '../gallery/examples.ts';
import { Menu } from '../menu/menu.ts';
import { Checkbox } from './checkbox.tsx';

/**
 * Each name is label, React key and the value kept in `chosen`, so no name may come twice.
 */
const apps = ['Calendar', 'Documents', 'Messages'];

export const examples: Examples = {
  Checkbox: () => (
    <>
      <FormRow variant="control">
        <FormLabel variant="control" withControl={<Checkbox defaultChecked />}>
          Search my files too
        </FormLabel>
      </FormRow>
      <FormRow variant="control">
        <FormLabel
          variant="control"
          withControl={<Checkbox />}
          subtext="You can change this later."
        >
          Start with the computer
        </FormLabel>
      </FormRow>
      <FormRow variant="control">
        <FormLabel variant="control" withControl={<Checkbox disabled defaultChecked />}>
          Decided by your team
        </FormLabel>
      </FormRow>
    </>
  ),
  'In a menu': () => <AppFilter />,
};

function AppFilter() {
  const [chosen, setChosen] = useState(['Calendar']);
  return (
    <Menu.Wrapper closeOnSelection={false}>
      {({ getTriggerProps, getContentProps }) => (
        <>
          <Button variant="opacity" withDropdownIcon {...getTriggerProps()}>
            Apps
          </Button>
          <Menu.Content {...getContentProps()} minWidth={200}>
            <Menu.Segment>
              {apps.map((app) => {
                // From `['Calendar']`, a click on Messages gives `['Calendar', 'Messages']`, and
                // one on Calendar then leaves `['Messages']`. Both ways make a new array, since
                // React skips an update to the same object.
                const isChosen = chosen.includes(app);
                // The item carries the role, the state and the click. The checkbox only mirrors
                // `isChosen` and is therefore `readOnly`.
                return (
                  <Menu.ActionItem
                    key={app}
                    role="menuitemcheckbox"
                    aria-checked={isChosen}
                    withLeftAccessory={<Checkbox readOnly checked={isChosen} />}
                    onClick={() =>
                      setChosen(isChosen ? chosen.filter((name) => name !== app) : [...chosen, app])
                    }
                  >
                    {app}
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
