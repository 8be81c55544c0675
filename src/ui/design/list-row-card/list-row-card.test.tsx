/*
 * Checks in a browser that a press on the card reaches its link, that a press on its actions does
 * not, and that there is no link without a click handler.
 */
import { expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { ListRowCard } from './list-row-card.tsx';

it('is a link as a whole, but for its actions', async () => {
  const onClick = vi.fn();
  const onShare = vi.fn();
  const share = (
    <button type="button" onClick={onShare}>
      Share
    </button>
  );
  const { rerender } = await renderInTheme(
    <ListRowCard withLabel="Harbour" withActions={share} withFooter="Footer" onClick={onClick} />,
  );
  // The link covers the footer, so whoever presses there meets the link.
  await page.getByText('Footer').click({ force: true });
  expect(onClick).toHaveBeenCalledOnce();
  await page.getByRole('button', { name: 'Share' }).click();
  expect(onShare).toHaveBeenCalledOnce();
  // Still one call: the press on Share did not reach the link as well.
  expect(onClick).toHaveBeenCalledOnce();

  await rerender(<ListRowCard withLabel="Harbour" withActions={share} />);
  // Unlike element(), query() gives null when nothing matches.
  expect(page.getByRole('link').query()).toBeNull();
});
