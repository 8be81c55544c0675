/*
 * Runs the badge and its popover in a browser against a tracking service made of plain functions.
 * `showBadge` registers that service, renders the badge in a short scrolling list, and hands back
 * the state subject, the calls noted so far and the spy for clicks on the row. A test passes in
 * the service methods it is about and otherwise relies on the defaults. Together the tests follow
 * a badge from its first sight to its end, its reports while it scrolls, and the way back from a
 * failed summary.
 */
import { BehaviorSubject, concat, NEVER, of, Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type {
  ChangeSummaryChunk,
  DocumentChangeState,
  DocumentTrackingService,
} from '#services/document-tracking/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { openStackPage } from '../stacks/testing/stack-page.tsx';
import { TrackedDocumentChangeBadge } from './entry.ts';

const changed: DocumentChangeState = { hasNew: true, oldVersion: '1', newVersion: '2' };
/**
 * The text is the whole summary so far, not an addition: the second chunk in the first test
 * repeats the words of the first.
 */
const chunk = (text: string): ChangeSummaryChunk => ({
  text,
  oldVersion: '1',
  newVersion: '2',
  newContentHash: 'hash',
});

/** A row with a badge, which can be pressed too. */
async function showBadge(tracking: Partial<DocumentTrackingService>, documentKey = 'plan') {
  // The badge renders nothing unless this flag is on.
  const run = openStackPage(undefined, [], ['vesk_2026_03_16_doc_diff']);
  // A BehaviorSubject hands its current value to whoever subscribes, so the badge appears without
  // a push from the test.
  const state$ = new BehaviorSubject<DocumentChangeState | undefined>(changed);
  const reported: string[] = [];
  const note = (name: string) => async (key: string) => {
    // A badge of the last test may only just have gone.
    if (key === documentKey) reported.push(name);
  };
  // Has to come before the render, as the badge asks for the service as soon as it mounts. The
  // test's own methods are spread last and so win over the defaults.
  run.main.provide('document-tracking', {
    followChangeState: () => state$,
    ensureTracked: async (documents) =>
      documents.map(({ documentKey: key }) => note('track')(key))[0],
    reportActive: note('active'),
    reportInactive: note('inactive'),
    // With false here, the popover would show the summary error and `generateSummary` would not be
    // called.
    canSummarizeChanges: async () => true,
    ...tracking,
  });
  const onRowClick = vi.fn();
  // The list is 300 pixels high and its filler 2000, so that the badge can be scrolled out of
  // view.
  await renderInTheme(
    // biome-ignore lint/a11y/useKeyWithClickEvents: only the clicks of a row matter
    // biome-ignore lint/a11y/noStaticElementInteractions: the same
    <div style={{ height: 300, overflow: 'auto' }} data-testid="list" onClick={onRowClick}>
      <TrackedDocumentChangeBadge documentKey={documentKey} actionSurfaceComponent="stacks" />
      <div style={{ height: 2000 }} />
    </div>,
  );
  // `using` calls the disposer when the test's scope ends, also after a failed assertion. It goes
  // through `run` to keep the right `this`.
  return { ...run, state$, reported, onRowClick, [Symbol.dispose]: () => run[Symbol.dispose]() };
}

/**
 * A locator searches anew at each use, so the tests can share it.
 */
const badge = page.getByRole('button', { name: 'Updated' });

test('a badge tells what has changed, takes a vote, and goes when that was seen', async () => {
  const summary$ = new Subject<ChangeSummaryChunk>();
  const submitSummaryReview = vi.fn(async () => {});
  const markVersionAsSeen = vi.fn(async () => {});
  // Only the first press of "Mark as seen" fails; the second gets the implementation set further
  // down.
  markVersionAsSeen.mockRejectedValueOnce(new Error('No'));
  using shown = await showBadge({
    generateSummary: () => summary$,
    submitSummaryReview,
    markVersionAsSeen,
  });
  await badge.click();
  await expect.element(page.getByText('Summarizing changes…')).toBeVisible();
  // A Subject doesn't replay: a chunk sent before the hook subscribes would be lost.
  await vi.waitFor(() => expect(summary$.observed).toBe(true));
  summary$.next(chunk('- New'));
  summary$.next(chunk('- New price'));
  summary$.complete();
  await expect.element(page.getByText('New price')).toBeVisible();
  await page.getByRole('button', { name: 'Thumbs up' }).click();
  await expect
    .element(page.getByRole('button', { name: 'Thumbs up', pressed: true }))
    .toBeVisible();
  expect(submitSummaryReview).toHaveBeenCalledWith('plan', '1', '2', 'up');

  const seen = page.getByRole('button', { name: 'Mark as seen' });
  await seen.click();
  await expect.element(page.getByText(/^We couldn’t mark these/)).toBeVisible();
  await expect.element(page.getByText('New price')).toBeVisible();
  // The state says "nothing new" while the popover is still open. An open popover keeps the badge,
  // so the badge goes only once the popover has closed as well.
  markVersionAsSeen.mockImplementationOnce(async () =>
    shown.state$.next({ ...changed, hasNew: false }),
  );
  await seen.click();
  await expect.element(badge).not.toBeInTheDocument();
  expect(markVersionAsSeen).toHaveBeenLastCalledWith('plan', '2', 'hash');
  expect(shown.onRowClick).not.toHaveBeenCalled();
  // One "close" for two presses: the failed one leaves the popover open. The last state has
  // `hasNew` false and so adds no second "shown".
  await expect
    .poll(() => shown.events.map(({ action }) => action))
    .toEqual(['shown', 'click', 'review', 'close']);
});

test('a document is looked up while its badge is in view', async () => {
  using shown = await showBadge({}, 'notes');
  await expect.poll(() => shown.reported).toEqual(['track', 'active']);
  const list = page.getByTestId('list').element();
  list.scrollTo(0, 1000);
  await expect.poll(() => shown.reported.at(-1)).toBe('inactive');
  list.scrollTo(0, 0);
  // Cuts off "track" and "active" from the start. No second "track" follows, as coming back into
  // view only reports the document as active again.
  await expect.poll(() => shown.reported.slice(2)).toEqual(['inactive', 'active']);
});

test('a failed summary can be asked for again', async () => {
  const generateSummary = vi.fn<DocumentTrackingService['generateSummary']>();
  generateSummary.mockImplementationOnce(() => {
    throw new Error('No');
  });
  // NEVER keeps this stream open, so the text must show before the summary is complete, and Escape
  // closes the popover in the middle of it.
  generateSummary.mockReturnValueOnce(concat(of(chunk('- New price')), NEVER));
  using _shown = await showBadge({ generateSummary });
  await badge.click();
  await expect.element(page.getByText(/^We couldn’t load recent changes/)).toBeVisible();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect.element(page.getByText('New price')).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByText('New price')).not.toBeInTheDocument();
  await expect.element(badge).toHaveFocus();
});
