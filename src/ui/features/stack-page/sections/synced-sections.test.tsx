/*
 * Checks in a browser what happens when sections with folder sync turned on are changed by hand.
 * Both tests open the same stack, a default section followed by the synced sections Drafts and
 * Final, act by keyboard and clicks, and then look at the recorded edits, API calls and focus.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { patiently, sampleItem, sampleStack, showStackPage } from '../testing/show-stack-page.tsx';

const synced = (id: string, sort_key: string) => ({
  id,
  title: id,
  sort_key,
  section_folder_sync_data: { folder_sync_enabled: true },
});
const stack = {
  ...sampleStack,
  stack_data: {
    ...sampleStack.stack_data,
    section_data: {
      sections: [
        { id: 'default_stack_section', title: '', sort_key: 'a0' },
        ...[synced('Drafts', 'a1'), synced('Final', 'a2')],
      ],
    },
  },
};

test('an item moves between sections that follow folders once both have ended to do so', async () => {
  const report = sampleItem('r', {
    custom_name: 'Report',
    parent_section_id: 'Drafts',
    sort_key: 'a1-a1',
  });
  using shown = await showStackPage(stack, [report]);
  await expect.element(page.getByText('Report')).toBeVisible();
  const move = async () => {
    // The keys act on the focused item, so focus is set again for each move, also after a dialog
    // has been closed.
    document.querySelector<HTMLElement>('[data-item-id="r"]')?.focus();
    await userEvent.keyboard('{Alt>}{ArrowDown}{/Alt}');
  };
  const dialog = (name: string) => page.getByRole('dialog', { name });
  await move();
  await dialog('Removing this will stop folder syncing')
    .getByRole('button', { name: 'Cancel' })
    .click();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();

  await move();
  // The order counts: the section that is left asks first, and the one that is entered asks only
  // after that dialog has been answered.
  for (const name of ['Removing this', 'Adding items']) {
    await dialog(`${name} will stop folder syncing`)
      .getByRole('button', { name: 'Stop folder sync' })
      .click();
  }
  // The outer array has to match in length too, so the cancelled attempt must not have left an
  // edit.
  await vi.waitFor(
    () => expect(shown.edits).toMatchObject([[{ api_file_id: 'r', parent_section_id: 'Final' }]]),
    patiently,
  );
  const stopped = shown.callApiV2.mock.calls.filter(
    ([route]) => route === 'stacksStopStackSectionFolderSync',
  );
  // Exactly two calls, in the order of the questions: the cancelled one stopped nothing.
  expect(stopped).toMatchObject(
    ['Drafts', 'Final'].map((id) => [expect.anything(), { section_id: id }]),
  );
});

test('a section that follows a folder gets another name only after that, from the list beside it as well', async () => {
  using shown = await showStackPage(stack, []);
  await page.getByRole('button', { name: 'Section', exact: true }).element().focus();
  await userEvent.keyboard('{Enter}');
  const row = page.getByTestId('StackSideNavigator-section-Drafts');
  await row.getByRole('button', { name: 'More' }).click();
  await page.getByTestId('renameSection').click();
  await page
    .getByRole('dialog', { name: 'Turn off folder sync?' })
    .getByRole('button', { name: 'Stop sync' })
    .click();
  // Focus in the title field shows that renaming goes on by itself after the sync has ended,
  // without a second press.
  await expect.element(page.getByTestId('Stacks-sectionTitleInput')).toHaveFocus();
  expect(shown.callApiV2).toHaveBeenCalledWith(
    'stacksStopStackSectionFolderSync',
    expect.objectContaining({ section_id: 'Drafts' }),
  );
});
