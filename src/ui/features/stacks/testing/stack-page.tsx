/*
 * Sets up a stack's page for tests. openStackPage starts a test process, provides the services for
 * flags, event reports and sign-in, and puts the stack and its items into the detail cache under
 * shareId. StackPage then renders its children with that same share id, route and query client, so
 * whatever they read by the id finds the seeded stack. The query client, the detail cache and the
 * set of used flags belong to the module and outlive a run, which is why openStackPage has to come
 * before the render.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { MemoryRouter } from 'react-router';
import { concat, NEVER, of } from 'rxjs';
import type { Stack, StackItem } from '#api/records/stack.ts';
import { getp } from '#mesh/services.ts';
import { startTestProcess, type TestProcess } from '#runtime/test-process.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import type { StacksService } from '#services/stacks/contract.ts';
import { AppThemeProvider } from '#ui/design/theme/app-theme-provider.tsx';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { stackDetails } from '../detail/stack-details.ts';
import { CurrentStackShareIdContext } from '../page/current-stack.ts';

export const shareId = 'share-1';

export const sampleStack: Stack = {
  sharing_id: shareId,
  namespace_id: 'ns-1',
  permission: { '.tag': 'owner' },
  stack_data: {
    name: 'Plans',
    section_data: {
      sections: [
        { id: 'default_stack_section', title: '', sort_key: 'a0' },
        { id: 'later', title: 'Later', sort_key: 'a1' },
      ],
    },
  },
};

/**
 * The default key starts with 'a0', the key of the sample's default section, so sampleItem('1')
 * gets 'a0-a1'. Fields in more are spread last and win over the defaults.
 */
export const sampleItem = (id: string, more: Partial<StackItem> = {}): StackItem => ({
  '.tag': 'shortcut',
  api_file_id: id,
  url: `https://example.com/${id}`,
  sort_key: `a0-a${id}`,
  ...more,
});

export interface StackPageRun extends Disposable {
  main: TestProcess;
  events: QepEvent[];
  /** The user's account. Each test has another one. */
  accountId: string;
}

/** Flags that some test has switched on. The state of the page keeps them until they are told off. */
const usedFlags = new Set<string>();

/** The page of one stack: what it shows, and the processes behind it. Fresh for each test. */
export function openStackPage(
  stack: Stack = sampleStack,
  items: readonly StackItem[] = [],
  flags: readonly string[] = [],
): StackPageRun {
  const main = startTestProcess();
  const events: QepEvent[] = [];
  for (const featureName of flags) usedFlags.add(featureName);
  // Covers flags of earlier runs as well: after a run with ['a'], a run with ['b'] sends a as
  // false and b as true. Sending b alone would leave a switched on.
  const records = [...usedFlags].map((featureName) => ({
    featureName,
    source: 'experiment_kit' as const,
    value: flags.includes(featureName),
  }));
  main.provide('experimentation', {
    getAllCachedOrFetchFeatureFlags: async () => records,
    getCachedOrFetchFeatureValue: async (name) => flags.includes(name),
    listenForFeatures: () => of(records.map((flag) => ({ featureName: flag.featureName, flag }))),
  });
  main.provide('product-logging', {
    async reportQepEvent(event) {
      events.push(event);
      return event;
    },
  });
  const account = { account_id: crypto.randomUUID() };
  const signIn = { status: 'complete' as const, isSignedIn: true, account };
  main.provide('vesk-auth', {
    // NEVER keeps the stream open after its one value, since of() alone would complete at once.
    listenForSignIn: () => concat(of(signIn), NEVER),
    getCurrentAccount: async () => account,
  });
  // Answers cached by the run before are dropped first, then this run's stack is put in.
  queryClient.clear();
  stackDetails.takeStack(shareId, stack, items);
  const { account_id: accountId } = account;
  // Callers can hold the run with `using`, which stops the process at the end of the test's scope.
  return { main, events, accountId, [Symbol.dispose]: () => main.stop() };
}

/** Hands the change on, as the service does. */
export const updateSharedStack: StacksService['updateSharedStack'] = ({ stackId, updates }) =>
  getp('hvk-api').callApiV2('stacksUpdateStack', {
    stack_id: stackId,
    stack_data_updates: updates,
  });

export function StackPage({ children }: { children: ReactNode }) {
  return (
    <AppThemeProvider>
      <QueryClientProvider client={queryClient}>
        <MemoryRouter initialEntries={[`/stacks/${shareId}`]}>
          <CurrentStackShareIdContext value={shareId}>{children}</CurrentStackShareIdContext>
        </MemoryRouter>
      </QueryClientProvider>
    </AppThemeProvider>
  );
}
