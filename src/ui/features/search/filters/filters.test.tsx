/*
 * Drives the filters of the results page in a real browser and checks what reaches the search
 * service. Each test opens the page at an address, works the chips, tabs and menus by role and
 * name, and then polls the recorded searches, since a search follows a click only after some time.
 * The recorded searches and events are shared by the tests and emptied before each, and the search
 * driver is stopped after each.
 */
import { BehaviorSubject } from 'rxjs';
import { afterEach, beforeEach, expect, it, onTestFinished } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { settingsDefaults } from '#services/settings/settings-defaults.ts';
import { searchDriver } from '../driver/use-search-context.ts';
import {
  foundBatch,
  foundResult,
  openResultsPage,
  provideSearchServices,
} from '../testing/open-results-page.tsx';
import { textToDay } from './days.ts';

const { others, searches, events } = provideSearchServices();
others.provide('people', { performPeopleSearch: async () => [] });
/**
 * A BehaviorSubject hands its current value to whoever subscribes, so the page starts with the
 * defaults, and a later next() reaches it while it is open.
 */
const settings$ = new BehaviorSubject(settingsDefaults);
others.provide('settings', { listenForSettings: () => settings$ as never });
beforeEach(() => {
  // Emptied in place, because the services hold on to these very arrays; new ones would no longer
  // be filled.
  searches.length = 0;
  events.length = 0;
});
afterEach(() => searchDriver.stop());

/**
 * Gives undefined before the first search, which a poll simply tries again.
 */
const idsOfLastSearch = () => searches.at(-1)?.filters.map(({ id }) => id);
const filterNames = (action: string) =>
  events
    .filter((event) => event.object === 'vesk_search_filter' && event.action === action)
    .map(({ properties }) => properties?.veskFilterName);

it('several apps can be ticked in a row, and channels while only chat is searched', async () => {
  const { screen } = await openResultsPage('/search_results?q=plan');
  // A locator is looked up anew at each use, so this one can be made before the chip exists and
  // used again after it has gone and come back.
  const channel = screen.getByRole('button', { name: /^Channel Filters Dropdown/ });
  await screen.getByRole('button', { name: /^App filters dropdown/ }).click();
  await expect.element(channel).not.toBeInTheDocument();
  await screen.getByRole('menuitemcheckbox', { name: 'Slack' }).click();
  await expect.element(channel).toBeVisible();
  await screen.getByRole('menuitemcheckbox', { name: 'Jira' }).click();
  // With a second app beside Slack, the channel chip has to go; unticking Jira brings it back for
  // the steps below.
  await expect.poll(idsOfLastSearch).toEqual(['slack', 'jira']);
  await expect.element(channel).not.toBeInTheDocument();
  await screen.getByRole('menuitemcheckbox', { name: 'Jira' }).click();
  await userEvent.keyboard('{Escape}');

  await channel.click();
  await screen.getByRole('option', { name: /general/ }).click();
  // The panel is still open after a choice, which is why Escape is pressed next, and the focus
  // then has to be back on the chip.
  await expect.poll(idsOfLastSearch).toEqual(['slack', 'general']);
  await userEvent.keyboard('{Escape}');
  await expect.element(channel).toHaveFocus();
  await screen.getByRole('button', { name: 'Clear filters' }).click();
  await expect.poll(idsOfLastSearch).toEqual([]);
});

it('local files are offered while they are searched', async () => {
  const { screen } = await openResultsPage('/search_results?q=plan');
  await screen.getByRole('button', { name: /^App filters dropdown/ }).click();
  // Waiting for Slack proves that the menu has its rows; otherwise the absence of local files
  // could be seen merely because nothing was rendered yet.
  await expect.element(screen.getByRole('menuitemcheckbox', { name: 'Slack' })).toBeVisible();
  const localFiles = screen.getByRole('menuitemcheckbox', { name: 'Local files' });
  await expect.element(localFiles).not.toBeInTheDocument();
  const { localFiles: choice } = settingsDefaults;
  // The setting changes while the menu is open, so the new row has to appear without opening it
  // again.
  settings$.next({ ...settingsDefaults, localFiles: { ...choice, enabled: true } });
  await expect.element(localFiles).toBeVisible();
});

