/*
 * Mounts views that render nothing and compares the order in which the hook calls the functions
 * they pass. Each test has a hook name of its own, because the shared subscriptions are kept in a
 * map outside the views.
 */
import { expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-react';
import {
  type SharedSubscriptionOptions,
  useSharedSubscription,
} from './use-shared-subscription.ts';

function View(options: SharedSubscriptionOptions<string>) {
  useSharedSubscription(options);
  return null;
}

/** What the views of one name share, with a record of all that was called. */
function createUpstream(hookName: string) {
  const calls: string[] = [];
  // Lets the test choose when the initial data arrives: while views are mounted, or after the last
  // has gone.
  const initialData = Promise.withResolvers<string>();
  const options: SharedSubscriptionOptions<string> = {
    hookName,
    setState: (value) => void calls.push(`set ${value}`),
    getInitialData() {
      calls.push('get');
      return initialData.promise;
    },
    subscribe(setState) {
      calls.push('subscribe');
      // Sent while `subscribe` is still running, so 'set news' is recorded before 'get'.
      setState('news');
      return { unsubscribe: () => void calls.push('unsubscribe') };
    },
    onSubscribe: () => void calls.push('on subscribe'),
    onUnsubscribe: () => void calls.push('on unsubscribe'),
  };
  return { calls, initialData, options };
}

test('views with one name share a subscription, from the first to the last', async () => {
  const { calls, initialData, options } = createUpstream('shared');
  const started = ['subscribe', 'set news', 'get', 'set all', 'on subscribe'];

  const first = await render(<View {...options} />);
  // Not counted yet: with `shouldSubscribe` false the effect returns early.
  const second = await render(<View {...options} shouldSubscribe={false} />);
  initialData.resolve('all');
  await vi.waitFor(() => expect(calls).toEqual(started), 10_000);
  // Now the count goes from 1 to 2, and back to 1 when the first view leaves, so nothing new is
  // recorded until the second goes too.
  await second.rerender(<View {...options} />);
  await first.unmount();
  expect(calls).toEqual(started);
  await second.unmount();
  expect(calls).toEqual([...started, 'on unsubscribe', 'unsubscribe']);
});

test('initial data that comes after the last view has gone starts nothing', async () => {
  const { calls, initialData, options } = createUpstream('left early');
  const view = await render(<View {...options} />);
  await view.unmount();
  initialData.resolve('all');
  // The hook attached its own handler to this promise earlier, so that one has run before the test
  // goes on.
  await initialData.promise;
  expect(calls).toEqual(['subscribe', 'set news', 'get', 'on unsubscribe', 'unsubscribe']);
});
