/*
 * Runs the chips, their tour and the page hints in a browser, against a test process whose
 * services answer from variables of this module. Components write through the provided services
 * into the same values that the tests read back. These variables, the default Jotai store and the
 * query client outlive a single test, so beforeEach has to reset what the next one depends on. A
 * test changes the login time or stored values first and renders afterwards.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { getDefaultStore, useAtomValue, useSetAtom } from 'jotai';
import { MemoryRouter, useLocation, useNavigate } from 'react-router';
import { BehaviorSubject, NEVER, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { focusRequestedAtom, hoveredChipPromptAtom } from '#ui/features/omnibox/entry.ts';
import { nuxIntroStateAtom } from '#ui/page/onboarding/tour-state.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { chatForwardTooltips, StartChips, useTriggerChatForwardTooltips } from './entry.ts';
import { SmartChipDropdownPanel } from './panel/smart-chip-dropdown-panel.tsx';
import { typePrompts } from './scenes/typing.ts';
import { ChatForwardOnboardingTour } from './tooltips/chat-forward-onboarding-tour.tsx';

const dayMs = 24 * 60 * 60_000;
/**
 * Read at each call of getFirstLoginTime, not when the service is provided, so a test can still
 * set it before it renders.
 */
let firstLogin: number | undefined;
let isTourDoneElsewhere: boolean;
/**
 * A BehaviorSubject hands its current value to late subscribers, so a component that mounts after
 * a change still starts from the latest values.
 */
const values = new BehaviorSubject<Record<string, unknown>>({});
const milestones: string[] = [];

const main = startTestProcess();
main.provide('onboarding', {
  getFirstLoginTime: async () => firstLogin,
  getAll: async () => values.value as never,
  onboardingValuesObservable: () => values as never,
  // Emits a new object with one key replaced: the other values survive, and subscribers hear of
  // the change at once.
  set: async (key, value) => values.next({ ...values.value, [key]: value }),
  getSmartChipsTourCompleted: async () => isTourDoneElsewhere,
  async setSmartChipsTourCompleted() {
    isTourDoneElsewhere = true;
  },
});
main.provide('query-suggestions', {
  getCachedQuerySuggestionsOrFetch: () =>
    of({ suggestions: [{ text: 'What is the status of Atlas?' }] as never }),
});
main.provide('continuous-onboarding', {
  // push returns the new length, so one expression records the milestones and answers with a
  // boolean.
  markChecklistMilestoneComplete: async (done) => milestones.push(...done) > 0,
});
main.provide('product-logging', { reportQepEvent: async (event) => event });
main.provide('vesk-connectors', {
  getConnections: async () => [],
  // NEVER stays open without emitting, as a connection list does that doesn't change; it doesn't
  // complete either.
  listenForConnections: () => NEVER,
});

main.provide('settings', {
  listenForSettings: () => of({ appShortcut: 'Control+Space' }) as never,
});
main.provide('experimentation', {
  getAllCachedOrFetchFeatureFlags: async () => [
    {
      featureName: 'vesk_2026_02_23_chat_forward_onboarding_tooltips',
      source: 'experiment_kit',
      value: true,
    },
  ],
  listenForFeatures: () => NEVER,
});

/**
 * Brings into the DOM what the chips change elsewhere: the path, the navigation state and the
 * prompt under the pointer. An output element has the role "status", by which the locator below
 * finds it.
 */
function Place() {
  const { pathname, state } = useLocation();
  return (
    <output data-state={JSON.stringify(state)} title={useAtomValue(hoveredChipPromptAtom) ?? ''}>
      {pathname}
    </output>
  );
}

/**
 * Place has to sit inside the same router as the chips, or it couldn't see where they navigate.
 * Each render gets a new MemoryRouter and so begins at the root path.
 */
const renderChips = () =>
  renderInTheme(
    <QueryClientProvider client={queryClient}>
      <MemoryRouter>
        <StartChips isTypeaheadOpen={false} />
        <Place />
      </MemoryRouter>
    </QueryClientProvider>,
  );

const button = (name: string | RegExp) => page.getByRole('button', { name });
const place = page.getByRole('status');
const stateOfPlace = () => JSON.parse(place.element().getAttribute('data-state') ?? 'null');

