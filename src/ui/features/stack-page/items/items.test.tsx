/*
 * Works the stack page in a real browser with pointer and keys, then checks both the screen and
 * what was sent. A test shows the page with a stack and its items, acts on it, and reads the
 * recorded edits, removals, opened addresses and the order of the items from the result. That
 * order is one string of ids for each section. `using` disposes of the page when a test ends, but
 * the store behind `stackDetails` is shared, so changes made there can outlast a test. Most checks
 * wait, because focus, requests and rendering follow an action with a delay.
 */
import { concat, NEVER, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Stack } from '#api/records/stack.ts';
import type { UrlMetadata } from '#services/url-metadata/contract.ts';
import type { NewStackLink } from '#stack-model/stack-edits.ts';
import { stackDetails } from '#ui/features/stacks/entry.ts';
import {
  patiently,
  sampleItem,
  sampleStack,
  shareId,
  showStackPage,
} from '../testing/show-stack-page.tsx';
import { buildStackItemBugReportDetails } from './stack-item-bug-report.ts';

/**
 * The id ends the sort key, so items with the same prefix stand in the order of their ids: `a0-aa`
 * comes before `a0-ab`.
 */
const named = (id: string, section = 'default_stack_section', key = 'a0') =>
  sampleItem(id, {
    custom_name: `Item ${id}`,
    parent_section_id: section,
    sort_key: `${key}-a${id}`,
  });
// What a page has deleted it hides for good: each test has items of its own.
const six = ['0', '1', '2', '3', '4', '5'].map((id) => named(id));
const letters = [...'abcdef'].map((id) => named(id));
const later = ['7', '8'].map((id) => named(id, 'later', 'a1'));

/**
 * Copies the sample stack instead of changing it, since the other tests start from the same
 * object.
 */
const withView = (layout: 'grid' | 'list'): Stack => ({
  ...sampleStack,
  stack_data: {
    ...sampleStack.stack_data,
    display_section_layout: { '.tag': `stack_section_${layout}` },
  },
});
/**
 * Looks for the name within the focused element's text, so a renamed item has to be asked for by
 * its new name.
 */
const focusedItem = (name: string) =>
  vi.waitFor(() => expect(document.activeElement?.textContent).toContain(name), patiently);

test('an item is opened, renamed, moved and removed by keyboard', async () => {
  using shown = await showStackPage(withView('list'), [...letters, named('g', 'later', 'a1')]);
  const { order } = shown;
  // Those who are used to double clicks don't get it twice.
  await page.getByText('Item a').dblClick();
  await vi.waitFor(() => expect(shown.openedUrls).toEqual(['https://example.com/a']), patiently);
  // Goes from a to b and opens it, which makes the second address. The rename that follows is
  // therefore one of b.
  await userEvent.keyboard('{ArrowDown}{Enter}');
  await vi.waitFor(() => expect(shown.openedUrls).toHaveLength(2), patiently);

  await userEvent.keyboard('{F2}');
  await userEvent.fill(page.getByRole('textbox', { name: 'Title' }), 'Contract');
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('Contract')).toBeVisible();
  await vi.waitFor(
    () => expect(shown.edits).toEqual([[{ api_file_id: 'b', custom_name: 'Contract' }]]),
    patiently,
  );

  // Down to the end of its section, and on into the next.
  await focusedItem('Contract');
  // One step takes b past c: abcdef becomes acbdef.
  await userEvent.keyboard('{Alt>}{ArrowDown}{/Alt}');
  await vi.waitFor(() => expect(order()).toEqual(['acbdef', 'g']), patiently);
  await focusedItem('Contract');
  // End leads to g in the other section, and up from there to f, the last item of the first one.
  await userEvent.keyboard('{End}{ArrowUp}');
  await focusedItem('Item f');
  // Nothing stands behind f in its section, so the step takes it to the start of the next, before
  // g.
  await userEvent.keyboard('{Alt>}{ArrowDown}{/Alt}');
  await vi.waitFor(() => expect(order()).toEqual(['acbde', 'fg']), patiently);
  await expect.element(page.getByText('Later: 1 of 2')).toBeInTheDocument();

  await focusedItem('Item f');
  // Presses the arrow just when the focused row isn't the wanted one, so a repeated check doesn't
  // run past it. The last menu is the submenu once that is open, which lets the same helper serve
  // both levels.
  const choose = async (name: string) => {
    await expect.element(page.getByRole('menu').last()).toBeVisible();
    await vi.waitFor(async () => {
      if (!document.activeElement?.textContent?.includes(name)) {
        await userEvent.keyboard('{ArrowDown}');
      }
      expect(document.activeElement?.textContent).toContain(name);
    }, patiently);
    await userEvent.keyboard('{Enter}');
  };
  // The keyboard's way to ask for a context menu.
  await userEvent.keyboard('{Shift>}{F10}{/Shift}');
  await choose('Move to section');
  await choose('Default section');
  // An item that is moved by the menu goes to the end of the chosen section, so f is back behind
  // e.
  await vi.waitFor(() => expect(order()).toEqual(['acbdef', 'g']), patiently);
  await focusedItem('Item f');
  await userEvent.keyboard('{Delete}');
  await vi.waitFor(() => expect(shown.removed).toEqual([['f']]), patiently);
  // The last item of a section is gone, and the keyboard goes on to the first of the next.
  await focusedItem('Item g');
});

