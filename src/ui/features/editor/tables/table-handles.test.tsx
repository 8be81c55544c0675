/*
 * Runs the table handles in a real browser and checks mostly the markdown that the editor hands
 * back. Each test opens its own editor through openTable, whose helpers find handles by their data
 * attribute and wait for them to appear. Results are polled, since they arrive some time after the
 * input.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { openEditor } from '../testing/open-editor.tsx';

const table = '| a | b |\n| --- | --- |\n| c | d |';

/**
 * Properties come last, so a test can override editable.
 */
async function openTable(markdown = table, properties = {}) {
  const editor = await openEditor(markdown, { editable: true, ...properties });
  editor.text.style.margin = '40px';
  // Looks the handle up anew on each call, because elements may be replaced between steps.
  const handle = (name: string, place = 0) => {
    const found = [...editor.text.querySelectorAll<HTMLElement>(`[data-table-handle="${name}"]`)];
    return found.at(place);
  };
  const pressHandle = async (name: string, place = 0) => {
    await expect.poll(() => handle(name, place)).toBeTruthy();
    const found = handle(name, place);
    // Forced, so that the click doesn't wait for the handle to pass the checks on whether it can
    // be clicked.
    if (found) await userEvent.click(found, { force: true });
  };
  return {
    ...editor,
    handle,
    pressHandle,
    enter: (text: string) => userEvent.click(editor.screen.getByText(text, { exact: true })),
    async choose(name: string, item: string) {
      await pressHandle(name);
      await userEvent.click(page.getByRole('menuitem', { name: item }));
    },
    written: () => editor.got.at(-1),
  };
}

test('columns and rows move, and come back to where they were', async () => {
  const { enter, choose, pressHandle, written } = await openTable();
  await enter('d');
  await choose('column-1', 'Move column left');
  await expect.poll(written).toBe('| b | a |\n| --- | --- |\n| d | c |');
  await choose('column-0', 'Move column right');
  await expect.poll(written).toBe(table);
  // The header mark belongs to the row and moves with it, so the separator line ends up below the
  // second row.
  await choose('row-1', 'Move row up');
  await expect.poll(written).toBe('| c | d |\n| a | b |\n| --- | --- |');
  await pressHandle('column-0');
  const left = page.getByRole('menuitem', { name: 'Move column left' });
  await expect.element(left).toHaveAttribute('aria-disabled', 'true');
});

test('rows and columns are added between others and at the end, and deleted', async () => {
  // Cells with widths are written in a form of their own, without a separator line.
  const { enter, choose, pressHandle, written } = await openTable(
    '| {w=80}a | {w=90}b |\n| {w=80}c | {w=90}d |',
  );
  await enter('a');
  await pressHandle('insert-row');
  await expect
    .poll(written)
    .toBe('| {w=80}a | {w=90}b |\n| {w=80} | {w=90} |\n| {w=80}c | {w=90}d |');
  await pressHandle('append-row');
  await expect.poll(written).toMatch(/\n\| &nbsp; \| {2}\|$/);
  // The later row goes first, as deleting row 1 would shift the index of row 3.
  await choose('row-3', 'Delete');
  await choose('row-1', 'Delete');
  await pressHandle('insert-column');
  // Unlike a new row, a new column has no widths to take over.
  await expect.poll(written).toBe('|  | {w=80}a | {w=90}b |\n|  | {w=80}c | {w=90}d |');
  await choose('column-0', 'Delete');
  await expect.poll(written).toBe('| {w=80}a | {w=90}b |\n| {w=80}c | {w=90}d |');
});

test('a column is drawn wider by its edge, and never too narrow', async () => {
  const { text, screen, handle, written } = await openTable();
  const drag = async (by: number) => {
    await userEvent.hover(screen.getByText('a', { exact: true }));
    await expect.poll(() => handle('resize')).toBeTruthy();
    const zone = handle('resize');
    const { x, y } = zone?.getBoundingClientRect() ?? new DOMRect();
    const at = (type: string, clientX: number) =>
      zone?.dispatchEvent(
        new PointerEvent(type, { bubbles: true, pointerId: 1, clientX, clientY: y + 4 }),
      );
    // The zone is 10 pixels wide, so 5 from its left is the column's edge.
    at('pointerdown', x + 5);
    at('pointermove', x + 5 + by);
    // The line shows that the press has been rendered; a release before that would find no drag to
    // end.
    await expect.poll(() => text.querySelector('[data-table-handle] + div')).toBeTruthy();
    at('pointerup', x + 5 + by);
  };
  const widths = () =>
    [...(written() ?? '').matchAll(/w=(\d+)/g)].map(([, width]) => Number(width));
  await drag(-2000);
  // Dragging one column gives all four cells a width.
  await expect.poll(widths).toHaveLength(4);
  const [first, second] = widths();
  expect(first).toBe(64);
  await drag(50);
  // 64 and 50 make 114 in both rows, and the other column keeps its width.
  await expect.poll(widths).toEqual([114, second, 114, second]);
});

test('a table that can’t be changed has no handles', async () => {
  const { enter, text } = await openTable(table, { editable: false });
  await enter('a');
  expect(text.querySelector('[data-table-handle]')).toBeNull();
});

test('an arrow key ends a selection within its cell', async () => {
  const { screen, written } = await openTable();
  await userEvent.dblClick(screen.getByText('c', { exact: true }));
  // The double click selects the word, and the arrow collapses the selection to its end, so the x
  // lands behind the c.
  await userEvent.keyboard('{ArrowRight}x');
  await expect.poll(written).toBe('| a | b |\n| --- | --- |\n| cx | d |');
});
