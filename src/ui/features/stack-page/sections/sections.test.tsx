/*
 * Uses the stack page in a browser as a person would, and checks what its sections send to the
 * cloud and how they look after the answer. Most tests give a fake answer for a route, click and
 * type, then wait for the recorded calls or the headings. The two tests of a late creation replace
 * the stack operations instead, and decide themselves when the cloud has the section. The page and
 * the tests share `stackDetails`, so a test can read the state of a section there or move items
 * without a drag.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { sectionsOf, withSections } from '#stack-model/detail/section-list.ts';
import { stackDetails } from '../../stacks/detail/stack-details.ts';
import {
  patiently,
  sampleItem,
  sampleStack,
  shareId,
  showStackPage,
} from '../testing/show-stack-page.tsx';

const inLater = sampleItem('s1', { parent_section_id: 'later', sort_key: 'a1-a1' });
/**
 * Gives the arguments of the calls to one route, in the order in which they were made.
 */
const calls = (shown: Awaited<ReturnType<typeof showStackPage>>, route: string) =>
  shown.callApiV2.mock.calls.filter(([name]) => name === route).map(([, argument]) => argument);
/**
 * Reads the headings afresh on each call, so it can be polled. The first section has no heading
 * and is not in the list.
 */
const titles = () =>
  page
    .getByRole('heading', { level: 2 })
    .elements()
    .map(({ textContent }) => textContent);

/**
 * The double click must still make one section: the first test below expects exactly one call that
 * creates.
 */
const addSection = async () => {
  await page.getByTestId('Stacks-addButton').click();
  await page.getByTestId('Stacks-addSectionButton').dblClick();
};

test('a section is named before the cloud has it', async () => {
  using shown = await showStackPage(sampleStack, [inLater]);
  // The creation stays unanswered until the title is typed, so the page has to name a section that
  // has no id from the cloud yet.
  const creation = Promise.withResolvers<unknown>();
  shown.answers.stacksV2CreateSection = () => creation.promise;
  // Answers with the title that was sent, so the heading at the end shows what the page asked for.
  shown.answers.stacksV2UpdateSection = ({ section_id, updates }: never) => ({
    section: {
      id: section_id,
      title: (updates as { field: { title_update: string } }[])[0]?.field.title_update,
    },
  });
  await addSection();
  await expect.element(page.getByTestId('SectionRenameInput')).toHaveFocus();
  // The field begins with Section 2, so the result is plain Plan only if typing replaces that
  // text.
  await userEvent.keyboard('Plan{Enter}');
  await expect.element(page.getByRole('button', { name: 'Plan' })).toHaveFocus();

  // This answer still has the first title. The page must keep Plan and send it in an update of its
  // own, now that the id is known.
  creation.resolve({ section: { id: 'made', title: 'Section 2', sort_key: 'a2' } });
  await vi.waitFor(
    () =>
      expect(calls(shown, 'stacksV2UpdateSection')).toEqual([
        {
          stack_id: shareId,
          section_id: 'made',
          updates: [{ field: { '.tag': 'title_update', title_update: 'Plan' } }],
        },
      ]),
    patiently,
  );
  // The creation left before anything was typed, so it has the default title.
  expect(calls(shown, 'stacksV2CreateSection')).toMatchObject([{ title: 'Section 2' }]);
  // The headings are read once, without waiting, so the operation has to be over before that.
  await vi.waitFor(
    () => expect(stackDetails.getSectionState(shareId).hasActiveSectionOperation).toBe(false),
    patiently,
  );
  expect(titles()).toEqual(['Later', 'Plan']);
  // The focus must outlast the change from the local section to the one with the id `made`.
  await expect.element(page.getByRole('button', { name: 'Plan' })).toHaveFocus();
});

