/*
 * Checks the suggestions from the keyword table up to the rendered banners and the hook for
 * questions. The services are replaced by fakes in a test process, while the components and hooks
 * are the real ones. For questions, each call to the fake leaves an open Subject in answers, so a
 * test decides when and in which order the calls are answered. Results arrive asynchronously,
 * hence the polling.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { Subject } from 'rxjs';
import { beforeEach, expect, it } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { startTestProcess } from '#runtime/test-process.ts';
import type { SuggestionsAnswer } from '#services/query-suggestions/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { findNamedConnectors } from './apps/connector-keywords.ts';
import { ConnectorSuggestionBanners } from './apps/connector-suggestion-banners.tsx';
import { useQuerySuggestions } from './questions/use-query-suggestions.ts';

const main = startTestProcess();

// The first row shows that the table's order counts, not the text's: Slack comes last in the text
// but first in the result. In the second, "Slackers" and "gcalendar" fail at the word boundary and
// "google  drive" has one space too many.
it.each([
  ['put the gdrive notes into Slack', ['slack', 'googledrive']],
  ['Slackers use gcalendar and google  drive', []],
  ['a call in MS Teams', ['custom.microsoftteams']],
])('"%s" names %j', (text, types) => {
  expect(findNamedConnectors(text)).toEqual(types);
});

it('offers two apps that are named and not connected; the next when one is closed', async () => {
  const connected = { id_attributes: { id: 'c', connector: { type: 'slack' } } };
  // Slack is connected already, and Miro is missing from the connectors that can be had. Of the
  // five apps in the text that leaves Jira, Notion and Zoom, of which two fit.
  main.provide('vesk-connectors', {
    getConnections: async () => [connected] as never,
    listenForConnections: () => new Subject(),
    getCachedOrListConnectors: async () =>
      ['slack', 'jira', 'notion', 'zoom'].map((type) => ({ id_attrs: { type } })) as never,
  });
  const text = 'slack, jira, miro, notion and zoom';
  const screen = await renderInTheme(<ConnectorSuggestionBanners promptText={text} />);
  const offered = () =>
    screen
      .getByRole('status')
      .elements()
      .map((it) => it.textContent);
  await expect
    .poll(offered)
    .toEqual([expect.stringContaining('Connect Jira'), expect.stringContaining('Connect Notion')]);
  // The first banner is Jira's. Dismissed apps are filtered out before the list is cut to two, so
  // Zoom moves up.
  await screen.getByRole('button', { name: 'Close' }).first().click();
  await expect
    .poll(offered)
    .toEqual([expect.stringContaining('Connect Notion'), expect.stringContaining('Connect Zoom')]);
  // No polling here: blank text takes effect during the render itself, without the quiet time that
  // other text waits for.
  await screen.rerender(<ConnectorSuggestionBanners promptText=" " />);
  expect(offered()).toEqual([]);
});

const answers: Subject<SuggestionsAnswer>[] = [];
// Empties the array in place, as the fake below keeps pushing into the same one. Otherwise
// answers[0] would belong to an earlier test.
beforeEach(() => {
  answers.length = 0;
});
// Provided once for the whole module. The Subjects are never completed, so a single value has to
// be enough to settle a query.
main.provide('query-suggestions', {
  getCachedQuerySuggestionsOrFetch: () => {
    const answer = new Subject<SuggestionsAnswer>();
    answers.push(answer);
    return answer;
  },
});

/**
 * Texts that start with "static" are marked as questions that everybody gets, which the hook
 * drops.
 */
const suggest = (...texts: string[]): SuggestionsAnswer => ({
  suggestions: texts.map(
    (text) => ({ text, isStaticSuggestion: text.startsWith('static') }) as never,
  ),
});

it('questions belong to their subject, whichever answer comes first', async () => {
  const client = new QueryClient();
  const demoSuggestions = [{ text: 'demo 1' }, { text: 'demo 2' }];
  const { result, rerender } = await renderHook(
    (stackId = 'a') =>
      useQuerySuggestions({ maxSuggestions: 3, options: { stackId }, demoSuggestions }),
    {
      initialProps: 'a',
      wrapper: ({ children }) => (
        <QueryClientProvider client={client}>{children}</QueryClientProvider>
      ),
    },
  );
  const texts = () => result.current.querySuggestions.map(({ text }) => text);
  expect(texts()).toEqual(['', '', '']);
  // Waits for the call: before it, answers[0] is undefined and the optional chaining below would
  // silently send nothing.
  await expect.poll(() => answers.length).toBe(1);
  await rerender('b');
  await expect.poll(() => answers.length).toBe(2);
  // The answer for a comes when b is already shown. It belongs to another query key, so it must
  // not turn up under b.
  answers[0]?.next(suggest('about a'));
  // Of three suggestions the static one goes, which leaves two for three places, and "demo 1"
  // fills the last. The error is passed on beside the suggestions instead of replacing them.
  answers[1]?.next({ ...suggest('static', 'about b', 'also b'), error: 'slow' });
  await expect.poll(texts).toEqual(['about b', 'also b', 'demo 1']);
  expect(result.current).toMatchObject({ isLoading: false, errorMessage: 'slow' });
});

// The hook catches the failure and turns it into an empty answer, so loading ends without a retry.
// Both placeholders vanish, and without demo questions nothing takes their place.
it('a failed question leaves no place empty', async () => {
  const { result } = await renderHook(
    () => useQuerySuggestions({ maxSuggestions: 2, options: { source: 'vesk' } }),
    {
      wrapper: ({ children }) => (
        <QueryClientProvider client={new QueryClient()}>{children}</QueryClientProvider>
      ),
    },
  );
  await expect.poll(() => answers.length).toBe(1);
  answers[0]?.error(new Error('gone'));
  await expect.poll(() => result.current.isLoading).toBe(false);
  expect(result.current.querySuggestions).toEqual([]);
});
