/*
 * Renders the page omnibox in a browser, mostly with the search dialog and a few links around it,
 * and checks what users notice: where the keyboard is, what field and list hold, and which address
 * they reach. One fake search service answers for all tests, and a small component writes the
 * current location into the page so that it can be read from there.
 */
import { getDefaultStore } from 'jotai';
import { Link, useLocation, useNavigate } from 'react-router';
import { concat, NEVER, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Button } from '#ui/design/button/button.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { isFromSignInAtom } from '#ui/page/sign-in/sign-in.ts';
import { SearchModal } from '../modal/search-modal.tsx';
import { provideOmniboxServices } from '../testing/omnibox-services.ts';
import { renderWithPages } from '../testing/render-with-pages.tsx';
import { documentRow, emissionOf, searchRow } from '../testing/sample-rows.ts';
import { PageOmnibox } from './page-omnibox.tsx';

/**
 * Each query gets a document row named after it, with a search row before it unless the query is
 * empty: "buoy" gives a search row and "buoy plan". "unanswered" gets nothing at all. The closing
 * `NEVER` keeps a stream open after its one emission, so the omnibox can't rely on completion.
 */
const services = provideOmniboxServices((query) =>
  query === 'unanswered'
    ? NEVER
    : concat(
        of(emissionOf(query, [...(query ? [searchRow(query)] : []), documentRow(`${query} plan`)])),
        NEVER,
      ),
);

/**
 * An `output` element has the role of a status, which is how the tests find the address. The state
 * of the location is beside it as JSON.
 */
function Place() {
  const { pathname, search, state } = useLocation();
  const navigate = useNavigate();
  return (
    <>
      <output data-state={JSON.stringify(state)}>{pathname + search}</output>
      <button type="button" onClick={() => navigate(-1)}>
        Back
      </button>
    </>
  );
}

