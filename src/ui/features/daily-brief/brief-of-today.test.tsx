/*
 * Runs the hooks for cards, narrative and refresh together against a faked cloud, and follows the
 * brief through a change of day, language and user, and through failures. `asked` decides what the
 * cloud says and when, while `keptSince` decides how old an unforced answer claims to be. The
 * query client, the account and `keptSince` are shared by all tests, and only the client and
 * `asked` are reset before each one.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { MemoryRouter } from 'react-router';
import { BehaviorSubject, of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { startTestProcess } from '#runtime/test-process.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { provideAccounts } from '#ui/page/sign-in/testing/provide-accounts.ts';
import { useDailyBriefCards } from './cards/use-brief-cards.ts';
import { useRefreshDailyBrief } from './cards/use-refresh-brief.ts';
import { DailyBriefNarrative } from './narrative/narrative.tsx';
import { useDailyBriefNarrative } from './narrative/use-narrative.ts';

/**
 * A poll ends as soon as it matches, so the long limit costs time only when a test fails.
 */
const patiently = { timeout: 30_000 };

/** What the cloud answers next, by prompt; it thinks as long as there is nothing. */
const asked = vi.fn((_: { prompt_id: string; force_refresh: boolean }): Promise<string> => never);
/**
 * The arrow above reads this only when it is called, so it may be declared after it.
 */
const never = new Promise<never>(() => {});
/** Since when the cloud has had what it answers without being forced. */
let keptSince = 0;
const main = startTestProcess();
main.provide('hvk-api', {
  callApiV2: (async (route: string, argument: Parameters<typeof asked>[0]) => {
    if (route !== 'controlCenterGetCatchMeUp') return {};
    const text = await asked(argument);
    // With `keptSince` at 0 every answer counts as written just now. Otherwise only a forced one
    // does, and the rest carry the old time.
    const isKept = keptSince > 0 && !argument.force_refresh;
    return {
      entries: [{ chat_response: text, generated_at_ms: isKept ? keptSince : Date.now() }],
    };
  }) as never,
});
main.provide('experimentation', { listenForFeatures: () => of([]) });
const account$ = new BehaviorSubject<Account>({ account_id: 'maya' });
provideAccounts(main, account$);

beforeEach(() => {
  // Without this, a test could start with the brief that the one before it left in the cache.
  queryClient.clear();
  asked.mockReset();
});
afterEach(() => vi.useRealTimers());

const cardsOf = (title: string) =>
  JSON.stringify({ cards: [{ id: title, type: 'company-update', priority: 1, title }] });
/**
 * Tells the two questions apart by prompt id: one containing `narrative` gets prose, any other
 * gets the cards as JSON text.
 */
const answer = (title: string) =>
  asked.mockImplementation(async ({ prompt_id: id }) =>
    id.includes('narrative') ? `About ${title}` : cardsOf(title),
  );

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

/**
 * Hands the cards to the narrative hook, so that one result shows both parts of the brief at the
 * same moment.
 */
function useBrief() {
  const { cards, isReady, hasFailed } = useDailyBriefCards(true);
  const { text } = useDailyBriefNarrative({ cards, isReady });
  const { refresh, isRefreshing } = useRefreshDailyBrief();
  return { titles: cards.map(({ title }) => title), text, hasFailed, refresh, isRefreshing };
}

test('on Monday the brief of Friday stays until that of Monday is there, without a click', async () => {
  // Months count from 0, so this is 15 January 2027, a Friday, at 17:00. Only `Date` is faked,
  // because polling still needs timers that run.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2027, 0, 15, 17) });
  answer('Friday');
  const { result } = await renderHook(useBrief, { wrapper });
  await expect.poll(() => result.current, patiently).toMatchObject({ text: 'About Friday' });

  vi.setSystemTime(new Date(2027, 0, 18, 8));
  const thinking = Promise.withResolvers<string>();
  asked.mockReset();
  // Holds back the first answer of Monday, so that what is shown in the meantime can be checked.
  asked.mockReturnValueOnce(thinking.promise);
  // The user looks at the window again.
  window.dispatchEvent(new Event('focus'));
  await expect.poll(() => asked.mock.calls.length, patiently).toBe(1);
  expect(result.current).toMatchObject({ titles: ['Friday'], text: 'About Friday' });
  // Must come before the cards are released: the narrative is asked for once they are there, and
  // needs an answer by then.
  answer('Monday');
  thinking.resolve(cardsOf('Monday'));
  await expect
    .poll(() => result.current, patiently)
    .toMatchObject({ titles: ['Monday'], text: 'About Monday' });
});

