/*
 * Stands in for the services that an omnibox calls, all provided on one test process. Searches go
 * to the function that the test passes in, while many of the actions are only noted in one list of
 * calls, in the order they happen. That list, the agents and the broken addresses are handed out
 * as live objects: what a test changes in them later counts from the next service call on.
 */
import { BehaviorSubject, NEVER, type Observable, Subject } from 'rxjs';
import { setEnvironmentContext } from '#runtime/environment.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { WorkflowAgent } from '#services/conversation/contract.ts';
import type { Mode, TypeaheadConfig, TypeaheadSearchEmission } from '#typeahead/model.ts';

export type AnswerSearch = (
  query: string,
  config: Partial<TypeaheadConfig>,
  mode: Mode,
) => Observable<TypeaheadSearchEmission>;

/** The other processes of an omnibox under test. What it opens and notes is listed in `calls`. */
export function provideOmniboxServices(answer: AnswerSearch) {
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
  const calls: [name: string, ...values: unknown[]][] = [];
  // Makes a service method that notes its name with all its arguments and resolves to undefined:
  // note('hit')(a, b) adds ['hit', a, b].
  const note =
    (name: string) =>
    async (...values: unknown[]) =>
      void calls.push([name, ...values]);
  const focus$ = new Subject<'focus' | 'blur'>();
  const others = startTestProcess();
  others.provide('typeahead-search', {
    // The answer gets the config before the mode, the other way round from the service, and isn't
    // given the filters.
    search: (query, mode, _filters, config) => answer(query, config, mode),
    registerHit: note('hit'),
    addURLShortcutToCache: async ({ uuid }) => void calls.push(['shortcut', uuid]),
    getPeopleRecommendations: async () => [],
    remove: note('remove'),
  });
  /** What the desktop refuses to open. */
  const broken = new Set<string>();
  const actions = {
    async openURL(url: string) {
      if ([...broken].some((part) => url.includes(part))) throw new Error('Nothing opens it');
      calls.push(['open', url]);
    },
    openResult: async ({ url }: { url: string }) => void calls.push(['open', url]),
    openLocalPath: note('open'),
    copyToClipboard: note('copy'),
    runLocalLaunchCommandForShortcut: async () => false,
  };
  others.provide('platform-actions', actions);
  // The same object as above, so the calls don't tell which of the two services was asked.
  others.provide('result-actions', actions);
  others.provide('pelloc-window', {
    listenForFocus: () => focus$,
    isVisible: async () => true,
    show: note('show'),
    hide: note('hide'),
  });
  others.provide('settings', {
    listenForSettings: () =>
      new BehaviorSubject({
        appShortcut: 'Control+Alt+Space',
        localFiles: { enabled: true },
      }) as never,
  });
  others.provide('onboarding', {
    getAll: async () => ({ seenOmniboxDemoSuggestions: [] }) as never,
    // Never emits, so the values stay those of getAll, and set above all keeps nothing.
    onboardingValuesObservable: () => NEVER,
    set: async () => {},
  });
  others.provide('feedback', { publishEvent: note('publish') });
  others.provide('product-logging', { reportQepEvent: async (event) => event });
  others.provide('continuous-onboarding', { markChecklistMilestoneComplete: async () => true });
  others.provide('query-suggestions', { markQuerySuggestionAsUsed: async () => {} });
  others.provide('vesk-connectors', {
    getConnections: async () => [],
    listenForConnections: () => NEVER,
    getCachedOrListConnectors: async () => [],
  });
  const agents: WorkflowAgent[] = [];
  others.provide('conversation', {
    observeConversationList: () => NEVER,
    deleteConversations: note('delete'),
    // The array itself, not a copy: agents that a test pushes are there at the next request.
    getWorkflowAgents: async () => agents,
  });
  const account = { email: 'zoe@a.example' };
  others.provide('vesk-auth', {
    listenForSignIn: () => new BehaviorSubject({ isSignedIn: true, account }) as never,
  });
  return {
    others,
    calls,
    agents,
    focus$,
    broken,
    /** What was opened since the last time, without the notes about it. */
    takeOpened(): unknown[][] {
      const opened = calls.filter(([name]) => ['open', 'copy', 'go'].includes(name));
      // Emptied in place, because the test holds the same array. Notes of other kinds, such as
      // hits, go with it.
      calls.length = 0;
      return opened;
    },
  };
}
