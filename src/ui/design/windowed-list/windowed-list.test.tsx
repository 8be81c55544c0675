/*
 * Runs the list in a real browser with real keys, presses and drags. A small wrapper plays the
 * owner: it holds items and selection, feeds the list's reports back as props, and prints the
 * selected keys into an `output` element, where tests read them by the role `status`. Buttons
 * before and after the list give the Tab key somewhere to come from and go to. Drawing and focus
 * may follow an action late, so most results are waited for.
 */
import { useState } from 'react';
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { moveRows } from './move-rows.ts';
import { WindowedList, type WindowedListProps, type WindowedRowState } from './windowed-list.tsx';

/**
 * Each item is its own key and its label, so a row can be told by its text wherever it has moved.
 */
const numbers = (count: number) => Array.from({ length: count }, (_, index) => String(index));
const keyOf = (item: string) => item;
/**
 * Even items are 50 pixels high and odd ones 30. The height belongs to the item, not to its place.
 */
const renderRow = (item: string, row: WindowedRowState) => (
  <div style={{ height: Number(item) % 2 ? 30 : 50 }}>
    <span>{`Row ${item}`}</span>
    <button type="button" onClick={() => row.toggleSelection()}>{`Button ${item}`}</button>
  </div>
);

/**
 * Shared by the tests, so they look at its last call or clear it first.
 */
const onActivate = vi.fn();

/**
 * Props of a test come last and replace the defaults. The "After" button also takes away the first
 * item, whichever that is by then.
 */
function List({
  count = 10_000,
  ...props
}: { count?: number } & Partial<WindowedListProps<string>>) {
  const [items, setItems] = useState(() => numbers(count));
  const [selected, setSelected] = useState<ReadonlySet<string>>(new Set());
  return (
    <>
      <button type="button">Before</button>
      <div style={{ height: 300, overflow: 'auto' }} data-testid="page">
        {props.scrollsWithPage && <div style={{ height: 200 }}>Heading</div>}
        <WindowedList
          aria-label="List"
          items={items}
          getKey={keyOf}
          renderRow={renderRow}
          selected={selected}
          onSelectionChange={setSelected}
          onActivate={onActivate}
          drag={{
            group: 'rows',
            onMove: ({ items: moved, index }) => setItems(moveRows(items, moved, index)),
          }}
          {...props}
        />
      </div>
      <button type="button" onClick={() => setItems((all) => all.slice(1))}>
        After
      </button>
      <output>{[...selected].join(' ')}</output>
    </>
  );
}

/**
 * Part of the text is enough: a focused row holds its label and that of its button, while a
 * focused button has only its own.
 */
const focused = (text: string) =>
  vi.waitFor(() => expect(document.activeElement?.textContent).toContain(text), 20_000);

it('draws what is in view, of ten thousand rows', async () => {
  await renderInTheme(<List />);
  await expect.element(page.getByText('Row 0')).toBeVisible();
  // Rows are 40 pixels high on average, so about eight fill the 300 pixels; the limit leaves room
  // for some drawn out of view.
  expect(page.getByRole('row').elements().length).toBeLessThan(30);
  const grid = page.getByRole('grid', { name: 'List' }).element();
  grid.scrollTop = 200_000;
  // Each pair of rows is 80 pixels high, once it has been in view.
  await vi.waitFor(() => {
    const tops = page
      .getByRole('row')
      .elements()
      .map((element) => element.getBoundingClientRect())
      .sort((a, b) => a.top - b.top)
      .slice(1);
    expect(tops.some(({ top }) => top < 300)).toBe(true);
    // The second `slice` shifts the positions by one, so `tops[index]` is the row right above
    // `box`: neither gaps nor overlaps are allowed.
    for (const [index, box] of tops.slice(1).entries()) expect(box.top).toBe(tops[index]?.bottom);
  }, 20_000);
});

it('goes by keyboard, selects ranges, and lets the Tab key in and out', async () => {
  await renderInTheme(<List />);
  await page.getByRole('button', { name: 'Before' }).click();
  await userEvent.keyboard('{Tab}');
  await focused('Row 0');
  // The first step goes to row 1 without selecting. With Shift the range grows from there to 2 and
  // 3, then shrinks back to 2, so row 3 drops out again.
  await userEvent.keyboard('{ArrowDown}{Shift>}{ArrowDown}{ArrowDown}{ArrowUp}{/Shift}');
  await focused('Row 2');
  await expect.element(page.getByRole('status')).toHaveTextContent('1 2');
  await userEvent.keyboard('{End}');
  await focused('Row 9999');
  await expect.element(page.getByText('Row 9999')).toBeInViewport();
  await userEvent.keyboard('{ArrowUp}{Enter}');
  expect(onActivate.mock.lastCall?.[0]).toBe('9998');
  // Tab goes first to the button inside the row, then past all other rows out of the list. On the
  // way back it lands on the row itself, not on a button.
  await userEvent.keyboard('{Tab}');
  await focused('Button 9998');
  await userEvent.keyboard('{Tab}');
  await focused('After');
  await userEvent.keyboard('{Shift>}{Tab}{/Shift}');
  await focused('Row 9998');
  await userEvent.keyboard('{Home}');
  await focused('Row 0');
});