beforeEach(async () => {
  getDefaultStore().set(nuxIntroStateAtom, 'idle');
  // Thirty days lie past the seven-day limit of the phases, so a test starts with a long-time user
  // unless it sets another time.
  firstLogin = Date.now() - 30 * dayMs;
  isTourDoneElsewhere = false;
  values.next({
    smartChipsTourCompleted: false,
    smartChipsTourStep: 0,
    chatForwardOnboardingTooltipsPassiveShown: false,
    chatForwardOnboardingTooltipsActiveShown: false,
  });
  // Emptied in place, because the provided service keeps pushing into this same array.
  milestones.length = 0;
  // Without this, suggestions cached by one test would still be there for the next.
  queryClient.clear();
  // The number of chips depends on the room there is, so the size is the same for each test.
  await page.viewport(1120, 760);
});

test('a chip shows its prompts, a prompt under the pointer is written into the omnibox, a click asks it', async () => {
  await renderChips();
  await button('Status').click();
  const prompt = button('What is the status of Atlas?');
  await prompt.hover();
  await expect.element(place).toHaveAttribute('title', 'What is the status of Atlas?');
  await prompt.click();
  await expect.element(place).toHaveTextContent('/chat');
  // toMatchObject lets the state carry more fields than the ones listed here.
  expect(stateOfPlace()).toMatchObject({
    ctaSource: 'smart_chip_personalized_ask',
    conversationType: 'AskFromSuggestion',
    message: 'What is the status of Atlas?',
    traceMetadata: { nux_pill_type: 'status', nux_pill_prompt_type: 'personalized' },
  });
  // Polled, since the milestone is reported asynchronously and may arrive after the navigation.
  await expect.poll(() => milestones).toEqual(['asked_question']);
  await expect.element(place).toHaveAttribute('title', '');
});

test('another chip first closes the open one, and so does Escape, which leads back to the chip', async () => {
  await renderChips();
  // Two quick clicks have to leave the panel open; if each click simply toggled it, the second
  // would close it again.
  await button('Status').dblClick();
  await expect.element(page.getByRole('region', { name: 'Status' })).toBeVisible();
  // With a panel open, the first click on another chip only closes it. It takes the second click
  // to open the new one.
  await button('Write').click();
  await expect.element(page.getByRole('region')).not.toBeInTheDocument();
  await button('Write').click();
  await expect.element(page.getByRole('region', { name: 'Write' })).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByRole('region')).not.toBeInTheDocument();
  await expect.element(button('Write')).toHaveFocus();

  await button('Organize').click();
  await button('Save articles to read later').click();
  await expect.element(place).toHaveTextContent('/stacks/new');
  // toEqual is strict on purpose here: a prompt of this chip passes on a name for the stack and
  // none of the chat fields seen in the first test.
  expect(stateOfPlace()).toEqual({ name: 'Reading list' });
});

test('what is typed after a click on a chip belongs to the omnibox, but the space bar presses the chip', async () => {
  const store = getDefaultStore();
  await renderChips();
  await button('Write').click();
  // The click has left the focus on the chip, so the space bar works as a press of the button and
  // closes the panel, without a request for the omnibox.
  await userEvent.keyboard(' ');
  await expect.element(page.getByRole('region')).not.toBeInTheDocument();
  expect(store.get(focusRequestedAtom)).toBe(false);
  await userEvent.keyboard('a');
  expect(store.get(focusRequestedAtom)).toBe('typing');
  // No omnibox is rendered that could take up the request, and beforeEach doesn't reset this atom,
  // so it would leak into later tests.
  store.set(focusRequestedAtom, false);
});