test('a file that somebody reads stays open when a colleague takes it out of the stack', async () => {
  // Addresses of this form open in a viewer on the page, which is named after the file.
  const file = (id: string) => {
    return { ...named(id), url: `https://www.havlund.example/shared/fi/${id}/${id}.txt` };
  };
  using _shown = await showStackPage(withView('list'), ['o', 'p', 'q'].map(file));
  const viewer = (name: string) => page.getByRole('complementary', { name });
  await page.getByText('Item p').click();
  await expect.element(viewer('p.txt')).toBeVisible();
  // Changes the store directly, as if the removal had come from elsewhere and not from this page's
  // user.
  stackDetails.change(shareId, (detail) => {
    return { ...detail, items: detail.items.filter(({ api_file_id }) => api_file_id !== 'p') };
  });
  await expect.element(page.getByText('Item p')).not.toBeInTheDocument();
  await expect.element(viewer('p.txt')).toBeVisible();
  await userEvent.keyboard('{Escape}');
  // The item that was read is no longer in the list, so the keyboard goes to its neighbour o.
  await focusedItem('Item o');

  await userEvent.keyboard('{Enter}');
  await expect.element(viewer('o.txt')).toBeVisible();
  // When the user removes the open file, the viewer does close, unlike above.
  await userEvent.keyboard('{Delete}');
  await expect.element(viewer('o.txt')).not.toBeInTheDocument();
});

test('selected items go past their neighbour together, whichever has the keyboard', async () => {
  const several = [...'klmn'].map((id) => named(id));
  using shown = await showStackPage(withView('list'), several);
  await page.getByText('Item k').click({ modifiers: ['Control'] });
  // Shift and down add l to the selection, and up brings the keyboard back to k without changing
  // it. The move then takes k and l past m: klmn becomes mkln.
  await userEvent.keyboard('{Shift>}{ArrowDown}{/Shift}{ArrowUp}{Alt>}{ArrowDown}{/Alt}');
  await vi.waitFor(() => expect(shown.order()[0]).toBe('mkln'), patiently);
  await focusedItem('Item k');
});

test('three cards that are dropped on the right half of another stand behind it', async () => {
  using shown = await showStackPage(withView('grid'), six);
  const card = (id: string) => page.elementLocator(cardOf(id));
  await expect.element(page.getByText('Item 0').first()).toBeVisible();
  for (const id of ['0', '2', '5']) {
    await card(id).hover();
    await card(id).getByRole('checkbox').click();
  }
  await expect.element(page.getByRole('toolbar', { name: '3 selected' })).toBeVisible();
  const { width } = cardOf('4').getBoundingClientRect();
  // The drop is 12 pixels from the right edge of 4, so the gap behind it counts. Without the
  // selected cards 1, 3 and 4 remain, and 0, 2 and 5 follow in their old order.
  await userEvent.dragAndDrop(card('2'), card('4'), {
    sourcePosition: { x: 60, y: 60 },
    targetPosition: { x: width - 12, y: 60 },
    force: true,
  });
  await vi.waitFor(() => expect(shown.order()).toEqual(['134025', '']), patiently);
  const sent = () => shown.edits.map((edits) => edits.length);
  // One request with three edits, not three requests.
  await vi.waitFor(() => expect(sent()).toEqual([3]), patiently);
  // On its own place nothing is sent.
  await userEvent.dragAndDrop(card('1'), card('3'), {
    targetPosition: { x: 8, y: 60 },
    force: true,
  });
  // Card 1 was dropped on the left edge of 3, the gap where it already stood. Waiting for a fourth
  // selected card gives a needless request time to show up before the count is checked.
  await card('3').click({ modifiers: ['Control'] });
  await expect.element(page.getByRole('toolbar', { name: '4 selected' })).toBeVisible();
  expect(sent()).toEqual([3]);
});

