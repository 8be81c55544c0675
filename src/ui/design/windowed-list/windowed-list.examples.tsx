/*
 * Shows ten thousand rows of unequal height in a box of 360 pixels, with a checkbox and a menu in
 * each. The component owns the order and the selection; the list reports changes through callbacks
 * and gets the new state back as props. A drop goes through `moveRows`, a checkbox through the
 * `toggleSelection` that comes with the row state.
 */
import { useCallback, useState } from 'react';
import { IconButton } from '../button/icon-button.tsx';
import { Checkbox } from '../checkbox/checkbox.tsx';
import type { Examples } from '../gallery/examples.ts';
import { More } from '../icons/glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Menu } from '../menu/menu.ts';
import { Text } from '../text/text.tsx';
import { Tooltip } from '../tooltip/tooltip.tsx';
import { moveRows } from './move-rows.ts';
import { WindowedList, type WindowedRowState } from './windowed-list.tsx';

export const examples: Examples = {
  '10,000 rows': () => <Documents />,
};

interface Document {
  id: string;
  name: string;
  /** Absent for some, so that rows are of unequal height. */
  snippet: string | undefined;
}

const words = ['Launch', 'Budget', 'Interview', 'Pilot', 'Partner', 'Harbour', 'Review'];

/**
 * The id is the first position and stays with the document when it moves. Index 7, for example,
 * gives id 7 and "Launch notes 8", without a snippet as 7 is no multiple of 3.
 */
const documents: readonly Document[] = Array.from({ length: 10_000 }, (_, index) => ({
  id: String(index),
  name: `${words[index % words.length]} notes ${index + 1}`,
  snippet: index % 3 === 0 ? 'Agreed on the next steps, and on who takes them.' : undefined,
}));

const idOf = ({ id }: Document) => id;

function Documents() {
  const [items, setItems] = useState(documents);
  // Ids, not positions: "Budget notes 2" and "Interview notes 3" start out selected, as
  // neighbours.
  const [selected, setSelected] = useState<ReadonlySet<string>>(new Set(['1', '2']));
  return (
    <div style={{ height: 360 }}>
      <WindowedList
        aria-label="Documents"
        items={items}
        getKey={idOf}
        renderRow={useCallback(
          (document: Document, row: WindowedRowState) => <Row document={document} row={row} />,
          [],
        )}
        selected={selected}
        onSelectionChange={setSelected}
        drag={{
          group: 'documents',
          // The index counts places in the order before the move, so it has to be applied to the
          // same `items` that the list was given.
          onMove: ({ items: moved, index }) => setItems(moveRows(items, moved, index)),
        }}
      />
    </div>
  );
}

/**
 * All that it shows comes from its two arguments, which is why the callback around it needs no
 * dependencies. The checkbox asks for a range only when a mouse event with the Shift key changed
 * it; otherwise it toggles its own row.
 */
function Row({ document, row }: { document: Document; row: WindowedRowState }) {
  return (
    <div style={{ display: 'flex', alignItems: 'center', gap: 12, padding: '8px 12px' }}>
      <Checkbox
        aria-label={`Select ${document.name}`}
        checked={row.isSelected}
        onChange={({ nativeEvent }) =>
          row.toggleSelection({
            isRange: nativeEvent instanceof MouseEvent && nativeEvent.shiftKey,
          })
        }
      />
      <div style={{ flex: 1, minWidth: 0 }}>
        <Text tagName="div" size="small">
          {document.name}
        </Text>
        {document.snippet && (
          <Text tagName="div" size="small" color="subtle">
            {document.snippet}
          </Text>
        )}
      </div>
      <Menu.Wrapper>
        {({ getTriggerProps, getContentProps }) => (
          <>
            <Tooltip title="More">
              <IconButton
                {...getTriggerProps()}
                variant="borderless"
                size="small"
                aria-label={`More for ${document.name}`}
              >
                <UIIcon src={More} />
              </IconButton>
            </Tooltip>
            <Menu.Content {...getContentProps()} placement="bottom-end">
              <Menu.Segment>
                <Menu.ActionItem value="rename">Rename</Menu.ActionItem>
                <Menu.ActionItem value="remove">Remove</Menu.ActionItem>
              </Menu.Segment>
            </Menu.Content>
          </>
        )}
      </Menu.Wrapper>
    </div>
  );
}
