/*
 * Checks the sentence made for an activity, and then the feed as a user sees it. The table of
 * cases calls the describing function directly with variations of one sample. The other test puts
 * a paged fetch in place of the agent's service, renders the feed inside an open menu, and lets
 * the newest page grow to see what a poll adds.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { t } from '#i18n/i18n.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { CoworkActivity } from '#services/cowork-agent/contract.ts';
import { Menu } from '#ui/design/menu/menu.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { CoworkActivityFeed } from './cowork-activity-feed.tsx';
import { describeActivity } from './describe-activity.ts';

/**
 * Samples share their timestamp and operation, so in the feed only the name tells them apart.
 */
const activityOf = (name: string, fields: Partial<CoworkActivity> = {}): CoworkActivity => ({
  name,
  containingPath: '/Harbor',
  isDir: false,
  opType: 'edit',
  timestampUs: 1,
  actorDisplayName: 'Maya',
  actorPhotoUrl: '',
  isCurrentUser: false,
  metadata: { '.tag': 'edit_metadata' },
  ...fields,
});

// The name "constructor" is one that plain objects inherit, so it shows that only the table's own
// verbs count. A rename without its old name falls back to the general sentence.
test.each<[Partial<CoworkActivity>, string]>([
  [{}, 'Maya edited a'],
  [{ isCurrentUser: true, opType: 'lost_access' }, 'You removed access to a'],
  [{ actorDisplayName: '', opType: 'constructor' }, 'Someone modified a'],
  [{ opType: 'rename', metadata: { '.tag': 'rename_metadata', to_name: 'a' } }, 'Maya renamed a'],
  [
    { opType: 'rename', metadata: { '.tag': 'rename_metadata', from_name: 'b', to_name: 'a' } },
    'Maya renamed b → a',
  ],
])('%j is "%s"', (fields, text) => {
  expect(describeActivity(activityOf('a', fields), t)).toBe(text);
});

test('news come before what is there, each once', async () => {
  using other = startTestProcess();
  // Has to come before rendering, because the hook reads the interval while it renders.
  Object.assign(buildSettings, { coworkActivityPollMs: 50 });
  const newest = [activityOf('b'), activityOf('a')];
  // A call without a cursor gets a copy of the newest page, so the later unshift reaches the page
  // only through another fetch.
  const fetchPage = vi.fn(async (_: string, __: 'past', cursor?: string) =>
    cursor
      ? { activities: [activityOf('first')], cursor: '', hasMore: false }
      : { activities: [...newest], cursor: 'next', hasMore: true },
  );
  other.provide('cowork-agent', { activityFetch: fetchPage });
  await renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      <Menu.Wrapper isPortaled={false}>
        {() => (
          <div role="menu">
            <CoworkActivityFeed rootDirectory="/Harbor" onSelect={() => {}} />
          </div>
        )}
      </Menu.Wrapper>
    </QueryClientProvider>,
  );
  const names = () =>
    page
      .getByRole('menuitem')
      .elements()
      .map((row) => /edited ([a-z]+)/.exec(row.textContent)?.[1]);
  await expect.element(page.getByText('Maya edited first')).toBeVisible();
  expect(names()).toEqual(['b', 'a', 'first']);
  newest.unshift(activityOf('c'));
  await expect.poll(names).toEqual(['c', 'b', 'a', 'first']);
});
