/*
 * Renders sample results as `SearchResultRow` in a real browser and checks what pressing,
 * selecting, typing and scrolling into view lead to. The callbacks of the rows write into the
 * shared `calls` array, so a test can compare both what happened and in which order. A test
 * process answers the request for feature flags, which the transcript test depends on.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import axe from 'axe-core';
import { NEVER } from 'rxjs';
import { beforeEach, expect, it } from 'vitest';
import { userEvent } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { sampleResults } from '../testing/sample-results.ts';
import { SearchResultRow, type SearchResultRowProps } from './search-result-row.tsx';

/**
 * Has to be the same name that `ResultBody` asks for, or the recording would show no segments.
 */
const featureName = 'vesk_2025_11_05_show_transcript_highlights';
const main = startTestProcess();
main.provide('experimentation', {
  getAllCachedOrFetchFeatureFlags: async () => [
    { featureName, source: 'experiment_kit', value: true },
  ],
  // Emits nothing and doesn't complete, so no later change of flags arrives during the tests.
  listenForFeatures: () => NEVER,
});

/** What the rows have asked for, in order. */
const calls: unknown[] = [];
// Empties the array in place, since the callbacks and the tests all hold this same one.
beforeEach(() => {
  calls.length = 0;
});

const samples = sampleResults();

/**
 * Renders the samples of the given names in that order, and a name without samples adds no row.
 * `props` is spread last, so a test can replace a callback or take it away with `undefined`.
 */
async function renderRows(names: readonly string[], props: Partial<SearchResultRowProps> = {}) {
  const log = (name: string) => (result: { uuid: string }) => void calls.push([name, result.uuid]);
  // A new client for each call keeps cached queries from passing between tests.
  return renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      {names
        .flatMap((name) => samples[name] ?? [])
        .map((result) => (
          <SearchResultRow
            key={result.uuid}
            result={result}
            query="budget"
            onLaunch={(method) => calls.push(['launch', result.uuid, method])}
            onCopyResult={log('copy')}
            onSummarize={log('summarize')}
            onAddToStack={log('stack')}
            onClickPerson={(person) => calls.push(person)}
            {...props}
          />
        ))}
    </QueryClientProvider>,
  );
}

// Only the first of three clicks launches. The name and the copy button each record their own
// call, with no second `launch` beside it.
it('a click anywhere opens it, but not on what the row offers', async () => {
  const screen = await renderRows(['sheet']);
  await screen.getByText('20 minutes ago').click();
  await screen.getByRole('button', { name: 'Victor Lemaire' }).click();
  await screen.getByRole('button', { name: 'Copy link' }).click();
  expect(calls).toEqual([
    ['launch', 'sheet', 'click'],
    { email: 'victor@brightwater.example', displayName: 'Victor Lemaire' },
    ['copy', 'sheet'],
  ]);
});

it('selecting its text leaves it closed', async () => {
  const screen = await renderRows(['sheet']);
  const snippet = screen.getByText('Field work', { exact: false });
  // Dragging from the snippet to the time selects text within the row, so the click that may end
  // the drag must not launch.
  await userEvent.dragAndDrop(snippet, screen.getByText('20 minutes ago'));
  expect(getSelection()?.toString()).not.toBe('');
  expect(calls).toEqual([]);
  // A plain click collapses the selection first, after which the row opens again as usual.
  await screen.getByRole('link').click();
  expect(calls).toHaveLength(1);
});

it('the keyboard opens it, runs its actions and goes to the next', async () => {
  await renderRows(['sheet', 'email']);
  // Tab reaches the title of the first row, and the keys act on it until the arrow moves the focus
  // to the e-mail. There `s` adds no entry to `calls`, and `c` copies.
  await userEvent.keyboard('{Tab}{Enter}{Control>}sg{/Control}{ArrowDown}{Control>}sc{/Control}');
  expect(calls).toEqual([
    ['launch', 'sheet', 'enter'],
    ['summarize', 'sheet'],
    ['stack', 'sheet'],
    // The assistant can't sum this one up.
    ['copy', 'email'],
  ]);
});

// `isPeeking` would show the actions without a pointer, so the missing copy button comes from
// `displayOnly` and not from a row at rest.
it('one that only shows offers nothing', async () => {
  const screen = await renderRows(['sheet'], {
    displayOnly: true,
    isPeeking: true,
    onClickPerson: undefined,
  });
  await screen.getByText('20 minutes ago').click();
  await userEvent.keyboard('{Tab}{Enter}');
  expect(calls).toEqual([]);
  expect(screen.getByRole('button', { name: 'Copy link' }).query()).toBeNull();
});

// The sample has three segments: the one at 1:05 shows at once, and 1:02:05 is among the two
// behind the button. The empty `calls` proves that expanding doesn't launch the row.
it('a recording shows where it was said, one passage at first', async () => {
  const screen = await renderRows(['recording']);
  await expect.element(screen.getByText('1:05')).toBeVisible();
  expect(screen.getByText('1:02:05').query()).toBeNull();
  await screen.getByRole('button', { name: '+2 more' }).click();
  await expect.element(screen.getByText('1:02:05')).toBeVisible();
  expect(calls).toEqual([]);
});

it('tells once when it has come into view', async () => {
  const onShownResult = ({ uuid }: { uuid: string }) => void calls.push(uuid);
  const screen = await renderRows(['sheet'], { onShownResult });
  // Polls because the intersection observer reports some time after rendering.
  await expect.poll(() => calls).toEqual(['sheet']);
  // Pointing at the row changes its state and renders it again, which must not report it a second
  // time.
  await screen.getByRole('article').hover();
  expect(calls).toEqual(['sheet']);
});

it('every kind is accessible', async () => {
  const { container } = await renderRows(Object.keys(samples), {
    isPeeking: true,
    verification: { updated_at_ms: 1 },
  });
  await document.fonts.ready;
  const { violations } = await axe.run(container, { resultTypes: ['violations'] });
  // Turns violations into pairs of rule and HTML, so that a failure names the element at fault.
  expect(violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => [id, html]))).toEqual([]);
});
