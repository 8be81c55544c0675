import { useEffect, useState } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { concat, delay, from, type Observable, of, switchMap } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { cdp, page, userEvent } from 'vitest/browser';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import { keepEarlyKeys } from '#runtime/early-keys.ts';
import { makeTypeaheadResult, type TypeaheadSearchEmission } from '#typeahead/model.ts';
import { MATH_RESULT_UUID } from '#typeahead/row-ids.ts';
import { findUrlShortcuts } from '#typeahead/url-shortcuts/find-url-shortcuts.ts';
import { Modal } from '#ui/design/modal/modal.tsx';
import { collectEarlyTyping } from '#ui/page/early-typing.ts';
import { provideOmniboxServices } from '../testing/omnibox-services.ts';
import { renderWithPages } from '../testing/render-with-pages.tsx';
import { documentRow, emissionOf, scored, searchRow } from '../testing/sample-rows.ts';

const patience = { timeout: 20_000 };

// Icons of shortcuts come from there.
setCloudOrigin('http://127.0.0.1:1');
Reflect.set(globalThis, 'IS_LAUNCHER', true);
const { LauncherPage } = await import('./launcher-page.tsx');
const { LauncherSurroundings } = await import('./launcher-surroundings.tsx');

/** Milliseconds that the next answers take. */
let answerTimes: () => number = () => 0;
let chatTitles = ['Old chat'];
/** Titles of meetings, by when they end. */
let meetings: Record<string, number> = {};
/** Until then there are none. */
let answersBegin = Promise.resolve();
/** Filters that the launcher knows, as they are typed. */
let knownFilters: ReadonlySet<string> = new Set();
const services = provideOmniboxServices((query, { allFiltersSet }) => {
  if (allFiltersSet) knownFilters = allFiltersSet;
  return from(answersBegin).pipe(
    switchMap(() => answer(query)),
    delay(answerTimes()),
  );
});

/** Like the real service: what is known first, then more from the cloud. */
function answer(query: string): Observable<TypeaheadSearchEmission> {
  const rows = rowsFor(query);
  const late = documentRow(`late ${query}`);
  return concat(
    of(emissionOf(query, rows)),
    of(emissionOf(query, [...rows, late])).pipe(delay(answerTimes())),
  );
}

function rowsFor(query: string) {
  if (query === '') {
    const isDeleted = services.calls.some(([name]) => name === 'delete');
    const chats = (isDeleted ? [] : chatTitles).map((title) => {
      const uuid = title === 'Old chat' ? 'chat-1' : title;
      return scored(
        makeTypeaheadResult('recent-chat')(uuid, { uuid, title, serverConversationId: uuid }),
      );
    });
    return [...Object.entries(meetings).map(meetingRow), ...chats];
  }
  if (query.startsWith('in:') && !query.startsWith('in:slack')) {
    const parameters = { connectorId: 'slack', displayName: 'Slack' };
    const filter = { id: 'slack', type: 'connector', parameters } as const;
    return [scored(makeTypeaheadResult('search-filter')('connector slack', filter))];
  }
  if (query.startsWith('/')) {
    const config = { connections: [], doRivizorer: false };
    return findUrlShortcuts(query, config, []).map((shortcut) =>
      scored(makeTypeaheadResult('url-shortcut')(shortcut.uuid, shortcut)),
    );
  }
  if (/^\d+\+\d+$/.test(query)) {
    const result = { uuid: MATH_RESULT_UUID, query, answer: String(sumOf(query)) };
    return [
      scored(makeTypeaheadResult('math-calculation')(MATH_RESULT_UUID, result)),
      searchRow(query),
    ];
  }
  if (query === 'harbor p') {
    return [searchRow(query), documentRow('harbor press'), documentRow('harbor plan')];
  }
  return [searchRow(query), documentRow(`${query} plan`), documentRow('budget')];
}

function meetingRow([title, endTime]: [string, number]) {
  const meetingUrl = `https://meet.example/${title}`;
  const event = { uuid: title, title, startTime: endTime - 1, endTime, allDay: false, meetingUrl };
  return scored(makeTypeaheadResult('calendar-event')(title, event));
}

const sumOf = (query: string) => query.split('+').reduce((sum, part) => sum + Number(part), 0);