test('the title of a new section and a link’s new name outlast a crash', async () => {
  // Stands for the store of unsent texts; the test checks what is written to it.
  const keepText = vi.fn(async () => {});
  using shown = await showStackPage(sampleStack, [{ ...inLater, custom_name: 'Offer' }], {
    provide: (main) =>
      main.provide('unsent-texts', {
        // Only the name of item s1 has a text left from an earlier run: Contr, begun when the name
        // was Offer. Other fields get an empty text.
        readText: async (fieldId) => ({
          written: fieldId.endsWith('item-name s1') ? 'Contr' : '',
          sent: '',
          begunWith: 'Offer',
        }),
        keepText,
      }),
  });
  const section = { id: 'made', title: 'Section 2', sort_key: 'a2' };
  // Here the creation is answered at once, because the field of the title is to carry the id from
  // the cloud.
  shown.answers.stacksV2CreateSection = () => ({ section });
  shown.answers.stacksV2UpdateSection = () => ({ section: { ...section, title: 'Plan' } });
  await addSection();
  await expect.element(page.getByTestId('SectionRenameInput')).toHaveFocus();
  await userEvent.keyboard('Plan');
  // The next run finds the section by this id and title.
  const field = `stack ${shareId} section-title made`;
  // Nothing was sent yet, and the edit began with the default title.
  const kept = { written: 'Plan', sent: '', begunWith: 'Section 2' };
  // Only the last call counts, as earlier keys may have been kept too.
  await vi.waitFor(() => expect(keepText).toHaveBeenLastCalledWith(field, kept), patiently);
  await userEvent.keyboard('{Enter}');

  await page.getByText('Offer').click({ modifiers: ['Control'] });
  await userEvent.keyboard('{F2}');
  // The field opens with the text that was left, not with the link's present name.
  await expect.element(page.getByRole('textbox', { name: 'Title' })).toHaveValue('Contr');
  await userEvent.keyboard('{Escape}');
});

/** The cloud gets a new section only when that is settled, and gives it another id then. */
async function showLateCreation() {
  // Until a test resolves this, the section exists on the page alone.
  const settled = Promise.withResolvers<void>();
  const renamed: unknown[] = [];
  // The cloud's copy of the section. Renaming changes this object, so a later reload gives the new
  // title.
  const late = { id: 'made', title: 'Section 2', sort_key: 'a2' };
  // Copies `late` each time, so that a stack already handed out doesn't change with the next
  // rename.
  const inCloud = () =>
    withSections(sampleStack, [...(sectionsOf(sampleStack) ?? []), { ...late }]);
  // Instead of a reload, the cloud's stack goes straight into `stackDetails`. This is how the
  // section arrives under the id `made`.
  const loading = vi
    .spyOn(stackDetails, 'invalidateStackCaches')
    .mockImplementation(async () => stackDetails.takeStack(shareId, inCloud()));
  const shown = await showStackPage(sampleStack, [inLater], {
    stacks: {
      // Hands the section back as it came, so the creation succeeds without telling the cloud's
      // id.
      createStackSection: async ({ section }) => section,
      untilTextsSettled: () => settled.promise,
      // The id is known only through this call.
      getSectionId: async () => 'made',
      // Changes the cloud's copy as well as recording the call, or the next reload would bring
      // back Section 2.
      async updateStackSection({ section }) {
        renamed.push(section);
        late.title = section.title ?? '';
        return section;
      },
    },
  });
  await addSection();
  // The tests type at once, so the title field must have the focus before this returns.
  await expect.element(page.getByTestId('SectionRenameInput')).toHaveFocus();
  return {
    settle: settled.resolve,
    renamed,
    // The spy sits on an object that all tests share. Left in place, it would give this stack to
    // the tests that follow.
    [Symbol.dispose]() {
      loading.mockRestore();
      shown[Symbol.dispose]();
    },
  };
}

test('a section keeps what is typed when the cloud makes it late', async () => {
  using late = await showLateCreation();
  // Half of the title is typed before the section gets its id and the other half after, without a
  // click between.
  await userEvent.keyboard('Pl');
  late.settle();
  // A function, so that each try of the wait reads the state anew.
  const create = () => stackDetails.getSectionState(shareId).activeSectionCreate;
  await vi.waitFor(() => expect(create()?.serverId).toBe('made'), patiently);
  await expect.element(page.getByTestId('SectionRenameInput')).toHaveFocus();
  await userEvent.keyboard('an{Enter}');
  // One rename with the whole title is expected. A call with only Pl, or one with another id,
  // would fail here.
  await vi.waitFor(() => expect(late.renamed).toEqual([{ id: 'made', title: 'Plan' }]), patiently);
  await vi.waitFor(() => expect(titles()).toEqual(['Later', 'Plan']), patiently);
});

