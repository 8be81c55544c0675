/*
 * Renders the list of past runs in a browser against a mocked `agentic-apps` service and checks
 * what becomes visible. Both tests share the `listRuns` mock, and each sets its answers before
 * rendering. The first walks through three pages and lets the last one fail once; the second
 * changes the answer and fires the refresh timers by hand. The exact call counts in the first test
 * rely on the mock not having been called before.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { MemoryRouter } from 'react-router';
import { expect, it, onTestFinished, vi } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import type { RunPage } from '#services/agentic-apps/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { PastRunsList } from './past-runs-list.tsx';

const run = (runId: string) => ({
  appId: 'gone',
  runId,
  startedAtMs: 0,
  status: 'completed' as const,
  conversationPreview: `**Run** ${runId}`,
});
const pages: Record<string, RunPage> = {
  '': { runs: [run('1')], cursor: 'second' },
  second: { runs: [run('2')], cursor: 'third' },
  third: { runs: [run('3')] },
};

const listRuns = vi.fn<(cursor?: string) => Promise<RunPage>>();
startTestProcess().provide('agentic-apps', { listRuns } as never);

/**
 * A new client for each render keeps one test's cached pages out of the next. With retries off, a
 * failed page shows up as an error at once and adds no calls to the count.
 */
const showList = () => {
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } });
  return renderInTheme(
    <QueryClientProvider client={client}>
      <MemoryRouter>
        <PastRunsList apps={[]} />
      </MemoryRouter>
    </QueryClientProvider>,
  );
};

it('loads all pages by itself; one that fails waits for the button, with the rows before it', async () => {
  let isAway = true;
  listRuns.mockImplementation(async (cursor = '') => {
    if (cursor === 'third' && isAway) throw new Error('away');
    return pages[cursor] ?? { runs: [] };
  });
  await showList();
  await expect.element(page.getByRole('link', { name: 'Open run Run 2' })).toBeVisible();
  const more = page.getByRole('button', { name: 'Load more' });
  await expect.element(more).toBeEnabled();
  // Two pages that load and the third that fails make three calls.
  await vi.waitFor(() => expect(listRuns).toHaveBeenCalledTimes(3));
  isAway = false;
  await more.click();
  await expect.element(page.getByRole('link', { name: 'Open run Run 3' })).toBeVisible();
  await expect.element(more).not.toBeInTheDocument();
  // Three calls before the click and one from it: a list that retried the failed page by itself
  // would exceed four.
  expect(listRuns).toHaveBeenCalledTimes(4);
});

it('shows what schedules start while it is open', async () => {
  // Spied on before rendering, so that the intervals the list sets up are recorded.
  const intervals = vi.spyOn(globalThis, 'setInterval');
  onTestFinished(() => intervals.mockRestore());
  listRuns.mockResolvedValue({ runs: [run('by hand')] });
  await showList();
  await expect.element(page.getByRole('link', { name: 'Open run Run by hand' })).toBeVisible();
  listRuns.mockResolvedValue({ runs: [run('by schedule')] });
  for (const [look, milliseconds = 0] of intervals.mock.calls) {
    // Runs the recorded callbacks directly instead of waiting. A delay of 30,000 would qualify;
    // 500, or none at all, would not.
    if (milliseconds > 1000 && milliseconds <= 60_000) (look as () => void)();
  }
  await expect.element(page.getByRole('link', { name: 'Open run Run by schedule' })).toBeVisible();
});
