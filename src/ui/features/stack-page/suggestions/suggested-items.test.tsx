/*
 * Takes the suggestions through the page in a browser: one is dragged between two items, the
 * others are added by pressing, until the list is gone. The replaced API call collects the links
 * that it gets and answers with new ids, so the test can check url, section, sort key and the
 * number of additions.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { NewStackLink } from '#stack-model/stack-edits.ts';
import { patiently, sampleItem, sampleStack, showStackPage } from '../testing/show-stack-page.tsx';

const items = ['1', '2'].map((id) =>
  sampleItem(id, { custom_name: `Item ${id}`, sort_key: `a0-a${id}` }),
);
const urls = [
  ...[items[0]?.url ?? '', 'https://example.com/plan', 'https://example.com/budget'],
  'https://example.com/next',
];

test('suggested items are dropped at their place, or added by a press', async () => {
  const added: NewStackLink[] = [];
  using shown = await showStackPage(sampleStack, items, {
    stacks: {
      createStackItemsV2: async ({ items: links }) => {
        added.push(...links);
        return links.map(({ url }) => ({ '.tag': 'shortcut', api_file_id: `new ${url}`, url }));
      },
    },
    provide: (main) =>
      main.provide('stack-suggestions', {
        getContentSuggestions: async () => ({
          content_suggestions: urls.map((url) => ({ content: { url, title: `About ${url}` } })),
          request_id: 'request-1',
        }),
      }),
  });
  const suggestions = page.getByRole('region', { name: 'Suggested for you' });
  // The first one is in the stack.
  await expect.poll(() => suggestions.getByRole('button').elements().length).toBe(3);

  // Four pixels below the top of the row is in its upper part, so the link should land above Item
  // 2.
  await userEvent.dragAndDrop(
    suggestions.getByRole('button', { name: 'About https://example.com/plan' }),
    page.getByRole('row', { name: 'Item 2' }),
    { targetPosition: { x: 100, y: 4 } },
  );
  await vi.waitFor(() => expect(added).toHaveLength(1), patiently);
  expect(added[0]).toMatchObject({ url: urls[1], section_id: 'default_stack_section' });
  const [first = '', second = ''] = items.map(({ sort_key }) => sort_key);
  const { sort_key: key = '' } = added[0] ?? {};
  // Sort keys are compared as strings: the new one has to lie between `a0-a1` and `a0-a2`. The key
  // as second argument is shown if this fails.
  expect(first < key && key < second, key).toBe(true);

  // The request id that came with the suggestions has to reach the event.
  await expect
    .poll(
      () => shown.run.events.find(({ object }) => object === 'stack_link')?.properties,
      patiently,
    )
    .toMatchObject({ featureLine: 'content_suggestions', veskRequestId: 'request-1' });

  // Two quick clicks must add one link only, although another suggestion moves to the place of the
  // first.
  await suggestions.getByRole('button', { name: 'About https://example.com/budget' }).dblClick();
  await vi.waitFor(() => expect(added[1]?.url).toBe(urls[2]), patiently);
  const next = suggestions.getByRole('button', { name: 'About https://example.com/next' });
  // The pressed button is gone by now, and focus has passed to the one after it.
  await expect.element(next).toHaveFocus();
  expect(added).toHaveLength(2);
  await next.click();
  // Without links the component renders nothing, so the whole region goes.
  await expect.element(suggestions).not.toBeInTheDocument();
});
