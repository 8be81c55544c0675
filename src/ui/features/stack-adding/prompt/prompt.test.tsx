/*
 * Runs the prompt field and the progress page together in a browser, over fake API and stack
 * services. The page tests open the field with `openField`, send a prompt with Enter and read from
 * `Path` where that leads. Two gates hold back the assistant's answer and the making of the stack,
 * so that the steps in between can be seen. The last test calls the parser of answers directly.
 */
import { Route, Routes, useLocation } from 'react-router';
import { from } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import type { Stack } from '#api/records/stack.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import type { NewStackLink } from '#services/stacks/contract.ts';
import { openStackPage, StackPage, sampleStack } from '../../stacks/testing/stack-page.tsx';
import { readProposal } from './create-stack-from-prompt.ts';
import { StackCreationProgressPage } from './stack-creation-progress-page.tsx';
import { StackPromptField, type StackPromptFieldProps } from './stack-prompt-field.tsx';

Object.assign(buildSettings, { stackItemsRefreshDelayMs: 1 });

/** A page with the field, over an assistant that answers this once it may. */
async function openField(answer: string, props: StackPromptFieldProps = {}) {
  const run = openStackPage();
  // A closed gate only matters to a test that gets as far as awaiting it.
  const gates = { answer: Promise.withResolvers<void>(), stack: Promise.withResolvers<void>() };
  const questions: string[] = [];
  const added: NewStackLink[] = [];
  run.main.provide('hvk-api', {
    grpc: {
      getConversationResponse: (question: string) => {
        // Noted before the gate opens, so a question counts even while its answer is held.
        questions.push(question);
        const messageType = { case: 'assistantMessage', value: { text: answer } };
        return from(gates.answer.promise.then(() => ({ messages: [{ messageType }] })));
      },
    },
  } as never);
  // The ids tell the two ways apart: a stack made here ends at `/stacks/made`, one that is updated
  // at `/stacks/named`.
  const createStack = vi.fn(async ({ name }: { name: string }): Promise<Stack> => {
    await gates.stack.promise;
    return { ...sampleStack, sharing_id: 'made', stack_data: { name } };
  });
  const updateStackData = vi.fn(async () => ({ stack: { ...sampleStack, sharing_id: 'named' } }));
  run.main.provide('stacks', {
    createStack,
    updateStackData,
    listStackItems: async () => ({ items: [] }),
    async createStackItemsBatch(_id, links) {
      added.push(...links);
      return { item_results: [] };
    },
  });
  // The catch-all route draws the field at the stack's own address too, so only the path shows
  // where a test has ended.
  await render(
    <StackPage>
      <Path />
      <Routes>
        <Route path="/stack-creation-progress/:requestId" element={<StackCreationProgressPage />} />
        <Route path="*" element={<StackPromptField {...props} />} />
      </Routes>
    </StackPage>,
  );
  return {
    questions,
    added,
    createStack,
    updateStackData,
    gates,
    [Symbol.dispose]: () => run[Symbol.dispose](),
  };
}

function Path() {
  return <output data-testid="path">{useLocation().pathname}</output>;
}

const path = page.getByTestId('path');
const field = page.getByTestId('StackPromptField');

test('a prompt becomes a stack with a description and links, step by step', async () => {
  const documents = [
    { url: 'https://example.com/a', name: 'A' },
    { url: 'javascript:alert(1)', name: 'B' },
  ];
  const proposal = { name: 'Buoys', description: 'All about buoys', documents };
  // The JSON comes in a fenced block after other words, so it has to be found within the text.
  using run = await openField(`Here:\n\`\`\`json\n${JSON.stringify([proposal])}\n\`\`\``);
  await field.fill('everything about buoys');
  await userEvent.keyboard('{Enter}');
  // The label stands both in the list and in the status message, hence `first()`.
  await expect.element(page.getByText('Gathering content...').first()).toBeVisible();
  run.gates.answer.resolve();
  // With the answer in and the stack's gate still closed, the second step stays current until the
  // test lets go.
  await expect
    .element(page.getByRole('listitem').getByText('Creating sections and writing descriptions'))
    .toHaveAttribute('data-state', 'current');
  run.gates.stack.resolve();
  await expect.element(path).toHaveTextContent('/stacks/made');
  expect(run.questions).toHaveLength(1);
  // The prompt comes first, followed by a blank line; what is asked after that isn't pinned down.
  expect(run.questions[0]).toMatch(/^everything about buoys\n\n/);
  // Documents aren't part of making the stack: they follow as links in a batch of their own.
  const { documents: _, ...named } = proposal;
  expect(run.createStack).toHaveBeenCalledExactlyOnceWith(named, expect.any(String));
  // Of the two documents only the web address gets through; the `javascript:` one is dropped.
  expect(run.added.map(({ url }) => url)).toEqual(['https://example.com/a']);
});

test('an empty stack that the user has named is filled, and no other one made', async () => {
  const into = { type: 'nsId', id: 'ns-1' } as const;
  const documents = [{ url: 'https://example.com/a', name: 'A' }];
  const answer = JSON.stringify([{ name: 'Buoys', description: 'All about buoys', documents }]);
  using run = await openField(answer, { into, shareId: 'named' });
  // The answer may come at once. The gate for making a stack stays closed, so a wrong turn into
  // `createStack` would never reach the expected path.
  run.gates.answer.resolve();
  await field.fill('everything about buoys');
  await userEvent.keyboard('{Enter}');
  await expect.element(path).toHaveTextContent('/stacks/named');
  // The proposed name "Buoys" must not be sent, since the user has already named the stack: the
  // description is the single update.
  const update = { '.tag': 'description_update', description_update: 'All about buoys' };
  expect(run.updateStackData).toHaveBeenCalledExactlyOnceWith(into, [{ field: update }]);
  expect(run.added).toHaveLength(1);
  expect(run.createStack).not.toHaveBeenCalled();
});

test('when nothing comes of it, the prompt is there again', async () => {
  using run = await openField('[]');
  run.gates.answer.resolve();
  await field.fill('nonsense');
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('Failed to create Stack. Try again later.')).toBeVisible();
  // No share id was given, so the way back leads to the page for a new stack, where the prompt is
  // kept under the empty id.
  await expect.element(path).toHaveTextContent('/stacks/new');
  await expect.element(field).toHaveValue('nonsense');
  expect(run.createStack).not.toHaveBeenCalled();
});

test('of an answer only what can be used counts', () => {
  expect(readProposal([])).toBeUndefined();
  // A name that isn't text and documents that aren't a list count as absent, yet the proposal
  // itself still stands.
  expect(readProposal([{ name: 5, documents: 'x' }])).toEqual({ links: [] });
  // Four entries leave one link: null and the numeric address are skipped, the repeated address
  // counts once, and the address serves as the missing title.
  const documents = [null, { url: 5 }, { url: 'https://a.com' }, { url: 'https://a.com' }];
  expect(readProposal([{ documents }])?.links).toEqual([
    { url: 'https://a.com', metadata_title: 'https://a.com' },
  ]);
});