/** The main window takes over where the launcher goes, and the launcher is back at once. */
function Navigations() {
  const { pathname, search } = useLocation();
  const navigate = useNavigate();
  useEffect(() => {
    if (pathname === '/') return;
    services.calls.push(['go', pathname + search]);
    void navigate('/');
  }, [pathname, search, navigate]);
  return <LauncherPage />;
}

beforeEach(async () => {
  await page.viewport(760, 540);
  answersBegin = Promise.resolve();
  answerTimes = () => 0;
  chatTitles = ['Old chat'];
  meetings = {};
  services.calls.length = 0;
});

const open = async () => {
  const screen = await renderWithPages(<Navigations />);
  const field = screen.getByRole('combobox');
  await expect.element(field).toHaveFocus();
  // The window's text outlives its page.
  await field.fill('');
  return { screen, field, input: field.element() as HTMLInputElement };
};

test('type, press Enter: the shortcut opens with the words, and is remembered', async () => {
  const { field } = await open();
  await userEvent.keyboard('/g cats and dogs{Enter}');
  await expect
    .poll(() => services.calls, patience)
    .toContainEqual(['open', expect.stringMatching(/[?&]q=cats\+and\+dogs/)]);
  expect(services.calls).toContainEqual(['shortcut', expect.any(String)]);
  expect(services.calls).toContainEqual(['hide', 'pelloc-launcher', 'open_result']);
  await expect.element(field).toHaveValue('');
});

test('what only looks like a command is searched for', async () => {
  await open();
  await userEvent.keyboard('/harbor{Enter}');
  const opened = () => services.calls.filter(([name]) => name === 'go');
  await expect.poll(opened, patience).toEqual([['go', '/search_results?q=%2Fharbor']]);
});

test('it comes up with its first row chosen, whatever was first before', async () => {
  const { screen } = await open();
  const chosen = (name: RegExp) => screen.getByRole('option', { name, selected: true });
  await expect.element(chosen(/^Old chat/)).toBeVisible();
  chatTitles = ['New chat', 'Old chat'];
  services.focus$.next('blur');
  services.focus$.next('focus');
  await expect.element(chosen(/^New chat/)).toBeVisible();
});

test('whoever comes back for their next meeting isn’t led into the last one, however fast Enter comes', async () => {
  const hour = 3_600_000;
  meetings = { former: Date.now() + hour, next: Date.now() + 2 * hour };
  const { screen, input } = await open();
  await expect
    .element(screen.getByRole('option', { name: /former/, selected: true }))
    .toBeVisible();
  answersBegin = new Promise(() => {});
  vi.useFakeTimers({ now: Date.now() + hour, toFake: ['Date'] });
  window.dispatchEvent(new Event('focus'));
  await pause(0);
  press(input, 'Enter');
  expect(await nextOpened()).toEqual([['open', 'https://meet.example/next']]);
  vi.useRealTimers();
});

test('where text is enlarged, names take the room of the preview', async () => {
  const { screen } = await open();
  await userEvent.keyboard('tide');
  const preview = screen.getByRole('complementary');
  await expect.element(preview).toBeVisible();
  await page.viewport(500, 360);
  await expect.element(preview).not.toBeInTheDocument();
});

test('an Enter that stays down is one', async () => {
  const { field } = await open();
  await userEvent.keyboard('in:s');
  await expect.element(field).toHaveValue('in:slack');
  await userEvent.keyboard('{Enter>9/}');
  await expect.element(field).toHaveValue('in:slack ');
  await userEvent.keyboard('x');
  await expect.element(field).toHaveValue('in:slack x');
  expect(services.calls.filter(([name]) => name === 'go')).toEqual([]);
});

test('a search can be narrowed to the files of this machine, and to what the user has written', async () => {
  await open();
  const search = () => userEvent.keyboard('x').then(() => [...knownFilters]);
  const filters = ['in:local_files', 'from:me'];
  await expect.poll(search, patience).toEqual(expect.arrayContaining(filters));
});

test('Escape takes an Enter back that nothing has come of yet', async () => {
  const { field, input } = await open();
  answerTimes = () => 100;
  await typeFast(input, 'tide');
  press(input, 'Enter');
  press(input, 'Escape');
  await expect.element(field).toHaveValue('');
  // The answer comes after that of the search taken back.
  await typeFast(input, 'plan');
  press(input, 'Enter');
  await expect
    .poll(() => services.takeOpened(), patience)
    .toEqual([['go', '/search_results?q=plan']]);
});