/** The results of a search whose words ask for mails. */
async function openMailResults() {
  const { screen } = await openResultsPage('/search_results?q=mail+plan');
  // The batch below is put into the first search, which must have been started by then.
  await expect.poll(() => searches.length).toBe(1);
  const detectedFilters = [
    { filterType: 'nlp_filter_type_file_type', filterValue: 'email', originalQueryTerm: 'mail' },
  ];
  const annotations = { originalQuery: 'mail', tokens: [], detectedFilters } as never;
  // The annotation says that the word "mail" was understood as the file type email, which is how a
  // content type comes to be shown without having been chosen.
  searches[0]?.batches.next(foundBatch([foundResult('Plan')], { annotations }));
  return screen;
}

it('a kind of content is one tab away; "All" stays all, whatever the query says', async () => {
  const screen = await openMailResults();
  const email = screen.getByRole('tab', { name: 'Email' });
  await expect.element(email).toHaveAttribute('aria-selected', 'true');
  await screen.getByRole('tab', { name: 'All' }).click();
  // Choosing "All" can't take away a filter, as none was chosen; it has to switch off the
  // understanding of the query instead.
  await expect.poll(() => searches.at(-1)?.options.disableNlpQueryUnderstanding).toBe(true);
  await screen.getByRole('tab', { name: 'Messages' }).click();
  await expect.poll(idsOfLastSearch).toEqual(['messages']);
  // The reported name differs from the filter id: the tab "Messages" searches with "messages" and
  // reports "chat". "All" adds no selection, and leaving Email is reported once.
  expect(filterNames('select')).toEqual(['chat']);
  expect(filterNames('deselect')).toEqual(['email']);
});

it('where there is no room for tabs, a menu tells and changes the kind of content', async () => {
  // The window is shared with the other tests, so its size is remembered and restored even if this
  // test fails.
  const { innerWidth, innerHeight } = window;
  await page.viewport(500, 700);
  onTestFinished(() => page.viewport(innerWidth, innerHeight));
  const screen = await openMailResults();
  const chip = screen.getByTestId('content-type-filter-chip');
  await expect.element(chip).toHaveTextContent('Content Type filters dropdown: Email');
  await chip.click();
  await screen.getByRole('menuitem', { name: 'Any type' }).click();
  // Same outcome as the tab "All": the type came from the words of the query, so "any" has to turn
  // that reading off.
  await expect.poll(() => searches.at(-1)?.options.disableNlpQueryUnderstanding).toBe(true);
});

it('choosing the same person again takes the filter away', async () => {
  const { screen } = await openResultsPage('/search_results?q=plan');
  const chip = screen.getByRole('button', { name: /^Person filters dropdown/ });
  // As some users press everything.
  await chip.dblClick({ delay: 50 });
  const ada = screen.getByRole('option', { name: /Ada Quist/ });
  // The panel must have survived the second press of the double click, and its rows must be there
  // before the arrow keys are used.
  await expect.element(ada).toBeVisible();
  await userEvent.keyboard('{ArrowDown}');
  // The row "Anyone" comes first, so reaching the person takes two presses of the arrow key.
  await expect.element(screen.getByRole('option', { name: /Anyone/ })).toHaveFocus();
  await userEvent.keyboard('{ArrowDown}');
  await expect.element(ada).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  await expect.poll(idsOfLastSearch).toEqual(['ada@brightwater.example']);
  // Unlike with channels, choosing a person closes the panel and returns the focus to the chip,
  // from where the arrow key opens it again.
  await expect.element(chip).toHaveFocus();
  await userEvent.keyboard('{ArrowDown}');
  await ada.click();
  await expect.poll(idsOfLastSearch).toEqual([]);
});

it('Enter takes the name as it was typed, without waiting for anybody who is called so', async () => {
  const { screen } = await openResultsPage('/search_results?q=plan');
  await screen.getByRole('button', { name: /^Person filters dropdown/ }).click();
  // Keys go to whatever has the focus, so the field must have it before the name is typed.
  await expect.element(screen.getByRole('combobox', { name: 'Search for a person' })).toHaveFocus();
  await userEvent.keyboard('Zoë D’Angelo{Enter}');
  // The id is the typed text itself, not a mail address as for a person picked from the rows.
  await expect.poll(idsOfLastSearch).toEqual(['Zoë D’Angelo']);
});