test('the tour goes on where it was left, ends with an open chip, and doesn’t come again', async () => {
  firstLogin = undefined;
  // The stored step counts from one: 2 is shown as "2 of 4", and Next stores 3. The 0 of
  // beforeEach means not begun and is shown as "1 of 4".
  values.next({ ...values.value, smartChipsTourStep: 2 });
  const screen = await renderChips();
  await expect.element(page.getByText('Never draft from scratch')).toBeVisible();
  await expect.element(page.getByText('2 of 4')).toBeVisible();
  await button('Next').click();
  await expect.element(page.getByText('Organize any project')).toBeVisible();
  await expect.poll(() => values.value.smartChipsTourStep).toBe(3);
  // The focus follows the tour to its new step, which is what lets Enter press Next in the line
  // after.
  await expect.element(button('Next')).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('Start with a prompt')).toBeVisible();
  // The last step opens a chip by itself and moves the focus to the first prompt in its panel.
  await expect.element(page.getByRole('region').getByRole('button').first()).toHaveFocus();
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByText('Start with a prompt')).not.toBeInTheDocument();
  // Completion also sets the step back to 0, so no half-finished position stays behind.
  await expect
    .poll(() => values.value)
    .toMatchObject({ smartChipsTourCompleted: true, smartChipsTourStep: 0 });
  // Completion is kept in two places, the onboarding values and this separate flag, and both have
  // to be told.
  expect(isTourDoneElsewhere).toBe(true);
  // Unmounted while the values still say the tour is complete: beforeEach puts fresh ones into the
  // same subject, where a mounted tour could be listening.
  await screen.unmount();
});

test('Escape ends the tour at its first step, too, whatever has the focus', async () => {
  firstLogin = undefined;
  const screen = await renderChips();
  await expect.element(page.getByText('1 of 4')).toBeVisible();
  // Nothing has been clicked or focused before, so the key has to work wherever the focus happens
  // to be.
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByText('1 of 4')).not.toBeInTheDocument();
  await expect.poll(() => values.value.smartChipsTourCompleted).toBe(true);
  await screen.unmount();
});

test('a step without its chip doesn’t hold up the page', async () => {
  firstLogin = undefined;
  const store = getDefaultStore();
  // A visible intro holds the tour back, which gives the test time to hide the row before the
  // first step looks for its chip.
  store.set(nuxIntroStateAtom, 'visible');
  await renderChips();
  await expect.element(button('Ask')).toBeVisible();
  const row = button('Ask').element().parentElement;
  // The chips stay in the DOM but lose their boxes, so there is nothing a step could point at.
  row?.style.setProperty('display', 'none');
  // Shadows the imported page within this test; the button helper, declared outside, goes on using
  // the imported one.
  const page = row?.closest('[data-spotlight]');
  const dimmed: unknown[] = [];
  // Observing starts before the tour does, because the spotlight may be on too briefly for polling
  // to catch. The expected list, one "true" and then one "false", means that it went on once and
  // was taken back.
  new MutationObserver(() => dimmed.push(page?.getAttribute('data-spotlight'))).observe(
    page ?? document,
    { attributeFilter: ['data-spotlight'] },
  );
  store.set(nuxIntroStateAtom, 'idle');
  await expect.poll(() => dimmed).toEqual(['true', 'false']);
  await expect.element(button('Next')).not.toBeInTheDocument();
});

test('the tour’s field types one prompt after the other and comes back to its placeholder', () => {
  // Four different numbers, so the ms of a frame tells which delay it was given: 1 before the
  // start, 2 while typing, 3 while deleting, 4 on a complete text.
  const pace = { initialDelayMs: 1, typeSpeedMs: 2, deleteSpeedMs: 3, pauseBetweenMs: 4 };
  const frames = typePrompts('ab', ['x', 'yz'], pace);
  // Frames are pulled by hand, so no timer is involved. Eleven cover the placeholder, "x", the
  // placeholder again and "yz". The flag stays with the text being deleted: the frame after "x"
  // still counts as prompt text, the one after "ab" doesn't.
  const shown = Array.from({ length: 11 }, () => frames.next().value);
  expect(shown.map((frame) => [frame?.text, frame?.isPromptText, frame?.ms])).toEqual([
    ['ab', false, 1],
    ['a', false, 3],
    ['', false, 3],
    ['x', true, 4],
    ['', true, 3],
    ['a', false, 2],
    ['ab', false, 4],
    ['a', false, 3],
    ['', false, 3],
    ['y', true, 2],
    ['yz', true, 4],
  ]);
});

/**
 * Puts the trigger of the hook behind a button, so that a test decides when the hints are asked
 * for.
 */
function Trigger() {
  const { triggerTooltips } = useTriggerChatForwardTooltips();
  return (
    <button type="button" onClick={triggerTooltips}>
      Show
    </button>
  );
}