test('what does not open says so, and the text is back', async () => {
  const { screen, field } = await open();
  services.broken.add('unreachable');
  await userEvent.keyboard('/g unreachable{Enter}');
  await expect.element(screen.getByText('We couldn’t open this. Please try again.')).toBeVisible();
  await expect.element(field).toHaveValue('/g unreachable');
  expect(services.calls.map(([name]) => name)).toEqual(expect.arrayContaining(['hide', 'show']));
});

test('called up again, the first letter replaces the text, also after a row that had completed it', async () => {
  const { field } = await open();
  await userEvent.keyboard('tide');
  await userEvent.keyboard('{ArrowDown}');
  await expect.element(field).toHaveValue('tide plan');
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => services.takeOpened(), patience).toHaveLength(1);
  services.focus$.next('blur');
  // We may hear late that the window has come up.
  await userEvent.keyboard('ze');
  services.focus$.next('focus');
  await userEvent.keyboard('ta');
  await expect.element(field).toHaveValue('zeta');
});

test('what is typed before the field is there stands in it', async () => {
  const { screen } = await open();
  await screen.unmount();
  // Before the page's own code, which comes in the middle of the word.
  keepEarlyKeys();
  await userEvent.keyboard('t');
  collectEarlyTyping();
  await userEvent.keyboard('i');
  const { getByRole } = await renderWithPages(<Navigations />);
  await expect.element(getByRole('combobox')).toHaveFocus();
  await userEvent.keyboard('de');
  await expect.element(getByRole('combobox')).toHaveValue('tide');
});

test('a word, the arrow and Enter open the first hit, however fast they come', async () => {
  const { input } = await open();
  answerTimes = () => Math.random() * 60;
  for (const word of ['tide', 'buoys', 'harbor', 'atlas', 'crane', 'dock']) {
    await typeFast(input, word);
    press(input, 'ArrowDown');
    // No two keys come at once.
    await pause(0);
    press(input, 'Enter');
    expect(await nextOpened()).toEqual([['open', `https://docs.example/${word} plan`]]);
    await typeFast(input, '');
  }
});

test('a row that could be read stays chosen when the answer comes', async () => {
  const { screen } = await open();
  const row = (name: RegExp) => screen.getByRole('option', { name });
  await userEvent.keyboard('harbor');
  await expect.element(row(/^harbor plan/)).toBeVisible();
  const { promise, resolve } = Promise.withResolvers<void>();
  answersBegin = promise;
  await userEvent.keyboard(' p');
  await expect.element(row(/harbor p\b/)).toBeVisible();
  // Somebody reads.
  await pause(500);
  await userEvent.keyboard('{ArrowDown}');
  resolve();
  await expect.element(row(/^harbor press/)).toBeVisible();
  await expect.element(row(/^harbor plan/)).toHaveAttribute('aria-selected', 'true');
  await userEvent.keyboard('{Enter}');
  expect(await nextOpened()).toEqual([['open', 'https://docs.example/harbor plan']]);
});

test('a chat is deleted only when the user says so', async () => {
  const { screen } = await open();
  const chat = screen.getByRole('option', { name: /^Old chat/ });
  await chat.getByTitle(/^Remove from search history/).click();
  await screen.getByRole('button', { name: 'Cancel' }).click();
  expect(services.calls).not.toContainEqual(['delete', ['chat-1']]);
  await userEvent.keyboard('{Shift>}{Delete}{/Shift}');
  await screen.getByRole('button', { name: 'Delete' }).click();
  await expect.poll(() => services.calls, patience).toContainEqual(['delete', ['chat-1']]);
  await expect.element(chat).not.toBeInTheDocument();
});

test('an operator is completed while it is typed, to its last letter', async () => {
  const { screen, field } = await open();
  await userEvent.keyboard('in:s');
  await expect.element(field).toHaveValue('in:slack');
  for (const letter of 'lack') {
    await userEvent.keyboard(letter);
    await expect.element(field).toHaveValue('in:slack');
  }
  await expect.element(screen.getByRole('option', { name: 'in:slack plan' })).toBeVisible();
});