test('what the cloud has kept since yesterday is written anew', async () => {
  keptSince = Date.now() - 24 * 60 * 60_000;
  const writing = Promise.withResolvers<void>();
  asked.mockImplementation(async ({ prompt_id: id, force_refresh: isForced }) => {
    // Only the forced answers wait, so yesterday's cards have time to appear first.
    if (isForced) await writing.promise;
    const day = isForced ? 'Today' : 'Yesterday';
    return id.includes('narrative') ? `About ${day}` : cardsOf(day);
  });
  const { result } = await renderHook(useBrief, { wrapper });
  // The old cards are shown while new ones are written, but without a narrative, although the
  // cloud would have one from yesterday.
  await expect
    .poll(() => result.current, patiently)
    .toMatchObject({ titles: ['Yesterday'], text: '' });
  writing.resolve();
  await expect
    .poll(() => result.current, patiently)
    .toMatchObject({ titles: ['Today'], text: 'About Today' });
  // The setup before each test leaves this alone, and the tests below count on answers that are
  // new.
  keptSince = 0;
});

test('another language brings another brief', async () => {
  answer('English');
  account$.next({ account_id: 'maya', locale: 'en' });
  const { result } = await renderHook(useBrief, { wrapper });
  await expect.poll(() => result.current.text, patiently).toBe('About English');
  // Set before the locale changes, so that whatever is asked for the new one is answered in
  // French.
  answer('French');
  account$.next({ account_id: 'maya', locale: 'fr-CA' });
  await expect
    .poll(() => result.current, patiently)
    .toMatchObject({ titles: ['French'], text: 'About French' });
});

test('whoever signs in next in the same window never sees the brief of the last user', async () => {
  answer('For Maya');
  const { result } = await renderHook(useBrief, { wrapper });
  await expect.poll(() => result.current.text, patiently).toBe('About For Maya');
  asked.mockReset();
  // The cloud stays silent for the next user, so any title or text on screen could only come from
  // the last one.
  asked.mockReturnValue(never);
  account$.next({ account_id: 'oliver' });
  await expect.poll(() => result.current, patiently).toMatchObject({ titles: [], text: '' });
});

test('a brief that cannot be loaded is told, and comes once the cloud is back', async () => {
  asked.mockRejectedValue(new Error('away'));
  const { result } = await renderHook(useBrief, { wrapper });
  await expect.poll(() => result.current.hasFailed, patiently).toBe(true);
  // Nothing here calls `refresh`: the brief has to come back by itself.
  answer('Today');
  await expect
    .poll(() => result.current, patiently)
    .toMatchObject({ titles: ['Today'], hasFailed: false });
});

test('a refresh ends also when it fails or nobody sees the narrative, and keeps what there is', async () => {
  answer('Old');
  const { result } = await renderHook(
    () => {
      // The narrative hook is left out on purpose, so a refresh that waited for it to be rendered
      // would never end.
      const { cards } = useDailyBriefCards(true);
      return { titles: cards.map(({ title }) => title), ...useRefreshDailyBrief() };
    },
    { wrapper },
  );
  await expect.poll(() => result.current.titles, patiently).toEqual(['Old']);
  asked.mockRejectedValue(new Error('away'));
  // This also shows that `refresh` resolves when the cloud fails, since a rejection would end the
  // test here.
  await result.current.refresh();
  expect(result.current).toMatchObject({ titles: ['Old'] });
  answer('New');
  await result.current.refresh();
  await expect
    .poll(() => result.current, patiently)
    .toMatchObject({ titles: ['New'], isRefreshing: false });
  // The last question must be forced, or the cloud could answer a refresh with what it has kept.
  expect(asked).toHaveBeenLastCalledWith(expect.objectContaining({ force_refresh: true }));
});

test('the cards below stay in place when the narrative comes', async () => {
  const writing = Promise.withResolvers<string>();
  asked.mockReturnValue(writing.promise);
  const card = { id: 'card', type: 'trends', priority: 1, title: 'Card', layout: 'list' } as const;
  const screen = await renderInTheme(
    <MemoryRouter>
      {wrapper({ children: <DailyBriefNarrative cards={[card]} isReady /> })}
      <p>Cards</p>
    </MemoryRouter>,
  );
  const top = () => screen.getByText('Cards').element().getBoundingClientRect().top;
  await expect.element(screen.getByText(/^Thinking/).first()).toBeVisible();
  // Measured only once the placeholder is visible, since the position before that says nothing
  // about the swap.
  const before = top();
  writing.resolve('A quiet day.');
  await expect.element(screen.getByText('A quiet day.')).toBeVisible();
  // Compares exact positions, so the placeholder has to take up just as much height as this
  // one-line narrative.
  expect(top()).toBe(before);
});
