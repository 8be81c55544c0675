/*
 * Gallery examples of a selectable list, one plain and one with rounded rows. Both share the same
 * heading and three rows, each row a link with an icon on either side of its name.
 */
import type { Examples } from '../gallery/examples.ts';
import { ChevronRight, Info } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { List, type ListProps } from './list.tsx';

export const examples: Examples = {
  List: () => <Example spacing="small" />,
  Rounded: () => <Example spacing="xsmall" borderRadius="Medium" paddingX="8" />,
};

function Example(props: ListProps) {
  // Spread after isSelectable, the properties may switch it off, but the width of 320 stands. The
  // second row, "Budget", is the selected one.
  return (
    <List isSelectable {...props} style={{ width: 320 }}>
      <List.Label withText="Sources" spacing="xsmall" />
      {['Roadmap 2027', 'Budget', 'Notes of the kick-off'].map((name, index) => (
        <List.Item key={name} asChild isSelected={index === 1} gap="small">
          <a href="#list">
            <List.Accessory>
              <UIIcon src={Info} size="small" />
            </List.Accessory>
            <List.Content>{name}</List.Content>
            <List.Accessory>
              <UIIcon src={ChevronRight} size="small" />
            </List.Accessory>
          </a>
        </List.Item>
      ))}
    </List>
  );
}