test('an input method keeps what it composes, and pasted lines stay apart', async () => {
  const { screen, field, input } = await open();
  const compose = (text: string) =>
    cdp().send('Input.imeSetComposition', {
      text,
      selectionStart: text.length,
      selectionEnd: text.length,
    });
  await compose('in:s');
  await expect.element(screen.getByRole('option', { name: /Slack/ })).toBeVisible();
  await expect.element(field).toHaveValue('in:s');
  await compose('in:sl');
  await expect.element(field).toHaveValue('in:sl');
  await cdp().send('Input.insertText', { text: 'in:sla' });
  await userEvent.keyboard('c');
  await expect.element(field).toHaveValue('in:slack');

  await field.fill('');
  const clipboardData = new DataTransfer();
  clipboardData.setData('text/plain', 'tide\r\n  tables\n');
  input.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }));
  await expect.element(field).toHaveValue('tide tables');
});

test('the arrows lead from the field to the results, and back', async () => {
  const screen = await renderWithPages(
    <>
      <LauncherSurroundings />
      <a href="#plan" data-result-id="plan">
        Plan
      </a>
    </>,
    '/search_results?q=plan',
  );
  const field = screen.getByRole('combobox');
  await expect.element(field).toHaveFocus();
  await userEvent.keyboard('{ArrowDown}');
  await expect.element(screen.getByRole('link', { name: 'Plan' })).toHaveFocus();
  await userEvent.keyboard('{ArrowUp}');
  await expect.element(field).toHaveFocus();

  // Opening one puts the launcher away. Called up again, it takes what is typed.
  await userEvent.keyboard('{ArrowDown}');
  services.focus$.next('blur');
  services.focus$.next('focus');
  await expect.element(field).toHaveFocus();
});

test('above results a command opens, and other words are searched for', async () => {
  const { getByRole } = await renderWithPages(<LauncherSurroundings />, '/search_results?q=plan');
  await getByRole('combobox').fill('/g cats');
  await userEvent.keyboard('{Enter}');
  const opened = ['open', expect.stringContaining('q=cats')];
  await expect.poll(() => services.calls, patience).toContainEqual(opened);
  services.calls.length = 0;
  await getByRole('combobox').fill('/harbor');
  await userEvent.keyboard('{Enter}');
  await expect.element(getByRole('combobox')).toHaveValue('/harbor');
  expect(services.takeOpened()).toEqual([]);
});

function PageBelowDialog() {
  const [isOpen, setIsOpen] = useState(true);
  return (
    <>
      <p>{useLocation().pathname}</p>
      <Modal open={isOpen} onRequestClose={() => setIsOpen(false)}>
        <Modal.Title>Add</Modal.Title>
      </Modal>
    </>
  );
}

test('Escape closes a dialog, and only the next one leaves the page below it', async () => {
  const screen = await renderWithPages(
    <>
      <LauncherSurroundings />
      <PageBelowDialog />
    </>,
    '/chat',
  );
  await expect.element(screen.getByRole('dialog')).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(screen.getByRole('dialog')).not.toBeInTheDocument();
  await expect.element(screen.getByText('/chat')).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(screen.getByText('/chat')).not.toBeInTheDocument();
});

/** As fast as no person types. */
async function typeFast(input: HTMLInputElement, text: string) {
  const setValue = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set;
  for (let length = 1; length <= text.length; length++) {
    setValue?.call(input, text.slice(0, length));
    input.dispatchEvent(new InputEvent('input', { bubbles: true }));
    await pause(Math.random() * 8);
  }
}

/** What is opened first from now on. */
const nextOpened = () =>
  vi.waitFor(() => {
    const all = services.takeOpened();
    expect(all).not.toEqual([]);
    return all;
  }, patience);

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
const press = (input: HTMLInputElement, key: string) =>
  input.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));

test('two hundred fast Enters never open a wrong thing', async () => {
  const { input } = await open();
  answerTimes = () => Math.random() * 60;
  const words = ['budget', 'bud', 'buoys', 'tide', 'plan'];
  for (let round = 0; round < 200; round++) {
    const word = `${words[round % words.length]}${round}`;
    const [text, expected] = [
      [word, ['go', `/search_results?q=${word}`]],
      [`/g ${word} x`, ['open', expect.stringContaining(`q=${word}+x`)]],
      [`${round}+7`, ['copy', String(round + 7)]],
    ][round % 3] as [string, unknown[]];
    await typeFast(input, text);
    press(input, 'Enter');
    expect(await nextOpened()).toEqual([expected]);
    await typeFast(input, ' ');
    await typeFast(input, '');
  }
});
