/*
 * Checks the row in a real browser: positions, stacking, Tab order and presses. The first test
 * runs once for each kind of button, since both must give the same layout and keyboard behaviour;
 * the second turns interactivity off.
 */
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Facepile } from './facepile.tsx';

const names = ['Ada', 'Ben', 'Cleo'];

it.each(['StylelessButton', 'Avatar'] as const)(
  'shows its items in order, the first on top, and Tab walks them so: %s',
  async (interactivity) => {
    const onClick = vi.fn();
    await renderInTheme(
      <Facepile interactivity={interactivity}>
        {names.map((name) => (
          <Facepile.Item key={name} aria-label={name} onClick={() => onClick(name)}>
            {name.slice(0, 1)}
          </Facepile.Item>
        ))}
      </Facepile>,
    );
    const items = names.map((name) => page.getByRole('button', { name }).element());
    const [first, second, third] = items.map((item) => item.getBoundingClientRect());
    if (!first || !second || !third) throw new Error('three items');
    // Without the legacy spacing each item after the first has a margin of -4, so it starts 4
    // pixels before its neighbour ends.
    expect(second.left).toBe(first.right - 4);
    expect(third.left).toBe(second.right - 4);
    // Two pixels in is the middle of the 4 pixel overlap, and at half height both round shapes
    // reach it. Whichever item is found there lies on top.
    const inOverlap = document.elementFromPoint(second.left + 2, second.top + second.height / 2);
    expect(items[0]?.contains(inOverlap)).toBe(true);

    for (const name of names) {
      await userEvent.tab();
      // Enter on a focused button fires its click, so the reported name tells which item Tab has
      // reached.
      await userEvent.keyboard('{Enter}');
      expect(onClick).toHaveBeenLastCalledWith(name);
    }
  },
);

it('has nothing to press when it isn’t interactive', async () => {
  const onClick = vi.fn();
  await renderInTheme(
    <Facepile isInteractive={false}>
      <Facepile.Item aria-label="Ada" onClick={onClick}>
        A
      </Facepile.Item>
    </Facepile>,
  );
  const item = page.getByRole('group', { name: 'Ada' });
  await item.click();
  expect(onClick).not.toHaveBeenCalled();
  await expect.element(item).toHaveAttribute('tabindex', '-1');
});
