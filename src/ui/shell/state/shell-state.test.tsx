/*
 * Checks the shell's shared hooks and the image download in a real browser. No jotai Provider is
 * set up, so the panel and the scroll flag live in the default store: hooks rendered apart see the
 * same values, and what one test leaves there the next one finds. Values are read through
 * `result.current` after each change, since an object taken earlier keeps its old ones.
 */
import { useRef } from 'react';
import { MemoryRouter, useNavigate } from 'react-router';
import { afterEach, expect, test, vi } from 'vitest';
import { render, renderHook } from 'vitest-browser-react';
import { readLocalStorageJson } from '#ui/page/settings/local-settings.ts';
import { downloadImage } from './download-image.ts';
import { usePageScrolled } from './page-scroll.ts';
import { useSearchQueryId } from './search-query-id.ts';
import { useCorvaneSidePanel } from './side-panel.ts';

/**
 * An upper limit, not a delay: `vi.waitFor` returns as soon as the expectation holds.
 */
const patience = { timeout: 20_000 };

// Runs after a failed expectation too, so that the replaced `click` and `fetch` don't reach the
// next test.
afterEach(() => vi.restoreAllMocks());

const Details = ({ id }: { id: string }) => <p>{id}</p>;

function Page() {
  const ref = useRef<HTMLDivElement>(null);
  // Passing the element makes this the one that sets the flag; calls without it only read.
  usePageScrolled(ref);
  // 500 pixels of content in 50 give 450 to scroll, so a `scrollTop` of 40 holds. Without the
  // overflow it would stay 0.
  return (
    <div ref={ref} data-testid="page" style={{ height: 50, overflow: 'auto' }}>
      <div style={{ height: 500 }} />
    </div>
  );
}

test('the side panel shows what a page opens and closes with the page', async () => {
  const { result, act, rerender } = await renderHook(
    () => ({ navigate: useNavigate(), panel: useCorvaneSidePanel() }),
    { wrapper: MemoryRouter },
  );
  // Can be kept from the first render, as `useCallback` hands out the same function while the
  // setter is the same.
  const { openCorvaneSidePanel } = result.current.panel;
  await act(() => openCorvaneSidePanel({ component: Details, props: { id: '7' } }));
  expect(result.current.panel).toMatchObject({
    corvaneSidePanelActive: true,
    corvaneSidePanelContentMode: true,
    corvaneSidePanelContent: { type: Details, props: { id: '7' } },
  });
  await act(() => openCorvaneSidePanel({ title: 'Brief', content: 'Text', actions: 'Send' }));
  // The path is still "/", so rendering again must not close the panel.
  await rerender();
  expect(result.current.panel).toMatchObject({
    corvaneSidePanelActive: true,
    corvaneSidePanelContentMode: false,
    corvaneSidePanelTitle: 'Brief',
    corvaneSidePanelActions: 'Send',
  });

  // The new path differs from the remembered one, which makes the effect in the hook set
  // `isActive` to false.
  await act(() => result.current.navigate('/stacks'));
  await vi.waitFor(() => expect(result.current.panel.corvaneSidePanelActive).toBe(false), patience);
  // Closing leaves the content, which is still seen while the panel slides away.
  expect(result.current.panel.corvaneSidePanelContent).toBe('Text');
});

test('the id of a query is there again after a reload', async () => {
  const { result, act } = await renderHook(useSearchQueryId);
  let id = '';
  await act(() => {
    id = result.current.createSearchQueryId();
  });
  expect(result.current.searchQueryUuid).toBe(id);
  // A reload begins with what is stored, so the storage is read here and not the hook.
  expect(readLocalStorageJson('searchQueryId')).toBe(id);
  await act(() => result.current.clearSearchQueryId());
  expect(readLocalStorageJson('searchQueryId')).toBe('');
});

test('the window knows whether its page has left the top', async () => {
  const { result } = await renderHook(() => usePageScrolled());
  const other = await renderHook(() => usePageScrolled());
  const page = await render(<Page />);
  page.getByTestId('page').element().scrollTop = 40;
  await vi.waitFor(() => expect(result.current.pageScrolled).toBe(true), patience);
  // A reader without an element has registered no cleanup, so its end must not reset the flag.
  await other.unmount();
  expect(result.current.pageScrolled).toBe(true);
  await page.unmount();
  await vi.waitFor(() => expect(result.current.pageScrolled).toBe(false), patience);
});

test('an image is saved under its name, and a site’s error page is not', async () => {
  const saved: string[] = [];
  // Keeps the browser from really saving a file. It is a `function` because `this` has to be the
  // link that was clicked.
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (
    this: HTMLAnchorElement,
  ) {
    saved.push(this.download);
  });
  const fetching = vi.spyOn(globalThis, 'fetch');
  fetching.mockResolvedValueOnce(new Response('image'));
  expect(await downloadImage('https://example.com/a', 'a.png')).toEqual({ success: true });
  // `fetch` resolves for a 404 as well, so only the check of `response.ok` keeps this body from
  // being saved.
  fetching.mockResolvedValueOnce(new Response('gone', { status: 404 }));
  expect(await downloadImage('https://example.com/b', 'b.png')).toEqual({ success: false });
  expect(saved).toEqual(['a.png']);
});