test('a title that is opened again stays open when the cloud makes its section late', async () => {
  using late = await showLateCreation();
  await userEvent.keyboard('Plan{Enter}');
  const state = stackDetails.getSectionState(shareId);
  // The first edit has to be over, so that the next click opens a second one.
  await vi.waitFor(() => expect(state.hasActiveSectionOperation).toBe(false), patiently);
  await page.getByRole('button', { name: 'Plan' }).click();
  await userEvent.fill(page.getByTestId('SectionRenameInput'), 'Pri');
  // The section arrives while the second title is half written.
  late.settle();
  const ids = () =>
    sectionsOf(stackDetails.getStackPreviewCacheData(shareId)?.stack)?.map(({ id }) => id);
  // Waits until the cached stack has the new id; only then does the focus check say something
  // about the change.
  await vi.waitFor(() => expect(ids()).toContain('made'), patiently);
  await expect.element(page.getByTestId('SectionRenameInput')).toHaveFocus();
  // End puts the caret behind Pri, so the rest makes Prices wherever the caret stood.
  await userEvent.keyboard('{End}ces{Enter}');
  // Plan may have been sent before, so only the last rename is compared.
  await vi.waitFor(
    () => expect(late.renamed.at(-1)).toEqual({ id: 'made', title: 'Prices' }),
    patiently,
  );
  await vi.waitFor(() => expect(titles()).toEqual(['Later', 'Prices']), patiently);
});

test('what the cloud refuses comes back, and can be tried again', async () => {
  using shown = await showStackPage(sampleStack, [inLater]);
  let refusals = 2;
  // Refuses the first call and answers the second: 2 becomes 1, which is odd and throws, then 1
  // becomes 0. Both answers below share the count.
  const refuse = (answer: unknown) => () => {
    refusals -= 1;
    if (refusals % 2 === 1) throw new Error('No');
    return answer;
  };
  shown.answers.stacksV2UpdateSection = refuse({ section: { id: 'later', title: 'Soon' } });
  await page.getByRole('button', { name: 'Later' }).click();
  await userEvent.fill(page.getByTestId('SectionRenameInput'), 'Soon');
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('Failed to update Stack')).toBeVisible();
  // The refused title is taken back before anybody presses Retry.
  expect(titles()).toEqual(['Later']);
  await page.getByRole('button', { name: 'Retry' }).click();
  await vi.waitFor(() => expect(titles()).toEqual(['Soon']), patiently);

  // Without this the count would go on to -1, and as -1 % 2 is -1, the deletion would not be
  // refused.
  refusals = 2;
  shown.answers.stacksV2DeleteSection = refuse({ items_deleted: 1, items_moved: 0 });
  const remove = async () => {
    await page
      .getByRole('region', { name: 'Soon' })
      .getByRole('button', { name: 'More' })
      .first()
      .click();
    await page.getByRole('menuitem', { name: 'Delete section and items' }).click();
    // The name must match exactly, since by default a part of a longer name is enough.
    await page.getByRole('button', { name: 'Delete', exact: true }).click();
  };
  await remove();
  await expect.element(page.getByText('Error deleting the section')).toBeVisible();
  // Section and item come back together; the deletion may not leave s1 without its section.
  expect([titles(), shown.order()]).toEqual([['Soon'], ['', 's1']]);
  await page.getByRole('button', { name: 'Retry' }).click();
  await vi.waitFor(() => expect([titles(), shown.order()]).toEqual([[], ['']]), patiently);
  // The refused call and the one made by Retry.
  expect(calls(shown, 'stacksV2DeleteSection')).toHaveLength(2);
});

