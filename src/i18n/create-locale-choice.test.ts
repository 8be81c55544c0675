/*
 * Checks how a process picks its language from the embedding page, the override, the account and
 * the browser, in that order. `start` builds a choice over subjects and stubs that a test drives
 * by hand, while the `i18n` it switches is the real one, shared by all tests here. Runs that a
 * subject sets off return no promise to the test, so their outcome is polled for; direct calls of
 * `resolveLocale` are awaited.
 */
import { BehaviorSubject, Subject } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { createLocaleChoice, type LocaleSources } from './create-locale-choice.ts';
import { i18n } from './i18n.ts';
import type { PageSurroundings } from './page-locale.ts';

const page: PageSurroundings = { embedded: false, query: '', languages: [] };
const embedded = { ...page, embedded: true, query: '?locale=fr_CA' };

// The language outlives a test because `i18n` is shared. Later tests count on starting from "en",
// for instance to show that nothing has switched yet.
afterEach(() => i18n.changeLanguage('en'));

/**
 * A field left out means a silent source: without `account` nobody is signed in, without `page`
 * the process has none.
 */
interface Situation {
  account?: { locale?: string };
  override?: string;
  page?: PageSurroundings;
}

test.each<[string, Situation, string]>([
  ['an embedding page comes first', { page: embedded, account: { locale: 'ja' } }, 'fr-CA'],
  [
    'any other page ignores its address',
    { page: { ...embedded, embedded: false }, account: { locale: 'ja' } },
    'ja',
  ],
  [
    'an unknown language of an embedding page',
    { page: { ...embedded, query: '?locale=de' }, account: { locale: 'ja' } },
    'ja',
  ],
  ['the override comes before the account', { override: 'ja', account: { locale: 'fr-CA' } }, 'ja'],
  ['an unknown override', { override: 'de', account: { locale: 'fr-CA' } }, 'fr-CA'],
  [
    'an account ends the choice',
    { account: { locale: 'de' }, page: { ...page, languages: ['ja'] } },
    'en',
  ],
  ['an account as the cloud may write it', { account: { locale: 'fr_CA' } }, 'fr-CA'],
  ['nobody signed in: American English', { page: { ...page, languages: ['en-US', 'ja'] } }, 'en'],
  [
    'nobody signed in: no partial match',
    { page: { ...page, languages: ['fr-FR', 'ja-JP', 'ja'] } },
    'ja',
  ],
  ['nothing fits: the language stays', { page: { ...page, languages: ['en-AU'] } }, 'en-GB'],
  ['no page and nobody signed in', {}, 'en-GB'],
])('%s', async (_, situation, expected) => {
  // No row asks for "en-GB", so ending there proves that nothing was chosen, and ending at "en"
  // proves a real switch.
  await i18n.changeLanguage('en-GB');
  const { choice, overrides } = start(situation);
  await choice.loadTranslationBundles({});
  // A plain `Subject` replays nothing, so this must follow the subscription made by
  // `loadTranslationBundles`. An undefined override leaves the previous value, here the empty
  // string.
  overrides.next({ devLocaleOverride: situation.override });
  // Subscribing has already started a run that can't be awaited. This later one can, and being the
  // latest it decides.
  await choice.resolveLocale();
  expect(i18n.language).toBe(expected);
});

test('follows the account and the override', async () => {
  const { choice, overrides, accounts, account } = start({ account: { locale: 'fr-CA' } });
  const language = (code: string) =>
    vi.waitFor(() => expect(i18n.language).toBe(code), { timeout: 20_000 });
  await choice.loadTranslationBundles({});
  await language('fr-CA');
  // `currentAccount` answers with this same object, so the change is visible there. What
  // `accounts` emits is ignored: it only triggers a new run.
  account.locale = 'ja';
  accounts.next(account);
  await language('ja');
  overrides.next({ devLocaleOverride: 'debugMissingStrings' });
  await language('debugMissingStrings');
  expect(await choice.getLocaleSetting()).toBe('debugMissingStrings');
  // An empty string is no supported locale, so the account counts again. Sending undefined would
  // have kept the pseudo-locale.
  overrides.next({ devLocaleOverride: '' });
  await language('ja');
  expect(await choice.getLocaleSetting()).toBe('ja');
});

