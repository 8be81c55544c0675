/*
 * Checks in a browser how a list's settings reach its rows, how paddings and gaps come out as
 * computed styles, and how a row merges with an element of the caller.
 */
import { expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { List } from './list.tsx';

/**
 * Finds the innermost element with the text: the row itself for plain text, or the cell where
 * there is one.
 */
const styleOf = (text: string) => getComputedStyle(page.getByText(text).element());

it('hands its settings to the rows, which may differ', async () => {
  await renderInTheme(
    <List isSelectable borderRadius="Medium">
      <List.Item isSelected>inherits</List.Item>
      <List.Item isSelectable={false} isSelected>
        differs
      </List.Item>
      <List.Item
        withSubList={
          <List borderRadius="Large">
            <List.Item>inner</List.Item>
          </List>
        }
      >
        outer
      </List.Item>
      <List.Label withText="heading" />
    </List>,
  );
  expect(page.getByText('inherits').element()).toHaveClass('tvm-List-item--isSelected');
  // Selected but not selectable, so the background stays transparent.
  expect(styleOf('differs').backgroundColor).toBe('rgba(0, 0, 0, 0)');
  expect(styleOf('differs').cursor).not.toBe('pointer');
  // The inner list does not ask for this. It stands beside the outer row, not in it, so the
  // pointer comes from the settings and not from CSS inheritance.
  expect(styleOf('inner').cursor).toBe('pointer');
  // The inner row has the outer radius, although its own list names another.
  expect(styleOf('inner').borderRadius).toBe(styleOf('outer').borderRadius);
  expect(styleOf('heading').cursor).not.toBe('pointer');
});

it('lets an axis win over its side, and separates the cells of a row', async () => {
  await renderInTheme(
    <List>
      <List.Item paddingX="8" paddingLeft="20" gap={10}>
        <List.Content>content</List.Content>
        <List.Accessory>accessory</List.Accessory>
      </List.Item>
    </List>,
  );
  const row = page.getByText('content').element().parentElement ?? document.body;
  // The paddingX of "8" wins over the paddingLeft of "20".
  expect(getComputedStyle(row).paddingLeft).toBe('8px');
  // A gap given as a number counts as pixels, and the second cell carries it.
  expect(styleOf('accessory').marginLeft).toBe('10px');
});

it('makes an element of the caller the row', async () => {
  const ownClick = vi.fn();
  const rowClick = vi.fn();
  await renderInTheme(
    <List isSelectable>
      <List.Item asChild onClick={rowClick} className="row">
        <button type="button" className="own" onClick={ownClick}>
          Budget
        </button>
      </List.Item>
    </List>,
  );
  // The list item is the wrapper, and the caller's button inside it is the row.
  const button = page.getByRole('listitem').getByRole('button', { name: 'Budget' });
  await expect.element(button).toHaveClass('tvm-List-item', 'row', 'own');
  await button.click();
  expect(ownClick).toHaveBeenCalledOnce();
  // One press runs both handlers, the button's own and the one given to the row.
  expect(rowClick).toHaveBeenCalledOnce();
});