test('a closed section that was emptied opens for what comes into it', async () => {
  const only = sampleItem('s2', { parent_section_id: 'later', sort_key: 'a1-a1' });
  using _shown = await showStackPage(sampleStack, [only, sampleItem('s3')]);
  const section = page.getByRole('region', { name: 'Later' });
  // A click on the head closes the section while it still has an item.
  await section.getByText('1 item').click();
  await expect.element(section.getByRole('grid')).not.toBeInTheDocument();
  // Changes the section of an item in `stackDetails` and confirms that at once, so the page sees
  // the item move without a drag or a call.
  const moveBetween = (id: string, parent_section_id: string) =>
    stackDetails
      .applyOptimisticItemUpdates(shareId, [{ api_file_id: id, parent_section_id }])
      .confirm();
  moveBetween('s2', 'default_stack_section');
  await expect.element(section.getByText('No items')).toBeVisible();
  // The section was closed by hand and never opened again, so the grid shows only if the arriving
  // item opens it.
  moveBetween('s3', 'later');
  await expect.element(section.getByRole('grid')).toBeVisible();
});

test('items come back to a first section that was emptied', async () => {
  // Both items are in Later, so the first section is empty and shows its drop place.
  const two = ['s4', 's5'].map((api_file_id) => ({ ...inLater, api_file_id }));
  using shown = await showStackPage(sampleStack, two);
  const item = document.querySelector('[data-item-id="s4"]') as HTMLElement;
  await userEvent.dragAndDrop(item, page.getByTestId('EmptiedFirstSection'), { force: true });
  await vi.waitFor(() => expect(shown.order()).toEqual(['s4', 's5']), patiently);
  // Only s4 was dragged, and one item is enough for the drop place to go.
  await expect.element(page.getByTestId('EmptiedFirstSection')).not.toBeInTheDocument();
});

test('a section has a title, and a description of a few lines', async () => {
  using shown = await showStackPage(sampleStack, [inLater]);
  shown.answers.stacksV2UpdateSection = () => ({ section: { id: 'later', description: 'One' } });
  await page.getByRole('button', { name: 'Later' }).click();
  // A title of spaces ends the edit without a change. The check of the calls below holds the
  // description alone, so no title may have been sent.
  await userEvent.fill(page.getByTestId('SectionRenameInput'), '  ');
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('button', { name: 'Later' })).toHaveFocus();
  await page
    .getByRole('region', { name: 'Later' })
    .getByRole('button', { name: 'More' })
    .first()
    .click();
  await page.getByRole('menuitem', { name: 'Add summary' }).click();
  await expect.element(page.getByTestId('SectionDescriptionInput')).toHaveFocus();
  // Enter makes a new line in this field, and Control with Enter ends the edit.
  await userEvent.keyboard('One{Enter>6/}Two{Control>}{Enter}{/Control}');
  // Six line breaks were typed and three are sent, because the section block cuts runs of four or
  // more to three.
  await vi.waitFor(
    () =>
      expect(calls(shown, 'stacksV2UpdateSection')).toMatchObject([
        { updates: [{ field: { description_update: 'One\n\n\nTwo' } }] },
      ]),
    patiently,
  );
});

test('a section shows its items in its own way where the stack had one for all', async () => {
  const stack = {
    ...sampleStack,
    stack_data: {
      ...sampleStack.stack_data,
      display_section_layout: { '.tag': 'stack_section_grid' },
    },
  };
  using shown = await showStackPage(stack, [inLater]);
  shown.answers.stacksV2UpdateSection = ({ section_id }: never) => ({
    section: { id: section_id },
  });
  shown.answers.stacksUpdateStack = () => ({ stack });
  const section = page.getByRole('region', { name: 'Later' });
  await section.getByRole('button', { name: 'More' }).first().click();
  await page.getByRole('menuitemradio', { name: 'List' }).click();
  // The calls are grouped by route. This checks the order of the two section updates, but not
  // whether the update of the stack came after them.
  await vi.waitFor(
    () =>
      expect([
        ...calls(shown, 'stacksV2UpdateSection'),
        ...calls(shown, 'stacksUpdateStack'),
      ]).toMatchObject([
        { updates: [{ field: { layout_update: { '.tag': 'stack_section_list' } } }] },
        // The first section stays as it was, also for those who open the stack later.
        {
          section_id: 'default_stack_section',
          updates: [{ field: { layout_update: { '.tag': 'stack_section_grid' } } }],
        },
        {
          stack_data_updates: [
            { field: { display_section_layout: { '.tag': 'stack_section_none' } } },
          ],
        },
      ]),
    patiently,
  );
});