it('leaves a screen reader at the row that it goes to, also after the Tab key', async () => {
  await renderInTheme(<List count={5} />);
  await expect.element(page.getByText('Row 3')).toBeVisible();
  const before = page.getByRole('button', { name: 'Before' }).element() as HTMLElement;
  await userEvent.keyboard('{Tab}');
  // The Tab key is up again by now, so the focus that follows counts as set by a program: row 3
  // becomes the active one instead of handing the focus to row 0.
  before.focus();
  (page.getByRole('row').nth(3).element() as HTMLElement).focus();
  await userEvent.keyboard('{Enter}');
  expect(onActivate.mock.lastCall?.[0]).toBe('3');
});

it('keeps the focus in the list when its row moves, leaves the view or goes', async () => {
  await renderInTheme(<List />);
  await page.getByText('Row 2', { exact: true }).click();
  // Two moves up bring row 2 to the front, and `aria-rowindex` counts from 1.
  await userEvent.keyboard('{Alt>}{ArrowUp}{ArrowUp}{/Alt}');
  await focused('Row 2');
  await vi.waitFor(() => expect(document.activeElement?.ariaRowIndex).toBe('1'), 20_000);
  const grid = page.getByRole('grid', { name: 'List' }).element();
  grid.scrollTop = 100_000;
  await expect.element(page.getByText('Row 0', { exact: true })).not.toBeInTheDocument();
  await focused('Row 2');
  // Called on the element, since a real press would take the focus to the button. Row 2 is first
  // now and is removed; row 0 moves into its place and gets the focus.
  (page.getByRole('button', { name: 'After' }).element() as HTMLElement).click();
  await focused('Row 0');
});

it('a press on a button of a row is not one on the row', async () => {
  onActivate.mockClear();
  await renderInTheme(<List count={5} />);
  await page.getByRole('button', { name: 'Button 3' }).click();
  await expect.element(page.getByRole('status')).toHaveTextContent('3');
  expect(onActivate).not.toHaveBeenCalled();
  // With Control the press takes row 3 out of the selection again; only the plain press below
  // activates it.
  await page.getByText('Row 3').click({ modifiers: ['Control'] });
  await expect.element(page.getByRole('status')).toHaveTextContent('');
  await page.getByText('Row 3').click();
  expect(onActivate.mock.calls.map(([item]) => item)).toEqual(['3']);
});

it('drags the selected rows together', async () => {
  await renderInTheme(<List count={6} />);
  for (const name of ['Button 1', 'Button 3']) await page.getByRole('button', { name }).click();
  await userEvent.dragAndDrop(page.getByText('Row 1'), page.getByText('Row 5'), {
    targetPosition: { x: 4, y: 28 },
    // While something is dragged, the pointer is over an element of its own.
    force: true,
  });
  await vi.waitFor(() => {
    const order = page.getByRole('row').elements();
    // The character at 4 is the digit after "Row ". Rows 1 and 3 go together to place 6, after the
    // last, and keep their order.
    expect(order.map(({ textContent }) => textContent?.[4]).join('')).toBe('024513');
  }, 20_000);
});

it('scrolls with its page, passes headings over', async () => {
  await renderInTheme(<List scrollsWithPage isHeading={(item) => Number(item) % 10 === 0} />);
  await page.getByText('Row 1', { exact: true }).click();
  await userEvent.keyboard('{Control>}a{/Control}{End}');
  await focused('Row 9999');
  await expect.element(page.getByText('Row 9999')).toBeInViewport();
  // Eight steps lead from 9999 to 9991. The ninth would reach the heading 9990 and goes on to
  // 9989.
  await userEvent.keyboard('{ArrowUp>9/}');
  await focused('Row 9989');
  // Every tenth item is a heading, so selecting all leaves out 1,000 of 10,000.
  expect(page.getByRole('status').element().textContent?.split(' ')).toHaveLength(9000);
  page.getByTestId('page').element().scrollTop = 0;
  await expect.element(page.getByText('Heading')).toBeInViewport();
  // The heading takes 200 of the 300 pixels, so row 0 fits below it.
  await expect.element(page.getByText('Row 0', { exact: true })).toBeInViewport();
});
