/*
 * Shows the tabs in their plain, justified and responsive forms for the gallery. One stateful
 * component serves all three: it holds the selected id, and builds tabs and panels from the same
 * labels.
 */
import { useState } from 'react';
import type { Examples } from '../gallery/examples.ts';
import { Info } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Text } from '../text/text.tsx';
import { Tabs } from './tabs.tsx';
import type { TabsGroupProps } from './tabs-group.tsx';

export const examples: Examples = {
  Tabs: () => <Example name="plain" />,
  Justified: () => <Example name="justified" variant="justified" />,
  // The fixed width of 320 pixels keeps the row short, whatever the size of the window.
  Responsive: () => (
    <div style={{ width: 320 }}>
      <Example name="responsive" variant="responsive" />
    </div>
  ),
};

const labels = ['All', 'Documents', 'Messages', 'People', 'Calendar', 'Recently opened'];

function Example({ name, ...props }: TabsGroupProps & { name: string }) {
  // Ids carry the name, as in "justified-All", so that examples on one page don't share element
  // ids. The first value has to match a tab's id, or no panel shows.
  const [selectedTab, setSelectedTab] = useState(`${name}-All`);
  return (
    <Tabs selectedTab={selectedTab} onSelection={setSelectedTab}>
      <Tabs.Group aria-label="Kinds of results" {...props}>
        {labels.map((label) => (
          <Tabs.Tab
            key={label}
            id={`${name}-${label}`}
            withAccessory={label === 'All' && <UIIcon src={Info} size="small" />}
          >
            {label}
          </Tabs.Tab>
        ))}
      </Tabs.Group>
      {labels.map((label) => (
        <Tabs.Panel key={label} tabId={`${name}-${label}`} style={{ paddingBlock: 12 }}>
          <Text size="small" color="subtle">
            What was found in {label.toLowerCase()}
          </Text>
        </Tabs.Panel>
      ))}
    </Tabs>
  );
}
