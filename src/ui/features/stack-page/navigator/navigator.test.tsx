/*
 * Drives the whole stack page in a browser to check that sections can be moved by keyboard from
 * the navigator, and that a refused move is undone. The answers of the cloud are replaced by
 * functions set on the shown page; the first test keeps its own copy of the stack, so that a later
 * fetch agrees with the updates sent before. What counts is the order of the headings on the page,
 * read by titles. A table at the end fixes the widths of the navigator's lines.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Stack, StackSection } from '#api/records/stack.ts';
import { stackDetails } from '../../stacks/detail/stack-details.ts';
import {
  patiently,
  sampleItem,
  sampleStack,
  shareId,
  showStackPage,
} from '../testing/show-stack-page.tsx';
import { lineWidthOf } from './section-navigator.tsx';

const withSections = (sections: StackSection[]): Stack => ({
  ...sampleStack,
  stack_data: { ...sampleStack.stack_data, section_data: { sections } },
});
/**
 * Gives the ids one, two and three with the keys a1, a2 and a3, so that a new key between two of
 * them is easy to tell.
 */
const sections = ['One', 'Two', 'Three'].map((title, index) => ({
  id: title.toLowerCase(),
  title,
  sort_key: `a${index + 1}`,
}));
const stack = withSections([{ id: 'default_stack_section', sort_key: 'a0' }, ...sections]);
/**
 * One item for each section. Its key starts with that of its section, as in a1-a0, and so has to
 * change when the section moves.
 */
const items = sections.map(({ id, sort_key }) =>
  sampleItem(`in-${id}`, { parent_section_id: id, sort_key: `${sort_key}-a0` }),
);
const titles = () =>
  page
    .getByRole('heading', { level: 2 })
    .elements()
    .map(({ textContent }) => textContent);

test('sections are found and moved in the list beside them, by keyboard', async () => {
  using shown = await showStackPage(stack, items);
  const sent: unknown[] = [];
  let now = stack;
  // Plays the cloud: drops the tag, turns sort_key_update into sort_key, merges that into the
  // section and sorts by key.
  shown.answers.stacksV2UpdateSection = ({ section_id, updates }: never) => {
    const [{ field }] = updates as [{ field: Record<string, string> }];
    sent.push([section_id, field]);
    const { '.tag': _, ...values } = field;
    const changes = Object.fromEntries(
      Object.entries(values).map(([name, value]) => [name.replace('_update', ''), value]),
    );
    const all = now.stack_data?.section_data?.sections ?? [];
    now = withSections(
      all
        .map((one) => (one.id === section_id ? { ...one, ...changes } : one))
        .sort((a, b) => ((a.sort_key ?? '') < (b.sort_key ?? '') ? -1 : 1)),
    );
    return { section: now.stack_data?.section_data?.sections?.find(({ id }) => id === section_id) };
  };
  shown.answers.stacksV2GetStack = () => ({ stack: now });
  await page.getByRole('button', { name: 'Section', exact: true }).element().focus();
  await userEvent.keyboard('{Enter}{Alt>}{ArrowDown}{/Alt}');
  await vi.waitFor(() => expect(titles()).toEqual(['Two', 'One', 'Three']), patiently);
  // One goes between Two and Three, and as text a2V sorts after a2 and before a3. Only the moved
  // section is sent.
  expect(sent).toEqual([['one', { '.tag': 'sort_key_update', sort_key_update: 'a2V' }]]);
  // The item on the page goes along.
  await vi.waitFor(
    () =>
      expect(shown.edits).toEqual([
        [{ '.tag': 'shortcut', api_file_id: 'in-one', sort_key: 'a2V-a0' }],
      ]),
    patiently,
  );
  // The next keys should start from a settled list, not from a move that is still under way.
  await vi.waitFor(
    () => expect(stackDetails.getSectionState(shareId).hasActiveSectionOperation).toBe(false),
    patiently,
  );
  // Faster than the cloud answers.
  await userEvent.keyboard('{Alt>}{ArrowUp}{ArrowDown}{ArrowDown}{/Alt}');
  // From Two, One, Three the keys take One up to the top, down to the middle and down to the end.
  await vi.waitFor(() => expect(titles()).toEqual(['Two', 'Three', 'One']), patiently);
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByRole('grid', { name: 'Section' })).not.toBeInTheDocument();
});

// The order is read once, without waiting: by the time the message is visible, the sections must
// be back.
test('without the cloud, sections go back to where they were', async () => {
  using shown = await showStackPage(stack, items);
  const refuse = () => {
    throw new Error('No network');
  };
  shown.answers.stacksV2UpdateSection = refuse;
  shown.answers.stacksV2GetStack = refuse;
  await page.getByRole('button', { name: 'Section', exact: true }).element().focus();
  await userEvent.keyboard('{Enter}{Alt>}{ArrowDown}{/Alt}');
  await expect.element(page.getByText('Failed to update Stack')).toBeVisible();
  expect(titles()).toEqual(['One', 'Two', 'Three']);
});

// Thirteen characters give 65%, five for each. Two would give 10% by that measure but get 30%,
// thirty-two stop at 100%, and an empty title gets 50%.
test.each([
  ['Launch plan 1', '65%'],
  ['Go', '30%'],
  ['What we have learnt in the pilot', '100%'],
  ['', '50%'],
])('a line for "%s"', (title, width) => {
  expect(lineWidthOf(title)).toBe(width);
});
