/*
 * Browser tests that render the developer tools against fake services and check what the user sees
 * and what the services are told. The fakes are provided on one test process that the tests share,
 * and a test that needs its own service provides it before it renders. Where timing matters, the
 * fakes hand control to the test, through a subject it emits on or a promise it resolves.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { of, Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import type { WorkerRecord } from '#services/worker-health/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { useMagicFlags } from '#ui/page/flags/magic-flags.ts';
import { MagicFlagsBadge } from '#ui/page/flags/magic-flags-badge.tsx';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { QueryErrorsTable } from './diagnostics/query-errors-table.tsx';
import { Tab as WorkerHealthTab } from './diagnostics/worker-health-tab.tsx';
import { FeatureFlagTable } from './flags/feature-flag-table.tsx';
import { MagicFlagsEditor } from './flags/magic-flags-editor.tsx';
import { JsonText } from './json-text.tsx';
import { TraceAnnotator } from './panels/trace-annotator.tsx';
import { ConversationLoggingRowItem } from './tools/conversation-logging.tsx';

const main = startTestProcess();
// `of` emits the signed-in account at once. Its public id is the base64 form of `maya`, the name
// in the flag's `targetedUserIds`, and the first test expects the `Targeted` mark from that.
main.provide('vesk-auth', {
  listenForSignIn: () =>
    of({
      status: 'complete',
      isSignedIn: true,
      account: { account_id: 'a', public_account_id: btoa('maya') },
    }),
});
/**
 * Kept as a spy so that the trace test can read the last annotation sent.
 */
const setTraceAnnotation = vi.fn(async () => {});
main.provide('hvk-api', { grpc: { setTraceAnnotation } as never });
const calls: unknown[] = [];

test('flags are set by hand as the kind of value that they have, and back', async () => {
  // Stands for the live stream of flags. The fake below records an override and then emits the
  // flag with it, so the row can follow the change as it would with a service that answers.
  const flags = new Subject<{ featureName: string; flag: never }[]>();
  const flag = {
    featureName: 'vesk_2025_12_17_reduced_motion',
    source: 'experiment_kit' as const,
    value: false,
    targetedUserIds: ['maya'],
  };
  main.provide('experimentation', {
    getAllCachedOrFetchFeatureFlags: async () => [flag],
    listenForFeatures: () => flags,
    async setFeatureOverride(featureName, overrideValue) {
      calls.push([featureName, overrideValue]);
      flags.next([{ featureName, flag: { ...flag, overrideValue } as never }]);
    },
  });
  const screen = await renderInTheme(<FeatureFlagTable />);
  await screen.getByRole('textbox', { name: 'Filter flags' }).fill('reduced_motion');
  const row = screen.getByRole('row', { name: /reduced_motion/ });
  await expect.element(row.getByText('Targeted')).toBeVisible();
  await row.getByRole('button', { name: 'FALSE' }).click();
  await screen.getByRole('menuitem', { name: 'TRUE' }).click();
  await expect.element(row).toHaveAttribute('data-state', 'overridden');
  // The flag's own value is false, so choosing FALSE again has to take the override away: the
  // second recorded call carries `undefined`, not `false`.
  await row.getByRole('button', { name: 'TRUE' }).click();
  await screen.getByRole('menuitem', { name: 'FALSE' }).click();
  await expect.element(row).not.toHaveAttribute('data-state');
  expect(calls).toEqual([
    [flag.featureName, true],
    [flag.featureName, undefined],
  ]);
});

/**
 * Shows the flags in force as a string. An `output` element has the role `status`, by which the
 * test finds it.
 */
function Text() {
  return <output>{useMagicFlags().string}</output>;
}

test('magic flags are taken from any chat, but only as texts', async () => {
  const screen = await renderInTheme(
    <>
      <MagicFlagsEditor />
      <MagicFlagsBadge />
      <Text />
    </>,
  );
  const field = screen.getByPlaceholder('Paste magic flag configuration...');
  // Curly quotes, as chat programs put them in, have to be read like straight ones.
  await field.fill('{\u201cmodel\u201d: \u201cnew\u201d}');
  // `Text` is rendered after the editor and the badge, so the last status is its own.
  const output = screen.getByRole('status').last();
  await expect.element(output).toHaveTextContent('model:new');
  // Well-formed JSON, but the value is an object and not a text. It is refused with a message, and
  // the flags taken before stay in force.
  await field.fill('{"model": {"$set": 1}}');
  await expect.element(screen.getByText(/^Invalid JSON: /)).toBeVisible();
  await expect.element(output).toHaveTextContent('model:new');
  // A double click on the badge clears the flags.
  await screen.getByRole('button', { name: 'Magic Flags Enabled' }).dblClick();
  await expect.element(screen.getByText('No magic flags added')).toBeVisible();
});

