/*
 * Tests the history from its pure functions up to the view. The first three tests give small
 * inputs to toCheckpoints and buildVersionTrees and compare the results. The last one renders the
 * view in a browser with a fake cowork agent and goes through a refused restore and then one that
 * succeeds.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import type { CoworkAgentService } from '#services/cowork-agent/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { session } from '../testing/cowork-agent.ts';
import { buildVersionTrees, toCheckpoints } from './checkpoints.ts';
import { VersionHistoryView } from './version-history-view.tsx';

test('the last turn is the state of now, unless something has changed since', () => {
  const times = { createdAt: 1, finishedUs: [2_000_000, 3_000_000], nowUs: 9_000_000 };
  // Writes a checkpoint as its type, the time before it and its own time in seconds, so "now 2-3"
  // is the state at 3 s compared with that at 2 s.
  const typesOf = (hasChangedSince: boolean) =>
    toCheckpoints({ ...times, hasChangedSince }).map(
      ({ type, timestampUs, previousTimestampUs }) =>
        `${type} ${previousTimestampUs / 1e6}-${timestampUs / 1e6}`,
    );
  // The start has no state before it, so both its times are createdAt.
  expect(typesOf(false)).toEqual(['now 2-3', 'past 1-2', 'start 1-1']);
  // The state at 9 s is added as the newest, which makes the turn at 3 s a past one.
  expect(typesOf(true)).toEqual(['now 3-9', 'past 2-3', 'past 1-2', 'start 1-1']);
});

test('changes are a tree below the folder; what is new is missing in the one before', () => {
  // The root matches despite its small letters. The second change finds the entry "Docs" under
  // "docs", makes it a folder and leaves its name, while the path of b.md keeps the spelling of
  // its own change.
  const { current, previous } = buildVersionTrees(
    [
      { path: '/harbor/Docs', isFolder: false, changeType: 'edit' },
      { path: '/Harbor/docs/b.md', isFolder: false, changeType: 'add' },
    ],
    '/Harbor',
  );
  expect(current).toEqual([
    {
      name: 'Docs',
      path: '/Docs',
      isFolder: true,
      changeType: 'edit',
      children: [
        { name: 'b.md', path: '/docs/b.md', isFolder: false, changeType: 'add', children: [] },
      ],
    },
  ]);
  expect(previous).toMatchObject([{ name: 'Docs', children: [] }]);
});

test('what was moved or renamed is shown before that where it was, and what was away isn’t', () => {
  // The default for previousPath applies only to undefined, so the empty string of c.md stays and
  // keeps it out of the previous tree.
  const { current, previous } = buildVersionTrees(
    [
      {
        path: '/Harbor/Docs/b.md',
        previousPath: '/Harbor/a.md',
        isFolder: false,
        changeType: 'move',
      },
      { path: '/Harbor/c.md', previousPath: '', isFolder: false, changeType: 'restore' },
    ],
    '/Harbor',
  );
  expect(current).toMatchObject([{ name: 'Docs', children: [{ name: 'b.md' }] }, { name: 'c.md' }]);
  expect(previous).toMatchObject([{ name: 'a.md', children: [] }]);
});

test('a folder is taken back to an earlier state; who was refused can try again', async () => {
  using other = startTestProcess();
  const restore = vi
    .fn<CoworkAgentService['versionHistoryRestore']>()
    .mockRejectedValueOnce(new Error('The agent is at work'))
    .mockResolvedValueOnce(undefined);
  // The call for 5_000_000 returns the added file. The call that looks for changes since that turn
  // gets an empty list, so the turn itself is the state of now.
  other.provide('cowork-agent', {
    versionHistoryGetTimestamps: async () => [5_000_000],
    versionHistoryListChanges: async (_, timestampUs) =>
      timestampUs === 5_000_000
        ? [{ path: '/Harbor/Notes/Plan.md', isFolder: false, changeType: 'add' }]
        : [],
    versionHistoryRestore: restore,
  });
  const onRestore = vi.fn();
  await renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      <VersionHistoryView session={session} onRestore={onRestore} />
    </QueryClientProvider>,
  );
  const current = page.getByRole('region', { name: 'Current' });
  // Notes has no chip, as it is only on the way to the changed file.
  await expect.element(current).toHaveTextContent('CurrentNotesPlan.mdAdded');
  const button = page.getByRole('button', { name: 'Restore' });
  // The state of now is selected at first, and there is nothing to take back to it.
  await expect.element(button).toBeDisabled();

  await page.getByRole('combobox', { name: 'Select version' }).click();
  await page.getByRole('option', { name: 'Task start' }).click();
  await button.click();
  const dialog = page.getByRole('dialog');
  await expect.element(dialog.getByText(/as they did at Task start\?/)).toBeVisible();
  await dialog.getByRole('button', { name: 'Restore' }).click();
  await expect.element(dialog.getByRole('alert')).toBeVisible();
  expect(onRestore).not.toHaveBeenCalled();
  await dialog.getByRole('button', { name: 'Restore' }).click();
  await expect.poll(() => onRestore.mock.calls.length).toBe(1);
  // The start is restored by the session's creation time in microseconds.
  expect(restore.mock.lastCall).toEqual(['session', 1_000_000]);
});
