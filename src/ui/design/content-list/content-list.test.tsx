/*
 * Runs the list in a real browser, where rows are reported by an IntersectionObserver, and follows
 * one list through expanding, collapsing and a change of items. Reports arrive later than the
 * render, so the test waits for them.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { ContentList, type ContentListProps } from './content-list.tsx';

const onClickExpand = vi.fn();
const onItemShown = vi.fn();
beforeEach(() => vi.clearAllMocks());

const itemsOf = (...titles: string[]) =>
  titles.map((title) => ({ url: `#${title}`, title, icon: null, metadata: 'Today' }));

/**
 * Passes a new onItemShown function at each render, so the observer is set up again each time;
 * rows already reported must still not come twice.
 */
function Example(props: ContentListProps) {
  return (
    <ContentList
      expandLabel="Show all"
      collapseLabel="Show less"
      onClickExpand={onClickExpand}
      onItemShown={(item) => onItemShown(item.title)}
      {...props}
    />
  );
}

it('shows the first rows, then all, and reports each row once', async () => {
  // Each call has one title as its argument, so flat() turns [['a'], ['b']] into ['a', 'b'].
  const shown = () => onItemShown.mock.calls.flat();
  const { rerender } = await renderInTheme(
    <Example items={itemsOf('a', 'b', 'c', 'd', 'e', 'f')} />,
  );
  await vi.waitFor(() => expect(shown()).toEqual(['a', 'b', 'c', 'd', 'e']), 20_000);
  await page.getByRole('button', { name: 'Show all' }).click();
  // Only f is added, although all six rows are observed anew.
  await vi.waitFor(() => expect(shown()).toEqual(['a', 'b', 'c', 'd', 'e', 'f']), 20_000);
  expect(page.getByRole('link').elements()).toHaveLength(6);
  await page.getByRole('button', { name: 'Show less' }).click();
  expect(page.getByRole('link').elements()).toHaveLength(5);
  // Collapsing doesn't call it.
  expect(onClickExpand).toHaveBeenCalledOnce();

  onItemShown.mockClear();
  // Other items start the reports afresh, so a and b count again, in their new order.
  await rerender(<Example items={itemsOf('b', 'a')} />);
  await vi.waitFor(() => expect(shown()).toEqual(['b', 'a']), 20_000);
  expect(page.getByText('Today').elements()).toHaveLength(2);
});
