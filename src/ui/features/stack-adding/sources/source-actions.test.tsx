/*
 * Goes through the actions of one picture source: copying its link, adding it to a stack, and
 * having no usable address. `Card` puts the mock `ask` into the atom that the component reads,
 * without which the menu has no "Add to Stack".
 */
import { useSetAtom } from 'jotai';
import { useEffect } from 'react';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { addLinkToStackAtom } from '#ui/features/omnibox/entry.ts';
import { openStackPage, StackPage } from '../../stacks/testing/stack-page.tsx';
import { type AnswerSource, SourceActions } from './source-actions.tsx';

const ask = vi.fn();

function Card({ source }: { source: AnswerSource }) {
  const setAsk = useSetAtom(addLinkToStackAtom);
  useEffect(() => setAsk({ ask }), [setAsk]);
  // As a picture the source has a copy button outside the menu, so the test can press it straight
  // away.
  return <SourceActions source={source} isImage />;
}

test('a source of an answer is copied, opened and kept; one without a web page is not', async () => {
  using run = openStackPage();
  const copied: string[] = [];
  run.main.provide('platform-actions', { copyToClipboard: async (text) => void copied.push(text) });
  const source = { url: 'https://example.com/a', title: 'A', uuid: 'u', id3p: 'id' };
  const screen = await render(
    <StackPage>
      <Card source={source} />
    </StackPage>,
  );
  await page.getByRole('button', { name: 'Copy link' }).click();
  await expect.element(page.getByText('Link copied to clipboard')).toBeVisible();
  expect(copied).toEqual([source.url]);
  await page.getByRole('button', { name: 'More actions for A' }).click();
  await page.getByRole('menuitem', { name: 'Add to Stack' }).click();
  // The `uuid` is missing on purpose: it goes into analytics, not into the link.
  const link = { url: source.url, metadata_title: 'A', id_3p: 'id' };
  expect(ask).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ items: [link] }));
  // Events may arrive late, so this polls. Matching a list also compares its length, so exactly
  // these two must have come, in this order.
  await vi.waitFor(
    () =>
      expect(run.events).toMatchObject([
        {
          action: 'copy',
          object: 'vesk_search_result',
          properties: { resultUuid: 'u', fileTypeCategory: 'image' },
        },
        { object: 'answer_source_to_stack' },
      ]),
    { timeout: 20_000 },
  );
  // Without a web address the whole component draws nothing, the menu included.
  await screen.rerender(
    <StackPage>
      <Card source={{ ...source, url: 'javascript:alert(1)' }} />
    </StackPage>,
  );
  expect(page.getByRole('button', { name: 'Copy link' }).elements()).toEqual([]);
});
