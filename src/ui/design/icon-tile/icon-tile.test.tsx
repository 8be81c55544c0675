/*
 * Checks in a browser which element a tile becomes from its props, and when a badge is left out.
 */
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { IconTile, type IconTileProps } from './icon-tile.tsx';
import { TileSizeContext } from './tile-size.ts';

it.each<[IconTileProps, string]>([
  [{ href: '#there' }, 'link'],
  [{ onClick: () => {} }, 'button'],
  [{}, 'presentation'],
])('with %j it is a %s', async (props, role) => {
  await renderInTheme(<IconTile {...props} data-testid="tile" content="☂" aria-label="Rain" />);
  const tile = page.getByTestId('tile');
  // Only the plain tile gets a `role` attribute from `IconTile`. The others have their role from
  // the element, so they are sought by role and name.
  if (role === 'presentation') await expect.element(tile).toHaveAttribute('role', role);
  else await expect.element(page.getByRole(role, { name: 'Rain' })).toBeVisible();
  // The outer measure of `xlarge`, the context's default.
  expect(tile.element().getBoundingClientRect().width).toBe(48);
});

it('has no room for a badge when small, unless the caller insists', async () => {
  const badge = (name: string) => <IconTile.Badge>{name}</IconTile.Badge>;
  // The first two take `small` from the context; the third brings its own size, which wins.
  await renderInTheme(
    <TileSizeContext value="small">
      <IconTile content="☂" withBadge={badge('hidden')} />
      <IconTile content="☂" withBadge={badge('forced')} overrideAlwaysBadge />
      <IconTile content="☂" withBadge={badge('roomy')} size="medium" />
    </TileSizeContext>,
  );
  // Waiting for these two first shows that the tree is rendered, so the missing badge can't merely
  // be late.
  await expect.element(page.getByText('forced')).toBeVisible();
  await expect.element(page.getByText('roomy')).toBeVisible();
  expect(page.getByText('hidden').query()).toBeNull();
});
