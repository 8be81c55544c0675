/*
 * Runs the button in a real browser page against services that live in memory: a map holds the
 * remembered texts, and a subject holds the stacks. Both outlast the mounted component, so
 * unmounting and visiting again stands for coming back later. The steps build on each other: each
 * one starts from the texts and stacks that the one before has left.
 */
import { BehaviorSubject } from 'rxjs';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import type { Stack } from '#api/records/stack.ts';
import type { UnsentText } from '#services/unsent-texts/contract.ts';
import { openStackPage, StackPage, sampleStack } from '../../stacks/testing/stack-page.tsx';
import { TeammateCreateStackButton } from './create-stack-button.tsx';

test('a stack of a teammate’s documents is found again, until it is deleted or they write something else', async () => {
  using run = openStackPage();
  const records = new Map<string, UnsentText>();
  const stacks$ = new BehaviorSubject<Stack[]>([]);
  run.main.provide('unsent-texts', {
    findTexts: async (beginning) =>
      [...records].flatMap(([fieldId, text]) =>
        fieldId.startsWith(beginning) ? { fieldId, ...text } : [],
      ),
    // A text with nothing in `written` takes its entry away, so findTexts no longer comes upon it.
    keepText: async (fieldId, text) =>
      void (text.written ? records.set(fieldId, text) : records.delete(fieldId)),
  });
  run.main.provide('stacks', {
    observeStacks: () => stacks$,
    getStacks: async () => stacks$.value,
    async createStack({ name }, namespace_id = '') {
      // The stack carries the id handed in, because findStackOf looks for the remembered id among
      // the namespace_ids.
      const stack = { ...sampleStack, namespace_id, stack_data: { name } };
      // A fresh array rather than a push into the old one: an effect that depends on the list runs
      // again only when its identity changes.
      stacks$.next([...stacks$.value, stack]);
      return stack;
    },
    untilTextsSettled: async () => {},
    listStackItems: async () => ({ items: [] }),
    createStackItemsBatch: async () => ({ item_results: [] }),
  });
  const visit = (...urls: string[]) => {
    const citations = urls.map((url) => ({ url, title: url }));
    const teammate = { name: 'Tomás Rivera', citations };
    return render(
      <StackPage>
        <TeammateCreateStackButton teammate={teammate} />
      </StackPage>,
    );
  };
  const create = page.getByRole('button', { name: 'Create Stack' });
  const open = page.getByRole('button', { name: 'Open Stack' });

  const first = await visit('https://example.com/a', 'https://example.com/b');
  await create.click();
  await expect.element(open).toBeVisible();
  await first.unmount();
  // The same two documents the other way round: documentsOf sorts the urls, so both visits give
  // the same note and the stack is recognised.
  const second = await visit('https://example.com/b', 'https://example.com/a');
  await expect.element(open).toBeVisible();
  expect(stacks$.value).toHaveLength(1);
  // getStacks reads this same value, so the remembered id now leads to no stack and the button
  // offers to create one again.
  stacks$.next([]);
  await expect.element(create).toBeVisible();
  await create.click();
  await expect.element(open).toBeVisible();
  await second.unmount();
  // The name, and so the source, is the same, but the note now lists only c, which differs from
  // the remembered a and b.
  await visit('https://example.com/c');
  await create.click();
  // One stack made after the deletion and one for c. It polls because the click returns before the
  // stack is made.
  await expect.poll(() => stacks$.value).toHaveLength(2);
});