test('with several lists, choosing one shows its prompts and forgets the pointer', async () => {
  const onHoverPrompt = vi.fn();
  const onPromptClick = vi.fn();
  const prompts = (label: string) => [{ label, prompt: label }];
  await renderInTheme(
    <SmartChipDropdownPanel
      title="Ask"
      prompts={[]}
      tabs={[
        { id: 'mine', label: 'Mine', prompts: prompts('What is new?') },
        { id: 'team', label: 'Team', prompts: prompts('Who is away?') },
      ]}
      onHoverPrompt={onHoverPrompt}
      onPromptClick={onPromptClick}
      onDismiss={() => {}}
    />,
  );
  await expect.element(page.getByRole('tabpanel', { name: 'Mine' })).toBeVisible();
  await page.getByRole('tab', { name: 'Team' }).click();
  // The prompt under the pointer vanishes with its list without a leave event to count on, so the
  // switch itself has to report null.
  expect(onHoverPrompt).toHaveBeenLastCalledWith(null);
  await expect.element(button('What is new?')).not.toBeInTheDocument();
  await button('Who is away?').click();
  // The index counts within the chosen list: across both lists "Who is away?" would be 1.
  expect(onPromptClick).toHaveBeenCalledWith(0);
});

const { anchorAtoms, canShowActiveAtom } = chatForwardTooltips;

/**
 * The atom setters serve as ref callbacks, which React calls with the element on mount and with
 * null on unmount. There are no routes, so Leave changes the path alone and both anchors stay
 * mounted.
 */
function ChangedPage() {
  const navigate = useNavigate();
  return (
    <>
      <p ref={useSetAtom(anchorAtoms[0])}>Chat</p>
      <p ref={useSetAtom(anchorAtoms[1])}>Search</p>
      <button type="button" onClick={() => void navigate('/elsewhere')}>
        Leave
      </button>
      <Trigger />
      <ChatForwardOnboardingTour />
    </>
  );
}

const showChangedPage = () =>
  renderInTheme(
    <MemoryRouter>
      <ChangedPage />
    </MemoryRouter>,
  );
const better = page.getByText('Chat just got better');
/**
 * A function rather than a value, so that expect.poll can read the store again on each try.
 */
const canShow = () => getDefaultStore().get(canShowActiveAtom);

test('who knows the start page from before is shown once what has changed', async () => {
  // Months count from zero in Date.UTC, so this is the last millisecond before 9 March 2026.
  firstLogin = Date.UTC(2026, 2, 9) - 1;
  await showChangedPage();
  // Waits for the login time and the stored values, which arrive asynchronously, before the hints
  // are asked for.
  await expect.poll(canShow).toBe(true);
  await button('Show').click();
  await expect.element(better).toBeVisible();
  await button('Next').click();
  await expect.element(page.getByText('Search has moved')).toBeVisible();
  await button('Done').click();
  await expect.element(page.getByText('Search has moved')).not.toBeInTheDocument();
  expect(values.value).toMatchObject({ chatForwardOnboardingTooltipsActiveShown: true });
  // Having seen the hints to the end is remembered, so asking once more has no effect.
  await button('Show').click();
  await expect.element(better).not.toBeInTheDocument();
});

test('leaving the page ends the hints for good', async () => {
  firstLogin = Date.UTC(2026, 2, 9) - 1;
  await showChangedPage();
  await expect.poll(canShow).toBe(true);
  await button('Show').click();
  await expect.element(better).toBeVisible();
  // Leaves at the first hint, without Next or Done; this has to count as shown just like
  // finishing.
  await button('Leave').click();
  await expect.element(better).not.toBeInTheDocument();
  await expect
    .poll(() => values.value)
    .toMatchObject({
      chatForwardOnboardingTooltipsActiveShown: true,
    });
});

test('who has come with the new start page gets no hints', async () => {
  // One millisecond later than in the tests above: the cutoff itself already belongs to the new
  // users.
  firstLogin = Date.UTC(2026, 2, 9);
  await showChangedPage();
  await button('Show').click();
  await expect.element(better).not.toBeInTheDocument();
  expect(canShow()).toBe(false);
});
