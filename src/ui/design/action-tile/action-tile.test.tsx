/*
 * Checks in a real browser what ActionTile decides by itself: which slots are left at the small
 * size, and how long it counts as hovered while the focus travels through it. Both tests build
 * their tile with one helper, which varies the width and the props.
 */
import { expect, it } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { ActionTile, type ActionTileProps } from './action-tile.tsx';

const label = 'Sum up what changed in the plan for the spring';

const tile = (props: Partial<ActionTileProps> & { width: number }) => {
  const { width, ...others } = props;
  return (
    <div style={{ width, padding: '80px 0' }}>
      <ActionTile
        data-testid="tile"
        withLabel={label}
        withSubtext="explanation"
        withEndAccessory={<button type="button">Dismiss</button>}
        {...others}
      />
    </div>
  );
};

it('has no room for more than a label when small', async () => {
  await renderInTheme(tile({ size: 'small', width: 500 }));
  await expect.element(page.getByText(label)).toBeVisible();
  // query() looks once and doesn't wait, so the visible label above has to prove first that the
  // tile is rendered.
  expect(page.getByText('explanation').query()).toBeNull();
  expect(page.getByRole('button').query()).toBeNull();
});

it('stays hovered while the focus moves inside, and shows a cut label whole', async () => {
  await renderInTheme(
    <>
      <p>elsewhere</p>
      {tile({ width: 160, tabIndex: 0 })}
    </>,
  );
  // The pointer may still rest where the last test has left it.
  await page.getByText('elsewhere').hover();
  const element = page.getByTestId('tile');
  // Counts the elements with the label's text: 1 is the label alone, 2 means that the tooltip
  // repeats it.
  const labels = () => page.getByText(label).elements().length;
  await expect.poll(labels).toBe(1);
  await userEvent.tab();
  await expect.poll(labels).toBe(2);
  // The first tab reached the tile itself through its tabIndex, and this one reaches the button
  // inside.
  await userEvent.tab();
  await expect.element(page.getByRole('button', { name: 'Dismiss' })).toHaveFocus();
  await expect.element(element).toHaveAttribute('data-is-hovered', 'true');
  await userEvent.tab();
  await expect.element(element).toHaveAttribute('data-is-hovered', 'false');
  await expect.poll(labels).toBe(1);
});
