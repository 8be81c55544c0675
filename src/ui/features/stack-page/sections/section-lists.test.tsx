/*
 * Changes sections through the stack page in a browser and checks what is sent when `flags` is an
 * empty list. Each test passes in a fake update function, works on the section Later, and then
 * reads the recorded calls. The fake answers with a stack built from the list it was sent, so a
 * new title shows after the answer only if the list held it.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Stack, StackDataUpdate, StackSection } from '#api/records/stack.ts';
import { patiently, sampleItem, sampleStack, showStackPage } from '../testing/show-stack-page.tsx';

// Where sections can't be changed one by one, each change sends the list of all.

const inLater = sampleItem('l1', { parent_section_id: 'later' });

/**
 * Records each call in `sent`, also the refused ones, so that tests can count the attempts.
 */
function answerLists(refusals = 0) {
  const sent: (readonly StackDataUpdate[])[] = [];
  let left = refusals;
  return {
    sent,
    async updateStackData(_target: unknown, updates: StackDataUpdate[]): Promise<{ stack: Stack }> {
      sent.push(updates);
      // With one refusal, `left` goes from 1 to 0 and the call throws; the next call takes it to
      // -1 and is answered.
      left -= 1;
      if (left >= 0) throw new Error('No');
      // The list of sections has to be in the first update; other updates of the call don't change
      // the answer.
      const sections = updates[0]?.field.sections as StackSection[];
      const stack_data = { ...sampleStack.stack_data, section_data: { sections } };
      return { stack: { ...sampleStack, stack_data } };
    },
  };
}

test('a refused title can be tried again', async () => {
  const lists = answerLists(1);
  using _shown = await showStackPage(sampleStack, [inLater], { flags: [], stacks: lists });
  await page.getByRole('button', { name: 'Later' }).click();
  await userEvent.fill(page.getByTestId('SectionRenameInput'), 'Soon');
  await userEvent.keyboard('{Enter}');
  await page.getByRole('button', { name: 'Retry' }).click();
  await expect.element(page.getByRole('button', { name: 'Soon' })).toBeVisible();
  expect(lists.sent).toHaveLength(2);
});

test('a view of a section goes with what makes it count', async () => {
  const lists = answerLists();
  const display_section_layout = { '.tag': 'stack_section_grid' };
  const stack = {
    ...sampleStack,
    stack_data: { ...sampleStack.stack_data, display_section_layout },
  };
  using _shown = await showStackPage(stack, [inLater], { flags: [], stacks: lists });
  const section = page.getByRole('region', { name: 'Later' });
  await section.getByRole('button', { name: 'More' }).first().click();
  await page.getByRole('menuitemradio', { name: 'List' }).click();
  // Both updates must come in one call: the first section takes over the grid before the layout
  // for all is set to none.
  await vi.waitFor(
    () =>
      expect(lists.sent).toMatchObject([
        [
          {
            field: {
              sections: [
                { layout: display_section_layout },
                { id: 'later', layout: { '.tag': 'stack_section_list' } },
              ],
            },
          },
          { field: { display_section_layout: { '.tag': 'stack_section_none' } } },
        ],
      ]),
    patiently,
  );
});
