/*
 * Checks the panel of sources twice: rendered in a browser page on top of faked services, and
 * through `groupSources` alone with plain items.
 */
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import type { UrlMetadata } from '#services/url-metadata/contract.ts';
import type { Chat } from '#ui/features/chat/entry.ts';
import {
  openStackPage,
  StackPage,
  sampleItem,
  sampleStack,
  shareId,
} from '../../stacks/testing/stack-page.tsx';
import { patiently } from '../testing/show-stack-page.tsx';
import { groupSources } from './source-groups.ts';
import { StackSources } from './stack-sources.tsx';

// Ten items, the last of them unreadable, leave nine sources. Of the eight places seven go to
// items and one to the card for the other two.
test('what a chat about a stack can answer from stands beside it', async () => {
  setCloudOrigin('http://127.0.0.1:9');
  const items = Array.from({ length: 10 }, (_, index) =>
    sampleItem(String(index), { custom_name: `Item ${index}` }),
  );
  // `using` disposes of the run when the test ends, even if an expectation fails.
  using run = openStackPage(sampleStack, items);
  const openURL = vi.fn(async () => {});
  run.main.provide('platform-actions', { openURL });
  run.main.provide('stacks', { previewStack: async () => ({ stack: sampleStack, items }) });
  run.main.provide('url-metadata', {
    metadataForUrls: (links) =>
      of(
        Object.fromEntries(
          links.map(({ url }) => {
            // Only the last item's address ends this way, because the ids run from 0 to 9.
            const isReadable = !url.endsWith('/9');
            const known = { uuid: url, title: '', summarizableStatus: isReadable ? 'ok' : 'no' };
            return [url, known as UrlMetadata];
          }),
        ),
      ),
  });
  // Without a conversation nothing has been attached, so the nine sources can only count as used
  // because the sample stack makes the user a member.
  const chat = { conversationId: 'c1', conversation: undefined } as Chat;
  await render(
    <StackPage>
      <StackSources chat={chat} shareId={shareId} />
    </StackPage>,
  );
  await expect.element(page.getByRole('heading', { name: 'Plans' })).toBeVisible();
  await expect.element(page.getByRole('button', { name: '9 sources' })).toBeVisible();
  // Items 0 to 6 fill the seven places, and Item 7 is the first one held back.
  await expect.element(page.getByText('Item 6')).toBeVisible();
  await expect.element(page.getByText('Item 7')).not.toBeInTheDocument();
  await page.getByRole('button', { name: '2 more sources' }).click();
  await page.getByText('Item 8').click();
  await vi.waitFor(() => expect(openURL).toHaveBeenCalledWith('https://example.com/8'), patiently);
  // This group starts closed, so its item can be found only after the click.
  await page.getByRole('button', { name: 'Not available in chat (1)' }).click();
  await expect.element(page.getByText('Item 9')).toBeVisible();
});

// 'c' was given to the assistant and is still unavailable, because readability is checked before
// anything else. 'b' is readable and given, 'a' only readable.
test('in somebody else’s stack the chat has what the user has given it', () => {
  const item = (uuid: string, summarizableStatus = 'ok') => ({
    '.tag': 'shortcut',
    uuid,
    summarizableStatus,
  });
  const groups = groupSources([item('a'), item('b'), item('c', 'no')], {
    isMember: false,
    documentIds: new Set(['b', 'c']),
  });
  // Turns each group into its ids joined by commas, in the order used, available, unavailable.
  const uuids = [groups.used, groups.available, groups.unavailable].map((group) =>
    group.map(({ uuid }) => uuid).join(),
  );
  expect(uuids).toEqual(['b', 'a', 'c']);
});