test('the menu of an item opens where it was asked for', async () => {
  using _shown = await showStackPage(withView('list'), [named('x')]);
  const name = page.getByText('Item x');
  await name.click({ button: 'right', position: { x: 9, y: 9 } });
  await expect.element(page.getByRole('menuitem', { name: 'Copy link' })).toBeVisible();
  const { left, top } = name.element().getBoundingClientRect();
  const menu = page.getByRole('menu').element().getBoundingClientRect();
  // The click was 9 pixels into the name from its left and top. The tolerance of 16 leaves room
  // for a gap between the point and the menu's corner.
  expect(Math.hypot(menu.left - left - 9, menu.top - top - 9)).toBeLessThan(16);
  await userEvent.keyboard('{Escape}');
  await focusedItem('Item x');

  const button = page.getByRole('row').getByRole('button', { name: 'More' });
  await button.click();
  await expect.element(page.getByRole('menuitem', { name: 'Open' })).toHaveFocus();
  const { right, bottom } = button.element().getBoundingClientRect();
  const below = page.getByRole('menu').element().getBoundingClientRect();
  // Opened by its button, the menu has its right edge at the button's right and its top under the
  // button.
  expect(Math.hypot(below.right - right, below.top - bottom)).toBeLessThan(16);
  await userEvent.keyboard('{Escape}');
  await expect.element(button).toHaveFocus();
});

test('a row says what its link is, and leads to another name and to a report', async () => {
  const item = named('H');
  const known = { url: item.url, uuid: 'u-1', title: 'Harbour', contentLastModifiedMs: Date.now() };
  const links = { [item.url ?? '']: known } as unknown as Record<string, UrlMetadata>;
  // `NEVER` keeps the stream open after its first value, like a subscription that may still bring
  // news.
  const metadataForUrls = () => concat(of(links), NEVER);
  using shown = await showStackPage(withView('list'), [item], {
    provide: (main) => main.provide('url-metadata', { metadataForUrls }),
  });
  await page.getByText('Item H').hover();
  await page.getByRole('checkbox').hover();
  const card = page.getByRole('dialog', { name: 'Item H' });
  await expect.element(card.getByText('Modified')).toBeVisible();
  // To rename from the card closes the card, so that the text field is left alone with the
  // keyboard.
  await page.getByRole('button', { name: 'Rename title' }).click();
  await expect.element(card).not.toBeInTheDocument();
  await userEvent.fill(page.getByRole('textbox', { name: 'Title' }), 'Pier');
  await userEvent.keyboard('{Enter}');
  await vi.waitFor(() => expect(shown.edits).toHaveLength(1), patiently);

  await page.getByText('Pier').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Report bug' }).click();
  await expect
    .element(page.getByRole('dialog').getByRole('button', { name: 'Send' }))
    .toBeVisible();
  // Builds the report's details directly, apart from the dialog. The `s` flag lets the pattern
  // reach over line breaks between the item's id and the uuid of its metadata.
  expect(buildStackItemBugReportDetails(sampleStack, item, known as never)).toMatchObject({
    sharingId: sampleStack.sharing_id,
    stackItemShortcutWithMetadata: expect.stringMatching(/"api_file_id": "H".*"uuid": "u-1"/s),
  });
});

test('a range is selected over sections, and removed', async () => {
  using shown = await showStackPage(withView('list'), [...six, ...later]);
  await page.getByText('Item 4').click({ modifiers: ['Control'] });
  // The range runs from 4 to 7 as the page shows them: 4 and 5 end the first section, 7 begins the
  // next, and 8 stays out.
  await page.getByText('Item 7').click({ modifiers: ['Shift'] });
  await expect.element(page.getByRole('toolbar', { name: '3 selected' })).toBeVisible();
  await page.getByRole('button', { name: 'Remove from Stack' }).click();
  await expect.element(page.getByText('3 items deleted.')).toBeVisible();
  // Notices take the keyboard after a moment.
  await new Promise((resolve) => setTimeout(resolve, 200));
  // The focus must still be on an item, not on the notice.
  expect(document.activeElement?.matches('[data-item-id]')).toBe(true);
  expect(shown.removed).toEqual([['4', '5', '7']]);
  expect(shown.order()).toEqual(['0123', '8']);
});

