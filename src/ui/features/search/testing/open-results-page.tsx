/*
 * Lets tests open the real results page in a memory router, with stubs in place of the services it
 * calls. The services are provided first, then the page is opened, and each search it starts
 * appears in a list with a subject through which the test sends batches. Opened addresses and
 * reported events are collected in the same way. Two builders make results and batches with
 * defaults that a test can override.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { createMemoryRouter } from 'react-router';
import { RouterProvider } from 'react-router/dom';
import { NEVER, Subject } from 'rxjs';
import type { SearchFilter } from '#api/search-filter.ts';
import { setEnvironmentContext } from '#runtime/environment.ts';
import { EnvironmentProvider } from '#runtime/environment-provider.tsx';
import { startTestProcess } from '#runtime/test-process.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import type { FoundResult, SearchBatch, SearchOptions } from '#services/search/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { SearchResultsPage } from '../page/search-results-page.tsx';

/**
 * One call of performSearch: what was asked, and the subject by which the test answers.
 */
export interface StartedSearch {
  query: string;
  filters: readonly SearchFilter[];
  options: SearchOptions;
  batches: Subject<SearchBatch>;
}

/** The other processes as the page sees them. What it asks of them is listed. */
export function provideSearchServices(flags: readonly string[] = []) {
  setEnvironmentContext({
    version: '1.2.3',
    platform: 'linux',
    environment: 'test',
    buildChannel: 'test',
    surface: 'desktop',
    veskExperience: 'vesk_native',
    appPath: '',
    discoveryProfilerEnabled: false,
  });
  const others = startTestProcess();
  const searches: StartedSearch[] = [];
  const opened: string[] = [];
  const events: QepEvent[] = [];
  others.provide('search', {
    // Each search gets its own subject, and nothing arrives until the test calls next on it. That
    // lets a test look at the page before, between and after batches.
    performSearch: (query, _connections, filters = [], options = {}) => {
      const batches = new Subject<SearchBatch>();
      searches.push({ query, filters, options, batches });
      return batches;
    },
  });
  // The type doubles as the id of both the connection and its connector.
  const connection = (type: string, display_name: string) => ({
    id_attributes: { id: type, connector: { id: type, type } },
    connector: { id_attrs: { id: type, type }, branding: { display_name } },
  });
  others.provide('vesk-connectors', {
    getConnections: async () => [connection('slack', 'Slack'), connection('jira', 'Jira')],
    // NEVER neither emits nor completes, so the page keeps the connections it was first given.
    listenForConnections: () => NEVER,
    getCachedOrListConnectors: async () => [],
  });
  others.provide('experimentation', {
    // Flags that aren't named are missing from the answer, not reported as false.
    getAllCachedOrFetchFeatureFlags: async () =>
      flags.map((featureName) => ({ featureName, source: 'experiment_kit', value: true })),
    listenForFeatures: () => NEVER,
  });
  others.provide('product-logging', {
    // Listed at once and handed back unchanged.
    reportQepEvent: async (event) => {
      events.push(event);
      return event;
    },
  });
  others.provide('result-actions', {
    // Addresses and local paths land in one list, in the order in which they were opened.
    openResult: async ({ url }) => void opened.push(url),
    openLocalPath: async (path) => void opened.push(path),
  });
  others.provide('onboarding', { set: async () => {}, onboardingValuesObservable: () => NEVER });
  others.provide('typeahead-search', {
    getPeopleRecommendations: async () => [
      { uuid: 'p1', email: 'ada@brightwater.example', displayName: 'Ada Quist' },
    ],
    getChannelRecommendations: async () => [{ uuid: 'C1', name: 'general' }],
  });
  others.provide('vesk-auth', { listenForSignIn: () => NEVER });
  // These are the live arrays that the stubs push into. Empty them in place; a new array would
  // stay without entries.
  return { others, searches, opened, events };
}

/** Opens the page on an address such as "/search_results?q=plan". */
export async function openResultsPage(address: string, state?: unknown) {
  // Splits before the question mark and keeps it: "/search_results?q=plan" gives "/search_results"
  // and "?q=plan". Without a question mark the search is empty.
  const [pathname = '', search = ''] = address.split(/(?=\?)/);
  // Any other address, such as "/chat", shows a plain text, so tests can follow a navigation
  // through the router's path and state without drawing the real page.
  const router = createMemoryRouter(
    [
      { path: '/search_results', Component: SearchResultsPage },
      { path: '*', element: 'Another page' },
    ],
    // Pages with one key are the same visit, whose place and order come back.
    { initialEntries: [{ pathname, search, state, key: crypto.randomUUID() }] },
  );
  // The query client is the app's shared one and not made for this render, so cached answers can
  // outlast a test.
  const screen = await renderInTheme(
    <QueryClientProvider client={queryClient}>
      <EnvironmentProvider>
        {/* As in the window, the page scrolls and the document doesn't. */}
        <main style={{ height: '100vh', overflowY: 'auto' }}>
          <RouterProvider router={router} />
        </main>
      </EnvironmentProvider>
    </QueryClientProvider>,
  );
  return { screen, router };
}

/** As the cloud finds it. */
export function foundResult(title: string, more: Partial<FoundResult> = {}): FoundResult {
  // The title serves as uuid too, so results with equal titles need a uuid of their own. Fields in
  // more replace the defaults whole: a connectorInfo given there isn't merged with this one.
  return {
    uuid: title,
    title,
    url: `https://docs.example/${encodeURIComponent(title)}`,
    searchResultSource: 'server',
    score: 1,
    recordType: { '.tag': 'document' },
    connectorInfo: {
      connectorId: 'jira',
      connectorName: 'jira',
      connectorType: { '.tag': 'jira' },
      displayName: 'Jira',
      connectorIconUrl: '',
      platform: null,
    },
    ...more,
  } as FoundResult;
}

export function foundBatch(
  results: readonly FoundResult[],
  more: Partial<SearchBatch> = {},
): SearchBatch {
  // By default the position for local results is the end of the list, 3 for three results.
  return {
    results: [...results],
    localMixinPosition: results.length,
    blockRankedResults: [],
    upstreamConnectorCount: 0,
    ...more,
  };
}
