/*
 * Checks that a stack made from a list of links is brought in line with that list before it opens,
 * and that the popover lists links but opens web pages alone. Cloud calls are answered by
 * functions put in with provide, so the tests look at which ids are deleted and which addresses
 * are opened.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { buildSettings, setCloudOrigin } from '#runtime/build-settings.ts';
import { Button } from '#ui/design/button/button.tsx';
import {
  openStackPage,
  StackPage,
  sampleItem,
  sampleStack,
  shareId,
} from '../../stacks/testing/stack-page.tsx';
import { openExistingStackWithItems } from './open-existing-stack-with-items.ts';
import { StackItemsOverlay } from './stack-items-overlay.tsx';

Object.assign(buildSettings, { stackItemsRefreshDelayMs: 1 });

const link = (name: string) => ({ name, url: `https://example.com/${name}` });

// Columns: the name, whether new links are refused, and the expected deletions. Links 1 and 3 are
// wanted while 1 and 2 are present: 3 is sent, and 2 is deleted if 3 got in. A refusal leaves the
// added count short of the total, so nothing is deleted.
test.each([
  ['others go once all new links are in', false, [['2']]],
  ['nothing goes when a new link was refused', true, []],
])('%s', async (_name, isRefused, removals) => {
  const items = [sampleItem('1'), sampleItem('2')];
  using run = openStackPage(sampleStack, items);
  // One inner array for each delete call, so [['2']] also shows that a single call was made.
  const removed: string[][] = [];
  run.main.provide('stacks', {
    previewStack: async () => ({ stack: sampleStack, items }),
    listStackItems: async () => ({ items }),
    createStackItemsV2: async ({ items: links }) =>
      links.map((item) => ({
        '.tag': isRefused ? 'refused' : 'shortcut',
        ...item,
        api_file_id: 'n',
      })),
    deleteStackItemsV2: async ({ itemIds }) => void removed.push(itemIds),
  });
  const openStack = vi.fn();
  // What is written otherwise is the same page.
  const links = [{ name: '1', url: 'https://EXAMPLE.com/1' }, link('3'), link('3')];
  await openExistingStackWithItems({ shareId, links, useV2: true, openStack });
  expect(removed).toEqual(removals);
  // The page opens after a refusal too.
  expect(openStack).toHaveBeenCalledOnce();
});

// The script address stays in the list and counts among the 2 sources, but its row is disabled.
test('the links show beside what stands for them, and only web pages open', async () => {
  setCloudOrigin('http://127.0.0.1:9');
  using run = openStackPage();
  const openURL = vi.fn(async () => {});
  run.main.provide('platform-actions', { openURL });
  await render(
    <StackPage>
      <StackItemsOverlay links={[link('a'), { name: 'Bad', url: 'javascript:alert(1)' }]}>
        <Button>Links</Button>
      </StackItemsOverlay>
    </StackPage>,
  );
  await page.getByRole('button', { name: 'Links' }).click();
  await expect.element(page.getByText('2 sources')).toBeVisible();
  await page.getByRole('link', { name: /example.com/ }).click();
  await vi.waitFor(() => expect(openURL).toHaveBeenCalledOnce(), { timeout: 20_000 });
  await expect.element(page.getByRole('link', { name: /Bad/ })).toBeDisabled();
});