test('a slow lookup of the account undoes no later choice', async () => {
  // Holds the `resolve` of each lookup in order of the calls, so that the test can answer them in
  // any order. Without a page or an override, `resolveLocale` reaches the lookup before it
  // returns, so the entry is there at once.
  const lookups: ((account: { locale: string }) => void)[] = [];
  const { choice } = start({
    currentAccount: () => new Promise((resolve) => void lookups.push(resolve)),
  });
  const early = choice.resolveLocale();
  const late = choice.resolveLocale();
  lookups[1]?.({ locale: 'ja' });
  await late;
  // This answer belongs to run 1 while the latest is run 2, so it is dropped.
  lookups[0]?.({ locale: 'en-GB' });
  await early;
  expect(i18n.language).toBe('ja');

  const slow = choice.resolveLocale();
  // No newer run exists this time. The direct switch raises `i18n.choices`, and that alone makes
  // the pending run give way.
  await i18n.changeLanguage('fr-CA');
  lookups[2]?.({ locale: 'ja' });
  await slow;
  expect(i18n.language).toBe('fr-CA');
});

test('loads only the chosen language, once, and switches when its texts are there', async () => {
  const { choice, accounts, account, logError } = start({ account: { locale: 'ja' } });
  // Kept open so that the language can be examined while the texts are still on their way.
  const late = Promise.withResolvers<{ default: Record<string, string> }>();
  const japanese = vi.fn(() => late.promise);
  const failure = new Error('broken');
  const french = vi.fn(() => Promise.reject(failure));
  await choice.loadTranslationBundles({ 'fr-CA': french, ja: japanese });
  // The second run for Japanese, after the one that subscribing began. Both wait for the same
  // stored promise, hence the single call expected at the end.
  const resolved = choice.resolveLocale();
  await vi.waitFor(() => expect(japanese).toHaveBeenCalled(), { timeout: 20_000 });
  expect(i18n.language).toBe('en');
  late.resolve({ default: { account: 'アカウント' } });
  await resolved;
  expect(i18n.t('account')).toBe('アカウント');
  expect(french).not.toHaveBeenCalled();

  // English stands in for texts that can't be loaded.
  account.locale = 'fr-CA';
  accounts.next(account);
  await vi.waitFor(() => expect(i18n.language).toBe('fr-CA'), { timeout: 20_000 });
  expect(i18n.t('account')).toBe('Account');
  // Comparing the whole list also shows that nothing else was logged.
  expect(logError.mock.calls).toEqual([['Failed to load translations', failure]]);
  expect(japanese).toHaveBeenCalledOnce();
});

test('a failed lookup is logged, and the language stays', async () => {
  const failure = new Error('offline');
  const { choice, logError } = start({ currentAccount: () => Promise.reject(failure) });
  await choice.loadTranslationBundles({});
  // `loadTranslationBundles` itself resolves. The failure surfaces later, in the run that the
  // subscription started, and that run ends before it could switch.
  await vi.waitFor(
    () =>
      expect(logError).toHaveBeenCalledWith(
        'Failed to load locale from settings or account',
        failure,
      ),
    { timeout: 20_000 },
  );
  expect(i18n.language).toBe('en');
});

/**
 * Builds a choice whose sources the test controls. `account` is a copy, so changing it leaves the
 * table's rows alone. `accounts` emits on subscription even when nobody is signed in, which starts
 * a first run.
 */
function start(situation: Situation & Partial<Pick<LocaleSources, 'currentAccount'>>) {
  const account = { ...situation.account };
  const overrides = new Subject<{ devLocaleOverride?: string }>();
  const accounts = new BehaviorSubject<unknown>(account);
  const logError = vi.fn();
  const choice = createLocaleChoice({
    overrides: () => overrides,
    accounts: () => accounts,
    currentAccount:
      situation.currentAccount ?? (async () => (situation.account ? account : undefined)),
    page: () => situation.page,
    logError,
  });
  return { choice, overrides, accounts, account, logError };
}
