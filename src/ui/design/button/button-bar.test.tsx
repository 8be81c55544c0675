/*
 * Checks that a bar moves buttons into its menu as it gets narrower and back as it widens, and
 * that a split button keeps its menu while its main part is disabled. Widths are set on a
 * container, and the bar is given time to measure itself again after each change.
 */
import { expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { Menu } from '../menu/menu.ts';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Button } from './button.tsx';
import { ButtonBar } from './button-bar.tsx';
import { SplitButton } from './split-button.tsx';

const names = ['Share', 'Rename', 'Move', 'Delete'];

it('moves the buttons that don’t fit into a menu, and back', async () => {
  const onClick = vi.fn();
  const first: { current: HTMLElement | null } = { current: null };
  const more: { current: HTMLElement | null } = { current: null };
  // Four buttons of 100 with gaps of 8 need 424 pixels, so 500 holds them all. At 300 a third
  // would end at 316, and the trigger needs room too, which leaves two.
  const bar = (width: number) => (
    <div style={{ width }}>
      <ButtonBar.Overflow menuTrigger={<Button ref={more}>More</Button>}>
        {names.map((name) => (
          <Button
            key={name}
            ref={name === 'Share' ? first : undefined}
            id={name}
            style={{ width: 100 }}
            onClick={() => onClick(name)}
          >
            {name}
          </Button>
        ))}
      </ButtonBar.Overflow>
    </div>
  );
  // Queries by role pass over hidden elements, so the copies that the bar measures don't appear
  // here.
  const shown = () =>
    page
      .getByRole('button')
      .elements()
      .map((button) => button.textContent);

  const { rerender } = await renderInTheme(bar(500));
  await vi.waitFor(() => expect(shown()).toEqual(names), 20_000);
  await rerender(bar(300));
  await vi.waitFor(() => expect(shown()).toEqual(['Share', 'Rename', 'More']), 20_000);
  // The refs must point to the buttons that are seen, not to their measured copies.
  expect(first.current).toBe(page.getByRole('button', { name: 'Share' }).element());
  expect(more.current).toBe(page.getByRole('button', { name: 'More' }).element());
  await page.getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name: 'Delete' }).click();
  // The row in the menu runs the handler of the button it stands for, once.
  expect(onClick.mock.calls).toEqual([['Delete']]);
  await rerender(bar(500));
  await vi.waitFor(() => expect(shown()).toEqual(names), 20_000);
});

it('keeps the menu of a split button when its main part can’t be used', async () => {
  const onClick = vi.fn();
  await renderInTheme(
    <SplitButton
      disabled
      menuLabel="More"
      renderMenu={() => <Menu.ActionItem onClick={onClick}>Copy</Menu.ActionItem>}
    >
      Download
    </SplitButton>,
  );
  await expect.element(page.getByRole('button', { name: 'Download' })).toBeDisabled();
  await page.getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name: 'Copy' }).click();
  expect(onClick).toHaveBeenCalledOnce();
});
