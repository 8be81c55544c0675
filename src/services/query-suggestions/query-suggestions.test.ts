/*
 * Tests the service with a faked cloud, sign-in and logout, and `SuggestionCache` by itself. One
 * service with one database serves all tests that go through it, so kept suggestions, counted
 * failures and calls of `completeService` outlast a test. Tests therefore use scopes that earlier
 * ones haven't filled, or sign out, and only the mock of the cloud is reset in between.
 */
import { join } from 'node:path';
import { BehaviorSubject, of, Subject } from 'rxjs';
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { i18n } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { createMemoryNamespace } from '#runtime/storage/testing/memory-namespace.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { GrpcMethods } from '#services/hvk-api/contract.ts';
import type { LogoutReason } from '#services/logout/contract.ts';
import type { SignInState } from '#services/vesk-auth/contract.ts';
import { temporaryFolder } from '#test/desktop.ts';
import type { CachedSuggestion, CachedSuggestionsOptions } from './contract.ts';
import { startQuerySuggestionsService } from './start-query-suggestions-service.ts';
import { deriveCacheKey, SuggestionCache } from './suggestion-cache.ts';

const hour = 3_600_000;
/**
 * Twelve suggestions at most, where the service allows 100, so that a few letters reach the limit.
 */
const limits = {
  ttlMs: 24 * hour,
  maxSuggestionsPerCache: 12,
  refreshPercentage: 0.25,
  minRefreshAgeMs: hour,
};
const folder = await temporaryFolder();
afterAll(() => folder[Symbol.asyncDispose]());
const storage = await openKvStorage(join(folder.path, 'test.db'));

const genQuerySuggestions = vi.fn<GrpcMethods['genQuerySuggestions']>();
/**
 * Starts signed out: a sync in the background would add calls to the mock and spoil the counts of
 * the first test.
 */
const signIn$ = new BehaviorSubject<SignInState>({ status: 'none', isSignedIn: false });
const signOuts = new Subject<LogoutReason>();
const completeService = vi.fn();
const others = startTestProcess();
others.provide('hvk-api', {
  grpc: { genQuerySuggestions } as Partial<GrpcMethods> as GrpcMethods,
});
others.provide('vesk-auth', { listenForSignIn: () => signIn$ });
others.provide('logout', { registerService: () => signOuts, completeService });
await startService(
  'query-suggestions',
  () => startQuerySuggestionsService(storage('suggestions')),
  'nonFatal',
);
const service = getp('query-suggestions');

beforeEach(() => {
  // Drops the return value along with the counted calls, so each test has to say what the cloud
  // answers.
  genQuerySuggestions.mockReset();
});

const suggestion = (text: string, isStaticSuggestion = false): CachedSuggestion => ({
  uuid: text,
  assistRequestId: '',
  text,
  docIds: [],
  isStaticSuggestion,
  score: 1,
  predictionId: '',
});
/**
 * Each batch ends with a static suggestion, which is passed on to whoever asked but isn't kept in
 * the cache.
 */
const batch = (...texts: string[]) => ({
  querySuggestions: [...texts.map((text) => suggestion(text)), suggestion('Hello', true)],
  timestamp: new Date().toISOString(),
});
async function ask(options: CachedSuggestionsOptions) {
  const { suggestions, error } = await service.getCachedQuerySuggestionsOrFetch(options);
  // `error` is there even when undefined; `toEqual` overlooks that, so `{ texts: [] }` also means
  // that there was no error.
  return { texts: suggestions.map(({ text }) => text), error };
}

test('the cloud is asked once, and then what it said is offered until it was asked', async () => {
  genQuerySuggestions.mockReturnValue(of(batch('A'), batch('A', 'B', 'C')));
  const options = { source: 'vesk', shouldHydrateCache: true };
  // The second question comes while the first is under way and shares its promise, so the cloud is
  // called once.
  const answers = await Promise.all([ask(options), ask(options)]);
  expect(answers[0]?.texts).toEqual(['A', 'B', 'C', 'Hello']);
  expect(answers[1]).toEqual(answers[0]);
  expect(genQuerySuggestions).toHaveBeenCalledOnce();

  // Three are kept, which is just enough for the service not to ask again; the static "Hello" is
  // missing because it wasn't stored.
  expect((await ask(options)).texts).toEqual(['A', 'B', 'C']);
  await service.markQuerySuggestionAsUsed('B');
  const { suggestions } = await service.getCachedQuerySuggestionsOrFetch(options);
  // B stays in the list and is only marked. Without it two would be left, and the cloud would be
  // asked again.
  expect(suggestions.filter(({ isUsed }) => isUsed).map(({ text }) => text)).toEqual(['B']);
  expect(genQuerySuggestions).toHaveBeenCalledOnce();
});