/** Stays open for more than one choice. */
function FilterMenu() {
  const navigate = useNavigate();
  // The timestamp in the state marks this as a submitted search, the case in which the omnibox may
  // take the keyboard on the results page.
  const search = () =>
    void navigate('/search_results?q=tide+in:gmail', { state: { querySubmissionTimestamp: 1 } });
  return (
    <Menu.Wrapper closeOnSelection={false}>
      {({ getTriggerProps, getContentProps }) => (
        <>
          <Button {...getTriggerProps()}>App</Button>
          <Menu.Content {...getContentProps()}>
            <Menu.ActionItem onClick={search}>Gmail</Menu.ActionItem>
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}

/**
 * Only "Home" is inside a `nav`. The omnibox takes focus from a link there, but not from "A
 * picture", which stands outside.
 */
const open = (path = '/search_results?q=tide') =>
  renderWithPages(
    <>
      <PageOmnibox placeholder="Find" />
      <SearchModal />
      <Place />
      <Link to="/search_results?q=&image=1">A picture</Link>
      <nav>
        <Link to="/">Home</Link>
      </nav>
    </>,
    path,
  );

beforeEach(async () => {
  await page.viewport(1120, 760);
  // The services are shared by the whole file, so the record is emptied in place before each test.
  services.calls.length = 0;
});

test('who has just signed in can write at once', async () => {
  getDefaultStore().set(isFromSignInAtom, true);
  const screen = await open('/');
  await expect.element(screen.getByRole('textbox')).toHaveFocus();
  // Focus alone doesn't open the list; that waits for the user to write.
  await expect.element(screen.getByRole('listbox')).not.toBeInTheDocument();
});

test('who goes to the start page can write at once, also when it is open already', async () => {
  const screen = await open();
  // The second click goes from "/" to "/". The path stays the same, but the visit gets a new key,
  // and that makes the focus effect run again.
  for (const _ of ['from the results', 'again']) {
    await screen.getByRole('link', { name: 'Home' }).click();
    await expect.element(screen.getByRole('textbox')).toHaveFocus();
  }
  await expect.element(screen.getByRole('listbox')).not.toBeInTheDocument();
});

test('a menu that narrows the search keeps the keyboard', async () => {
  const screen = await renderWithPages(
    <>
      <PageOmnibox />
      <SearchModal />
      <FilterMenu />
    </>,
    '/search_results?q=tide',
  );
  screen.getByRole('button', { name: 'App' }).element().focus();
  await userEvent.keyboard('{Enter}');
  const gmail = screen.getByRole('menuitem', { name: 'Gmail' });
  await expect.element(gmail).toHaveFocus();
  // Elsewhere this leads to the search.
  await userEvent.keyboard('/{Enter}');
  await expect.element(screen.getByRole('combobox')).toHaveValue('tide in:gmail');
  // The new address does run the focus effect. It leaves the item alone, because the page hasn't
  // lost its focus and the menu's own content doesn't count as navigation.
  await expect.element(gmail).toHaveFocus();
});

test('escape clears the text, then closes the list', async () => {
  const screen = await open();
  const field = screen.getByRole('combobox');
  await expect.element(field).toHaveValue('tide');
  await field.click();
  const list = screen.getByRole('listbox');
  await expect.element(list).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(field).toHaveValue('');
  // The list can stay because the empty query is answered too, with a document row.
  await expect.element(list).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(list).not.toBeInTheDocument();
  await expect.element(field).toHaveFocus();
  // What Escape cleared must remain within reach of undo, even after the list has closed.
  await userEvent.keyboard('{Control>}z{/Control}');
  await expect.element(field).toHaveValue('tide');
});

test('a field that is half out of view comes back with its list', async () => {
  const screen = await renderWithPages(
    <div style={{ height: 3000 }}>
      <PageOmnibox />
    </div>,
  );
  const field = screen.getByRole('textbox');
  // Leaves the last 8 pixels of the field in view: if its lower edge is at 60, the page scrolls by
  // 52.
  document.documentElement.scrollTop = field.element().getBoundingClientRect().bottom - 8;
  // Without `preventScroll` the focus itself would bring the field back, and the test would show
  // nothing about the list.
  field.element().focus({ preventScroll: true });
  await userEvent.keyboard('a');
  await expect.element(screen.getByRole('listbox')).toBeVisible();
  expect(field.element().getBoundingClientRect().top).toBeGreaterThanOrEqual(0);
});

test('a double click opens its row, and nothing of the page below', async () => {
  const pressed = vi.fn();
  const screen = await renderWithPages(
    <>
      <PageOmnibox />
      <button type="button" onClick={pressed} style={{ width: '100%', height: 500 }}>
        Below
      </button>
    </>,
  );
  await screen.getByRole('textbox').fill('tide');
  // If the list went away with the first click, the second would land on the large button that
  // lies under it.
  await screen.getByRole('option', { name: 'tide plan' }).dblClick();
  await expect.element(screen.getByRole('listbox')).not.toBeInTheDocument();
  expect(pressed).not.toHaveBeenCalled();
  // Whatever holds back the second click must not last: a later click has to get through.
  await screen.getByRole('button', { name: 'Below' }).click();
  expect(pressed).toHaveBeenCalledOnce();
});

test('the field holds what the page was searched for, also when that is no text', async () => {
  const screen = await open();
  const field = screen.getByRole('combobox');
  await expect.element(field).toHaveValue('tide');
  await screen.getByRole('link', { name: 'A picture' }).click();
  await expect.element(field).toHaveValue('');
  // This link carries no submission timestamp and isn't in a `nav`, so the omnibox doesn't take
  // the keyboard and the test has to give it.
  field.element().focus();
  await userEvent.keyboard('{Enter}');
  // Enter on the empty text must not replace the search by image with an empty one.
  await expect.element(screen.getByRole('status')).toHaveTextContent('/search_results?q=&image=1');
});

test('whoever has searched goes on in the field', async () => {
  const screen = await open('/');
  await screen.getByRole('textbox').click();
  await userEvent.keyboard('buoy{Enter}');
  const field = screen.getByRole('combobox');
  await expect.element(field).toHaveFocus();
  // Searching for the same text again keeps the keyboard in the field with the cursor at the end,
  // so that "buoy" and "s" make "buoys".
  await userEvent.keyboard('{Enter}s');
  await expect.element(field).toHaveValue('buoys');
  const place = screen.getByRole('status');
  // Compared as a whole, since `toHaveTextContent` accepts a part, and "/" is part of every
  // address here.
  expect(place.element().textContent).toBe('/search_results?q=buoy');
  // One Escape for the text and one for the list, as on any results page.
  await userEvent.keyboard('{Escape}{Escape}');
  await screen.getByRole('button', { name: 'Back' }).click();
  // A single step back reaches the start page, so the two Enters left only one entry in the
  // history.
  await expect.poll(() => place.element().textContent).toBe('/');
});

test('in the dialog the first escape closes it, and the page keeps its text', async () => {
  const screen = await open();
  await userEvent.keyboard('{Control>}k{/Control}');
  const dialog = screen.getByRole('dialog', { name: 'Search' });
  const field = dialog.getByRole('combobox');
  await expect.element(field).toHaveFocus();
  await userEvent.keyboard('buoy');
  await expect.element(dialog.getByRole('option', { name: 'buoy plan' })).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(dialog).not.toBeInTheDocument();
  await expect.element(screen.getByRole('combobox')).toHaveValue('tide');

  // Enter goes to the results, and with that the dialog closes.
  await userEvent.keyboard('{Control>}k{/Control}');
  // The dialog opens empty: neither "buoy" from the last time nor the page's "tide" is carried
  // over.
  await expect.element(field).toHaveValue('');
  await userEvent.keyboard('buoy{Enter}');
  const place = screen.getByRole('status');
  await expect.element(place).toHaveTextContent('/search_results?q=buoy');
  await expect.element(dialog).not.toBeInTheDocument();
  // The page omnibox looks for this key in the state to tell a submitted search from other ways to
  // the results.
  const state = JSON.parse(place.element().getAttribute('data-state') ?? '');
  expect(state).toMatchObject({ querySubmissionTimestamp: expect.any(Number) });
});

test('arrows choose a row, the field says what Enter does, and a letter goes back to the text', async () => {
  const screen = await open('/');
  const field = screen.getByRole('textbox');
  await expect.element(field).toHaveFocus();
  // The start page has focused the field already. It must lose focus first, or "/" would be typed
  // as text.
  field.element().blur();
  await userEvent.keyboard('/');
  await expect.element(field).toHaveFocus();
  await userEvent.keyboard('buoy');
  const row = screen.getByRole('option', { name: 'buoy plan' });
  await expect.element(row).toBeVisible();
  await userEvent.keyboard('{ArrowDown}');
  await expect.element(row).toHaveAttribute('aria-selected', 'true');
  // The field shows the name of the chosen row in place of the typed text.
  await expect.element(field).toHaveValue('buoy plan');
  await userEvent.keyboard('{Backspace}');
  // Backspace brings back the typed "buoy" as a whole; it doesn't shorten the shown name to "buoy
  // pla".
  await expect.element(field).toHaveValue('buoy');
  await userEvent.keyboard('{Enter}');
  // Polled, because the row needn't be opened by the time the key press returns.
  await expect
    .poll(() => services.takeOpened())
    .toEqual([['open', 'https://docs.example/buoy plan']]);
});

test('with an attachment a text is a question about it', async () => {
  const stackItem = { uuid: 'notes', name: 'Notes', url: 'https://docs.example/notes' };
  const sources = [{ type: 'stack_item', stackItem } as const];
  const screen = await renderWithPages(
    <>
      <PageOmnibox attachments={{ sources, isReading: false }} />
      <Place />
    </>,
    '/',
  );
  const field = screen.getByRole('textbox');
  await field.click();
  await expect.element(screen.getByText('Ask about your attachment…')).toBeVisible();
  await field.fill('summary');
  await expect.element(screen.getByRole('option', { name: 'summary plan' })).toBeVisible();
  // The button that sends is called "Chat" here; without attachments the tests find it as
  // "Search".
  await screen.getByRole('button', { name: 'Chat' }).click();
  const place = screen.getByRole('status');
  await expect.element(place).toHaveTextContent('/chat');
  // The attachment travels in the state of the location, where the chat can pick it up.
  expect(place.element().getAttribute('data-state')).toContain('https://docs.example/notes');
});

test('it appears step by step, and says once that it is there', async () => {
  const afterAnimationComplete = vi.fn();
  const opacityOf = (element: Element | null) => element && getComputedStyle(element).opacity;
  let opacityAtFirst: string | null | undefined;
  // Runs as soon as the button is mounted, so it sees the row of controls in the first stage.
  // `??=` keeps that first value if the ref is called again.
  const noteOpacity = (button: HTMLElement | null) => {
    if (button) opacityAtFirst ??= opacityOf(button.parentElement);
  };
  const screen = await renderWithPages(
    <PageOmnibox
      animateIn
      afterAnimationComplete={afterAnimationComplete}
      controls={() => (
        <button type="button" ref={noteOpacity}>
          Add
        </button>
      )}
      microphone={() => <button type="button">Speak</button>}
    />,
  );
  const add = screen.getByRole('button', { name: 'Add' });
  await expect.poll(() => afterAnimationComplete.mock.calls.length).toBe(1);
  // The button's parent is the accessories row, which goes from hidden to fully visible.
  expect([opacityAtFirst, opacityOf(add.element().parentElement)]).toEqual(['0', '1']);

  // There is nothing to send yet.
  const send = screen.getByRole('button', { name: 'Search' });
  await expect.element(send).not.toBeInTheDocument();
  await screen.getByRole('textbox').fill('tide');
  await expect.element(send).toBeVisible();
  // Asked again after typing, since an open typeahead can also end the first stage; that must not
  // report the end twice.
  expect(afterAnimationComplete).toHaveBeenCalledOnce();
});

test('while an answer is awaited the list keeps its height and what is typed', async () => {
  const screen = await open('/');
  const field = screen.getByRole('textbox');
  await field.fill('buoy');
  const found = screen.getByRole('option', { name: 'buoy plan' });
  await expect.element(found).toBeVisible();
  const list = screen.getByRole('listbox');
  // Measures the box two levels above the listbox, so the test depends on that nesting.
  const heightOfList = () => list.element().parentElement?.parentElement?.offsetHeight;
  const height = heightOfList();
  await field.fill('unanswered');
  await expect.element(found).not.toBeInTheDocument();
  // The service stays silent for this query, so these rows can only come from the typed text. More
  // than one may match, hence `first`.
  await expect.element(screen.getByRole('option', { name: /^unanswered/ }).first()).toBeVisible();
  expect(heightOfList()).toBe(height);
});

test('a row stays chosen only until something else is typed', async () => {
  const screen = await open('/');
  const field = screen.getByRole('textbox');
  // A locator is looked up anew at each use. It can be named before the row exists, and at the end
  // it means the row of the second "buoy".
  const row = screen.getByRole('option', { name: 'buoy plan' });
  await field.fill('buoy');
  await expect.element(row).toBeVisible();
  await userEvent.keyboard('{ArrowDown}');
  await expect.element(row).toHaveAttribute('aria-selected', 'true');
  await field.fill('tide');
  await field.fill('buoy');
  // The row has the same name as the one chosen before, yet the choice must not come back with it.
  await expect.element(row).toHaveAttribute('aria-selected', 'false');
});