test('what is done with one of several selected links is done with all, and can be taken back', async () => {
  const added: NewStackLink[] = [];
  using shown = await showStackPage(
    withView('list'),
    [...[...'EFGH'].map((id) => named(id)), named('I', 'later', 'a1')],
    {
      stacks: {
        // Answers with new ids in the order of the links it was sent, so E comes back as `new-0`
        // and G as `new-1`.
        async createStackItemsV2({ items }) {
          added.push(...items);
          return items.map((link, index) => ({
            '.tag': 'shortcut',
            ...link,
            api_file_id: `new-${index}`,
          }));
        },
        listStackItems: async () => ({ items: [] }),
      },
    },
  );
  await page.getByText('Item E').click({ modifiers: ['Control'] });
  await page.getByText('Item G').click({ modifiers: ['Control'] });
  await page.getByText('Item G').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Move to section' }).hover();
  await page.getByRole('menuitemradio', { name: 'Later' }).click();
  // Both selected links go behind I, though the menu was asked for on G alone.
  await vi.waitFor(() => expect(shown.order()).toEqual(['FH', 'IEG']), patiently);

  await page.getByText('Item I').click({ modifiers: ['Control'] });
  await page.getByText('Item E').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Remove from Stack' }).click();
  // Flattened and sorted, since neither the number of requests nor their order matters here.
  await vi.waitFor(() => expect(shown.removed.flat().toSorted()).toEqual([...'EGI']), patiently);
  // A colleague who had removed one of them as well was quicker to bring it back.
  const again = { ...named('I', 'later', 'a1'), api_file_id: 'again' };
  stackDetails.change(shareId, (detail) => ({ ...detail, items: [...detail.items, again] }));
  await page.getByRole('button', { name: 'Undo' }).click();
  await vi.waitFor(() => expect(added).toHaveLength(2), patiently);
  expect(added).toMatchObject([
    { custom_name: 'Item E', section_id: 'later', url: 'https://example.com/E' },
    { custom_name: 'Item G', section_id: 'later', url: 'https://example.com/G' },
  ]);
  // The next tests have the same stack.
  await vi.waitFor(() => expect(shown.order()[1]).toContain('new-1'), patiently);
  // Takes the recreated links out of the shared store, and confirms it so that the removal is
  // settled.
  stackDetails.applyOptimisticItemDeletes(shareId, ['new-0', 'new-1', 'again']).confirm();
});

test('Control+F finds links of the stack, also in a section that is closed', async () => {
  const links = Array.from({ length: 60 }, (_, index) =>
    sampleItem(`f${index}`, { custom_name: `Quay ${index}` }),
  );
  using _shown = await showStackPage(withView('list'), [...links, named('Z', 'later', 'a1')]);
  await expect.element(page.getByText('Quay 0', { exact: true })).toBeVisible();
  await page
    .getByRole('region', { name: 'Later' })
    .getByRole('button', { name: 'Collapse' })
    .click();
  await userEvent.keyboard('{Control>}f{/Control}');
  const field = page.getByRole('textbox', { name: 'Search in this Stack' });
  await userEvent.fill(field, 'quay 5');
  // Eleven names contain the text: Quay 5 and Quay 50 to 59.
  await expect.element(page.getByText('1/11')).toBeVisible();
  // Going back from the first match wraps around to the last, Quay 59, which has to be scrolled
  // into view.
  await userEvent.keyboard('{Shift>}{Enter}{/Shift}');
  await expect.element(page.getByText('11/11')).toBeVisible();
  await expect.element(page.getByText('Quay 59')).toBeInViewport();
  // The case of letters doesn't matter, and a match in the collapsed section opens it.
  await userEvent.fill(field, 'item z');
  await expect.element(page.getByText('Item Z')).toBeInViewport();
  await userEvent.keyboard('{Escape}');
  await focusedItem('Item Z');
});

test('items that could not be removed are selected again, and have the keyboard', async () => {
  using _shown = await showStackPage(
    withView('list'),
    [...'ABC'].map((id) => named(id)),
    { stacks: { deleteStackItemsV2: () => Promise.reject(new Error('No')) } },
  );
  await page.getByText('Item A').click({ modifiers: ['Control'] });
  // Selects A and B and tries to remove them. The request is rejected, so both have to come back,
  // with the keyboard on B where it was.
  await userEvent.keyboard('{Shift>}{ArrowDown}{/Shift}{Delete}');
  await expect.element(page.getByText('Failed to remove item. Please try again.')).toBeVisible();
  await expect.element(page.getByRole('toolbar', { name: '2 selected' })).toBeVisible();
  await focusedItem('Item B');
});

