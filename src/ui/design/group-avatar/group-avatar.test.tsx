/*
 * Checks in a browser that members get the right size and stay inside the tile as the group
 * changes.
 */
import { expect, it } from 'vitest';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { GroupAvatar } from './group-avatar.tsx';

it('makes room as members come and go, for four of them', async () => {
  // Each letter is a member with itself as key, so "b" and "c" survive the change of names.
  const group = (names: string) => (
    <GroupAvatar aria-label="Team" size="large">
      {[...names].map((name) => (
        <GroupAvatar.Member key={name} data-testid={name}>
          {name}
        </GroupAvatar.Member>
      ))}
    </GroupAvatar>
  );
  const { container, rerender } = await renderInTheme(group('bcdef'));
  const widths = () =>
    [...container.querySelectorAll('.tvm-Avatar')].map(
      (avatar) => avatar.getBoundingClientRect().width,
    );
  // The fifth is in the document but not displayed, hence 0.
  expect(widths()).toEqual([24, 21, 15, 12, 0]);
  await rerender(group('abc'));
  // "a" arrives last yet stands first. Unsorted, the widths would be 15, 24, 21.
  expect(widths()).toEqual([24, 21, 15]);
  const tile = container.querySelector('.tvm-GroupAvatar')?.getBoundingClientRect();
  for (const avatar of container.querySelectorAll('.tvm-Avatar')) {
    const box = avatar.getBoundingClientRect();
    // It is close: the third member's middle is at 0.8 * 40 = 32, and half its width makes 39.5 of
    // 40.
    expect(tile && box.left >= tile.left && box.right <= tile.right).toBe(true);
    expect(tile && box.top >= tile.top && box.bottom <= tile.bottom).toBe(true);
  }
});