it('what is narrowed to a channel is narrowed to nothing of another app', async () => {
  const { screen } = await openResultsPage('/search_results?q=plan');
  const apps = screen.getByRole('button', { name: /^App filters dropdown/ });
  const channel = screen.getByRole('button', { name: /^Channel Filters Dropdown/ });
  await apps.click();
  await screen.getByRole('menuitemcheckbox', { name: 'Slack' }).click();
  await userEvent.keyboard('{Escape}');
  await channel.click();
  await screen.getByRole('option', { name: /general/ }).click();
  await userEvent.keyboard('{Escape}');
  await screen.getByRole('button', { name: /^Last updated filters dropdown/ }).click();
  await screen.getByRole('menuitem', { name: 'Last 7 days' }).click();
  // Filters are listed in the order in which they were chosen; adding days leaves the channel and
  // its chip in place.
  await expect.poll(idsOfLastSearch).toEqual(['slack', 'general', 'last-7-days']);
  await expect.element(channel).toBeVisible();
  await apps.click();
  await screen.getByRole('menuitemcheckbox', { name: 'Jira' }).click();
  // Adding Jira drops "general", which belongs to Slack, while the app and the days stay. The new
  // filter goes to the end.
  await expect.poll(idsOfLastSearch).toEqual(['slack', 'last-7-days', 'jira']);
});

it('a word more leaves the days and the person that were chosen', async () => {
  const filters = [
    { id: 'custom', type: 'lastUpdated', parameters: { start: '2025-01-01', end: '2025-02-28' } },
    { id: 'Zoë D’Angelo', type: 'person', parameters: { displayName: 'Zoë D’Angelo' } },
  ];
  // The filters travel in the address as JSON, which has to be encoded because of its quotes,
  // braces and the letters in the name.
  const address = `/search_results?q=plan&filters=${encodeURIComponent(JSON.stringify(filters))}`;
  const { screen } = await openResultsPage(address);
  const field = screen.getByRole('combobox', { name: 'Search' });
  await field.click();
  await userEvent.keyboard('{End} budget{Enter}');
  await expect.poll(() => searches.at(-1)?.query).toBe('plan budget');
  // Compares whole filters, so parameters that were lost or rewritten on the way would show, not
  // just missing ids.
  expect(searches.at(-1)?.filters).toEqual(filters);
  // Nothing of them stays in the field when they are gone.
  await screen.getByRole('button', { name: 'Clear filters' }).click();
  await expect.element(field).toHaveValue('plan budget');
});

it('days chosen by hand count only after "Apply"', async () => {
  const { screen } = await openResultsPage('/search_results?q=plan');
  const chip = screen.getByRole('button', { name: /^Last updated filters dropdown/ });
  // Opens the modal from the chip, fills both fields, pressing Enter after each to commit its
  // text, and leaves by the given button.
  async function askForDays(from: string, to: string, button: string) {
    await chip.click();
    await screen.getByRole('menuitem', { name: 'Custom' }).click();
    await screen.getByLabelText('From').fill(from);
    await userEvent.keyboard('{Enter}');
    await screen.getByLabelText('To').fill(to);
    await userEvent.keyboard('{Enter}');
    await screen.getByRole('button', { name: button }).click();
  }
  const days = 'Last updated filters dropdown: 3/8/2026 – 3/8/2026';
  // The end takes the start along rather than pass it.
  await askForDays('3/10/2026', '3/8/2026', 'Apply');
  // Picks the polite live region that has no role, to tell the announcement from other status
  // elements.
  const said = () => document.querySelector('[aria-live="polite"]:not([role])')?.textContent;
  await expect.poll(said).toContain('From: 3/8/2026');
  await expect.element(chip).toHaveTextContent(days);
  // The range sent covers the whole day, from its first to its last millisecond in local time.
  // Months count from zero, so 2 is March; building the expected values from local dates keeps the
  // test independent of the time zone.
  await expect
    .poll(() => searches.at(-1)?.filters[0]?.parameters)
    .toMatchObject({
      start: new Date(2026, 2, 8).toISOString(),
      end: new Date(2026, 2, 8, 23, 59, 59, 999).toISOString(),
    });
  // These days are valid and committed within the modal, so it is "Cancel" alone that keeps them
  // from the chip.
  await askForDays('1/1/2026', '1/2/2026', 'Cancel');
  await expect.element(chip).toHaveTextContent(days);
});

// The texts are written month first. "26" is read as 2026; the 30th of February runs over into the
// 2nd of March and is refused because the month no longer matches; "next week" has no digits at
// all; wide digits and slashes are made plain before they are read.
it.each([
  ['3/1/2026', new Date(2026, 2, 1)],
  ['3/1/26', new Date(2026, 2, 1)],
  ['2/30/2026', undefined],
  ['next week', undefined],
  ['３／１２／２０２６', new Date(2026, 2, 12)],
])('"%s" is %s', (text, day) => expect(textToDay(text)).toEqual(day));