test('another stack opens here, not in the browser', async () => {
  const url = 'http://127.0.0.1:9/stacks/other';
  using shown = await showStackPage(withView('list'), [
    sampleItem('D', { custom_name: 'Moorings', url }),
  ]);
  await page.getByText('Moorings').click();
  // The address becomes a path of the app, and nothing is handed to the browser to open.
  await vi.waitFor(() => expect(shown.path()).toBe('/stacks/other'), patiently);
  expect(shown.openedUrls).toEqual([]);
});

test('Escape ends the selection and does no more, wherever the keyboard is', async () => {
  using _shown = await showStackPage(
    withView('list'),
    [...'uvw'].map((id) => named(id)),
  );
  // Where the keyboard is when Escape is pressed. A click on the check box leaves it there, so the
  // first place needs no step; after `blur` keys go to the body.
  const places = {
    checkbox: () => {},
    bar: () => page.getByRole('button', { name: 'Clear selection' }).element().focus(),
    nowhere: () => (document.activeElement as HTMLElement).blur(),
  };
  for (const [place, goThere] of Object.entries(places)) {
    await page.getByText('Item v').hover();
    await page.getByRole('checkbox').click();
    const bar = page.getByRole('toolbar', { name: '1 selected' });
    await expect.element(bar).toBeVisible();
    goThere();
    // The listener is in place before the key is pressed, as a promise runs its function at once.
    // It sits on the document, so it sees whether handlers further in have claimed the key, which
    // keeps Escape from doing anything else.
    const isHandled = new Promise((resolve) =>
      document.addEventListener('keydown', (event) => resolve(event.defaultPrevented), {
        once: true,
      }),
    );
    await userEvent.keyboard('{Escape}');
    // The place is given as the message, to tell which round of the loop failed.
    expect(await isHandled, place).toBe(true);
    await expect.element(bar).not.toBeInTheDocument();
  }
});

test('a thousand items cost what is in view', async () => {
  // Sort keys are compared as text, so the numbers are padded: otherwise 10 would come before 2.
  const many = Array.from({ length: 1000 }, (_, index) =>
    sampleItem(`item-${index}`, {
      custom_name: `Item ${index}`,
      sort_key: `a0-b${String(index).padStart(3, '0')}`,
    }),
  );
  using _shown = await showStackPage(withView('list'), many);
  await page.getByText('Item 0', { exact: true }).click({ modifiers: ['Control'] });
  // Rows out of view have no elements. The bound leaves room for some beyond the edges.
  expect(page.getByRole('row').elements().length).toBeLessThan(60);
  // The last item has no element yet, so it must be scrolled to and drawn before it can take the
  // focus.
  await userEvent.keyboard('{End}');
  await focusedItem('Item 999');
  await expect.element(page.getByText('Item 999')).toBeInViewport();
  expect(page.getByRole('row').elements().length).toBeLessThan(60);
});

/**
 * Looks the card up at the moment of the call, so it has to be on the page by then.
 */
function cardOf(id: string): HTMLElement {
  return document.querySelector(`[data-item-id="${id}"]`) as HTMLElement;
}

test('cards in view ask together what their links look like', async () => {
  const picture = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7';
  const cards = [...'rstu'].map((id) => named(id));
  // Answers for just the links of a call, and records it. Four pictures show that the cards were
  // served, and four links in a call that they weren't asked for one by one.
  const metadataForUrls = vi.fn((links: { url: string }[]) => {
    const known = links.map(({ url }) => [url, { url, title: url, previewUrl: picture }]);
    return concat(of(Object.fromEntries(known) as Record<string, UrlMetadata>), NEVER);
  });
  using _shown = await showStackPage(withView('grid'), cards, {
    provide: (main) => main.provide('url-metadata', { metadataForUrls }),
  });
  const pictures = () => document.querySelectorAll(`[data-item-id] img[src="${picture}"]`);
  await vi.waitFor(() => expect(pictures()).toHaveLength(4), patiently);
  // The chat beside the stack asks as well.
  expect(metadataForUrls.mock.calls.every(([links]) => links.length === 4)).toBe(true);
});
