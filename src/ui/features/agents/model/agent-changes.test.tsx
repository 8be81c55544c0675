/*
 * Checks that publishing an agent's first version starts its paused schedules exactly once, even
 * if the first try fails here but went through in the cloud. Fake services count the calls, and
 * the query cache is set by hand to play what the page knows at each click.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { usePublishAgenticAppVersion } from './agent-changes.ts';
import { agenticAppKey } from './agent-queries.ts';

const published = { appId: 'scout', latestVersionId: 'v1', publishedVersionId: 'v1' };
const publishAppVersion = vi.fn(async () => published);
const schedule = { id: 'daily', paused: true, trigger: { payload: { app_id: 'scout' } } };
/**
 * One fake answers every route: the list holds the paused schedule, anything else returns it
 * alone.
 */
const callApiV2 = vi.fn(async (route: string) =>
  route === 'agentSchedulerListSchedulesForUser' ? { schedules: [schedule] } : { schedule },
);
const other = startTestProcess();
other.provide('agentic-apps', { publishAppVersion } as never);
other.provide('hvk-api', { callApiV2 } as never);

function Publish() {
  const { publishAgenticAppVersion } = usePublishAgenticAppVersion();
  return (
    <button type="button" onClick={() => publishAgenticAppVersion('v1').catch(() => {})}>
      Publish
    </button>
  );
}

test('schedules start with the first version, also when the cloud has published it and nobody heard', async () => {
  const client = new QueryClient();
  client.setQueryData(agenticAppKey('scout'), { appId: 'scout', latestVersionId: 'v1' });
  await renderInTheme(
    <QueryClientProvider client={client}>
      <Publish />
    </QueryClientProvider>,
  );
  // Fails just the first call; later ones resolve with `published` again.
  publishAppVersion.mockRejectedValueOnce(new Error('No answer'));
  await page.getByRole('button').click();
  await expect.poll(() => publishAppVersion.mock.calls.length).toBe(1);
  // From here the cache holds no draft, so only the version id remembered from the failed try can
  // start the schedules at the second click.
  client.setQueryData(agenticAppKey('scout'), published);
  const started = () =>
    callApiV2.mock.calls.filter(([route]) => route === 'agentSchedulerUpdateSchedule').length;
  await page.getByRole('button').click();
  await expect.poll(started).toBe(1);
  // What the user has paused since stays so.
  await page.getByRole('button').click();
  // Waits for the third call, as the count of 1 would also hold before that click had done
  // anything.
  await expect.poll(() => publishAppVersion.mock.calls.length).toBe(3);
  expect(started()).toBe(1);
});
