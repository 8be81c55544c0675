/*
 * Drives a data-described menu in a real browser page and checks what a user would notice. One
 * test measures where a long panel ends, one follows choosing rows and closing from a nested
 * panel, and one checks where the focus lands after a choice made by keyboard. Each renders a menu
 * of its own inside the theme and opens it through its anchor. Opening and closing take time, so
 * results that depend on them are polled for instead of read at once.
 */
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { DropdownMenu } from './dropdown-menu.tsx';

/**
 * The test passes no `closeMenu`; the button works only because the menu's rows clone this element
 * and put the handler in.
 */
function Panel({ closeMenu }: { closeMenu?: () => void }) {
  return (
    <button type="button" onClick={closeMenu}>
      Close all
    </button>
  );
}

it('ends inside the window, however many rows it has', async () => {
  const rows = Array.from({ length: 40 }, (_, row) => ({
    key: `${row}`,
    title: `Row ${row}`,
    // An empty handler is enough to make the row an action row instead of one that only tells
    // something.
    onClick() {},
  }));
  await renderInTheme(
    <div style={{ position: 'fixed', top: '40%', left: 300 }}>
      <DropdownMenu anchor={<button type="button">More</button>} config={{ sections: [rows] }} />
    </div>,
  );
  await page.getByRole('button', { name: 'More' }).click();
  const menu = page.getByRole('menu');
  await vi.waitFor(() => {
    const { top, bottom } = menu.element().getBoundingClientRect();
    // The anchor's top is at 40% of the window, so a larger top means that the panel stands below
    // it and was not moved up over it to fit.
    expect(top).toBeGreaterThan(window.innerHeight * 0.4);
    expect(bottom).toBeLessThan(window.innerHeight);
  }, 20_000);
});

it('runs what is chosen, shows what only tells, and lets a panel close everything', async () => {
  const onToggle = vi.fn();
  const rename = vi.fn();
  await renderInTheme(
    <DropdownMenu
      anchor={<button type="button">More</button>}
      onToggle={onToggle}
      config={{
        sections: [
          [{ key: 'who', title: 'Ada' }],
          [
            { key: 'rename', title: 'Rename', onClick: rename },
            { key: 'panel', title: 'Colour', submenuContent: <Panel /> },
          ],
        ],
        footer: <p>Footer</p>,
      }}
    />,
  );
  const more = page.getByRole('button', { name: 'More' });
  await more.click();
  await expect.element(page.getByText('Footer')).toBeVisible();
  await page.getByText('Ada').click();
  // Ada has no `onClick`, so clicking her neither chooses nor closes: the opening is still the
  // only call.
  expect(onToggle.mock.calls).toEqual([[true]]);
  await page.getByRole('menuitem', { name: 'Rename' }).click();
  expect(rename).toHaveBeenCalledOnce();
  await vi.waitFor(() => expect(onToggle.mock.calls).toEqual([[true], [false]]), 20_000);

  (more.element() as HTMLElement).focus();
  await userEvent.keyboard('{ArrowDown}');
  // Ada comes first but cannot take the focus, so the arrow key lands on Rename.
  await expect.element(page.getByRole('menuitem', { name: 'Rename' })).toHaveFocus();
  await page.getByRole('menuitem', { name: 'Colour' }).click();
  await page.getByRole('button', { name: 'Close all' }).click();
  // The button sits in the submenu's panel, yet it is the outer menu that closes and reports it.
  await vi.waitFor(() => expect(onToggle).toHaveBeenLastCalledWith(false), 20_000);
});

it('leaves the keyboard where a row has led it', async () => {
  // Moves the focus from within the row's handler, which runs before the menu is told of the
  // choice.
  const focusField = () => document.querySelector('input')?.focus();
  const week = { key: 'week', title: 'This week', onClick: focusField };
  await renderInTheme(
    <>
      <DropdownMenu
        anchor={<button type="button">More</button>}
        config={{ sections: [[{ key: 'stacks', title: 'Stacks', subItems: [week] }]] }}
      />
      <input aria-label="Question" />
    </>,
  );
  await page.getByRole('button', { name: 'More' }).click();
  // The first arrow reaches Stacks, the second opens its submenu and goes to the first row there.
  await userEvent.keyboard('{ArrowDown}{ArrowRight}');
  await expect.element(page.getByRole('menuitem', { name: 'This week' })).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('menu')).not.toBeInTheDocument();
  // Closing must not pull the focus back to the anchor once a handler has moved it elsewhere.
  await expect.element(page.getByLabelText('Question')).toHaveFocus();
});