test('suggestions are kept ready while somebody is signed in, also for who comes back', async () => {
  genQuerySuggestions.mockReturnValue(of(batch('A')));
  const patience = { timeout: 20_000 };
  // A sign-out emitted before the service listens would be lost.
  await vi.waitFor(() => expect(signOuts.observed).toBe(true), patience);
  // The second round comes well within the hour between syncs. It reaches the cloud only because
  // signing out has deleted the time of the last sync.
  for (const asked of [1, 2]) {
    signIn$.next({ status: 'complete', isSignedIn: true });
    await vi.waitFor(() => expect(genQuerySuggestions).toHaveBeenCalledTimes(asked), patience);
    signOuts.next('auto--user_suspended');
    await vi.waitFor(() => expect(completeService).toHaveBeenCalledTimes(asked), patience);
    signIn$.next({ status: 'none', isSignedIn: false });
  }
});

test('a cloud that fails is left alone for a while', async () => {
  const failure = { querySuggestions: [], timestamp: '', error: 'offline' };
  genQuerySuggestions.mockReturnValue(of(failure));
  const options = { userQuery: 'Budget' };
  // Three failures in a row open the circuit breaker; an `error` in the batch counts, though
  // nothing is thrown. The fourth question is answered from the empty cache, without an error.
  for (let time = 0; time < 3; time++) {
    expect(await ask(options)).toEqual({ texts: [], error: 'offline' });
  }
  expect(await ask(options)).toEqual({ texts: [] });
  expect(genQuerySuggestions).toHaveBeenCalledTimes(3);
  // Failures are counted for each scope, so another query still gets through, and so does one that
  // bypasses the breaker: 3 + 1 + 1 = 5 calls.
  await ask({ userQuery: 'Other' });
  await ask({ ...options, shouldBypassCircuitBreaker: true });
  expect(genQuerySuggestions).toHaveBeenCalledTimes(5);
});

test('what the user sees changes slowly', async () => {
  const now = Date.now();
  const cache = new SuggestionCache(storage('slow'), limits);
  const texts = async () => (await cache.get('global')).map(({ text }) => text).join('');
  const set = (letters: string, ageMs: number) =>
    cache.set(
      'global',
      Array.from(letters, (letter) => suggestion(letter)),
      { time: now - ageMs },
    );

  await set('abcdefghij', 2 * hour);
  await cache.markAsUsed('e');
  await set('ex', 0);
  // Ten old ones and x would make eleven, which is within the limit of twelve. So a, b and c leave
  // to make the list fresher, not for lack of room. The e that came again is neither doubled nor
  // offered as unused.
  expect(await texts()).toBe('defghijx');
  expect((await cache.get('global')).find(({ text }) => text === 'e')?.isUsed).toBe(true);
  await cache.set('global', [suggestion('fixed', true)]);
  expect(await texts()).toBe('defghijx');
  // Eight kept and eight new ones would make sixteen, so the limit has to cut the list.
  await set('12345678', 0);
  expect(await texts()).toHaveLength(12);

  // Dated 25 hours back, past the 24 that suggestions last. The second cache has nothing in memory
  // yet and must find it in the store.
  await set('z', 25 * hour);
  expect(await new SuggestionCache(storage('slow'), limits).removeExpired()).toBe(1);
});

test('after a change of language only questions in the present one are offered', async () => {
  const cache = new SuggestionCache(createMemoryNamespace(), limits);
  await cache.set('global', [suggestion('What is new?')]);
  await i18n.changeLanguage('ja');
  try {
    expect(await cache.get('global')).toEqual([]);
    // The cloud was asked before the change, and has answered after it.
    await cache.set('global', [suggestion('What is next?')], { language: 'en' });
    // Without a `language` the present one counts, so this one is kept while the late English one
    // is not.
    await cache.set('global', [suggestion('最新情報は？')]);
    expect(await cache.get('global')).toMatchObject([{ text: '最新情報は？' }]);
  } finally {
    // The language is shared by the whole process, so later tests would run in Japanese if this
    // were skipped after a failure.
    await i18n.changeLanguage('en');
  }
});

test('what could not be read once is read by the next call', async () => {
  const store = createMemoryNamespace();
  const cache = new SuggestionCache(store, limits);
  // Only the first read fails. A cache that held on to the rejected promise would fail in the
  // calls below too.
  vi.spyOn(store, 'get').mockRejectedValueOnce(new Error('The disk is away'));
  await expect(cache.get('global')).rejects.toThrow('The disk is away');
  await cache.set('global', [suggestion('A')]);
  expect(await cache.get('global')).toMatchObject([{ text: 'A' }]);
});

test('each kind of question has its own suggestions', () => {
  // Neither the source nor the number wanted makes a scope of its own.
  expect(deriveCacheKey({ source: 'vesk', maxSuggestions: 3 })).toBe('global');
  const keys = [
    deriveCacheKey({ userQuery: ' ' }),
    deriveCacheKey({ documentIds: ['a'] }),
    deriveCacheKey({ stackId: 'a' }),
  ];
  // Four different keys: a blank query isn't the global scope, and the same id means something
  // else for a document than for a stack.
  expect(new Set([...keys, 'global']).size).toBe(4);
  // Blanks around a query and its capitals don't matter.
  expect(deriveCacheKey({ userQuery: ' Budget' })).toBe(deriveCacheKey({ userQuery: 'budget ' }));
});