test('each worker can be made to crash by itself', async () => {
  // Holds the `resolve` of each pending crash request by worker name, so the test decides when and
  // how a request ends.
  const crashes = new Map<string, (isDone: boolean) => void>();
  const worker = (name: string): WorkerRecord => ({
    name,
    isRunning: true,
    restartCount: 2,
    exitCodes: [1, 3],
  });
  main.provide('pelloc-worker-health', {
    getWorkerHealth: async () => [worker('search'), worker('native')],
    listenForWorkerHealth: () => new Subject<WorkerRecord[]>(),
    crashWorker: (name) => new Promise((resolve) => void crashes.set(name, resolve)),
  });
  const screen = await renderInTheme(<WorkerHealthTab />);
  await expect.element(screen.getByText('Running 2 of 2 workers')).toBeVisible();
  const card = (name: string) => screen.getByRole('article', { name });
  await card('native').getByRole('button').click();
  await card('search').getByRole('button').click();
  // Both requests must have reached the fake before one is resolved; otherwise the lookup below
  // could find nothing and the optional call would pass over it silently.
  await vi.waitFor(() => expect(crashes.size).toBe(2), 20_000);
  // Answers for one worker alone. Its button comes back even though the answer is `false`, while
  // the other still waits, which shows that the cards keep separate states.
  crashes.get('native')?.(false);
  await expect.element(card('native').getByRole('button', { name: 'Crash worker' })).toBeEnabled();
  await expect.element(card('search').getByRole('button', { name: 'Crashing…' })).toBeDisabled();
  await expect.element(card('search').getByText('Previous exit codes: 1, 3')).toBeVisible();
});

test('failed queries are listed until they are asked anew', async () => {
  let fails = true;
  const query = {
    queryKey: ['stacks', 7],
    retry: false,
    // Looks at `fails` on every call, so one and the same query can fail first and succeed later.
    queryFn: async () => {
      if (fails) throw new Error('No way');
      return 'here';
    },
  };
  // The rejection is swallowed here, but the cache keeps the query in its error state, which is
  // what the table reads.
  await queryClient.fetchQuery(query).catch(() => {});
  const screen = await renderInTheme(
    <QueryClientProvider client={queryClient}>
      <QueryErrorsTable />
    </QueryClientProvider>,
  );
  await expect.element(screen.getByRole('cell', { name: '["stacks",7]' })).toBeVisible();
  // The query recovers behind the table's back. The list is a snapshot, so it takes the click on
  // `Invalidate All` to read the cache again and find no failure.
  fails = false;
  await queryClient.fetchQuery(query);
  await screen.getByRole('button', { name: 'Invalidate All' }).click();
  await expect.element(screen.getByText(/No failed queries/)).toBeVisible();
});

test('tags of traces are typed one after the other, and go along with questions while it is open', async () => {
  const screen = await renderInTheme(<TraceAnnotator onClose={() => {}} />);
  const field = screen.getByRole('textbox', { name: 'Tags' });
  await field.click();
  // After the second Enter the tags are alpha and beta, as the repeated alpha is dropped.
  // Backspace in the empty field then turns the last tag, beta, back into text, which leaves alpha
  // as the one tag.
  await userEvent.keyboard('alpha beta{Enter}alpha{Enter}{Backspace}');
  await expect.element(field).toHaveValue('beta');
  await expect.element(screen.getByText('alpha')).toBeVisible();
  await expect.poll(() => setTraceAnnotation.mock.lastCall).toEqual([{ tags: ['alpha'] }]);
  // Closing the annotator has to withdraw the annotation, or later questions would still carry the
  // tags.
  await screen.unmount();
  await expect.poll(() => setTraceAnnotation.mock.lastCall).toEqual([undefined]);
});

test('JSON is drawn as text, whatever it says', async () => {
  const screen = await renderInTheme(
    <>
      <JsonText value={{ name: 'a "<img src=x>"', count: -1.5e3, isOn: true, none: null }} />
      <ol>
        <ConversationLoggingRowItem index={0} row={{ params: {} }} />
      </ol>
    </>,
  );
  const kinds = [...screen.container.querySelectorAll('[data-kind]')].map((token) => [
    token.getAttribute('data-kind'),
    token.textContent,
  ]);
  // Keys are left out to compare the values alone. The markup in the string must come out as
  // characters with its quotes escaped, and `-1.5e3` is printed as `-1500`.
  expect(kinds.filter(([kind]) => kind !== 'key')).toEqual([
    ['string', String.raw`"a \"<img src=x>\""`],
    ['number', '-1500'],
    ['boolean', 'true'],
    ['null', 'null'],
  ]);
  await expect.element(screen.getByText('Error parsing row')).toBeVisible();
});
