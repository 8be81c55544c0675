/*
 * Runs the analytics client against a cloud and a metrics reporter made up here, and checks which
 * events arrive, how often, in which order and with which fields. The cloud's answer can be
 * switched in the middle of a test to play a broken network or a refusal. Sending goes on in the
 * background, so the tests log events and then wait until the expected state is reached.
 */
import { expect, test, vi } from 'vitest';
import { ApiResponseError } from '#api/api-response-error.ts';
import { AnalyticsClient } from './analytics-client.ts';
import type { EventEntry } from './event-entries.ts';
import type { PipelineReporter } from './pipeline-metrics.ts';

/**
 * Only an upper bound: `vi.waitFor` returns as soon as its check passes.
 */
const patience = { timeout: 20_000 };

/** Sums of all counters, and names of all other metrics. */
function createReporter() {
  const counts: Record<string, number> = {};
  const measured = new Set<string>();
  const measure = ({ name }: { name: string }) => ({ record: () => void measured.add(name) });
  const metricsReporter: PipelineReporter = {
    createStats: measure,
    createTimer: measure,
    // Throws on names with a space, which one test below relies on.
    createCounter: ({ name }) => ({
      increment: (by = 1) => {
        if (name.includes(' ')) throw new Error('Invalid name');
        counts[name] = (counts[name] ?? 0) + by;
      },
      record: () => {},
    }),
  };
  return { counts, measured, metricsReporter };
}

/** A cloud that may fail, and that fails now and then although it has taken the events. */
function createCloud() {
  const received: EventEntry[] = [];
  const cloud = {
    answer: 'ok' as 'ok' | 'down' | 'lost' | 'refusal',
    received,
    /** What each event carries, by the id under which the cloud knows it. */
    events() {
      const items = received.flatMap(({ events }) => events);
      // Events sent again after a lost answer have the same id and count once. A `Map` keeps the
      // place of the first arrival, so the order can be compared too.
      return [...new Map(items.map((item) => [item.event_guid, numberOf(item)])).values()];
    },
    qepEventLoggingLogEvents: vi.fn(async ({ event_entries }: { event_entries: EventEntry[] }) => {
      // A refusal throws before anything is recorded. With 'lost' the events are recorded and the
      // call fails all the same, so the client can't tell it from 'down'.
      if (cloud.answer === 'refusal') throw new ApiResponseError('log_events', 400, {});
      if (cloud.answer !== 'down') received.push(...event_entries);
      if (cloud.answer !== 'ok') throw new Error('Failed to fetch');
    }),
  };
  return cloud;
}

function numberOf(item: EventEntry['events'][number]): number {
  return 'event_properties' in item ? Number(item.event_properties?.n) : Number.NaN;
}

/**
 * Clients with the same queue name share their waiting events. The random default keeps the tests
 * apart.
 */
function createClient(
  sdk: ReturnType<typeof createCloud>,
  queueName: string = crypto.randomUUID(),
  { metricsReporter } = createReporter(),
) {
  const client = new AnalyticsClient({
    transport: { type: 'sdk', sdk },
    metricsReporter,
    queueName,
  });
  // Fewer than the 50 events of the first test, so those don't fit into one batch.
  client.updateConfigs({ maxBatchLength: 20 });
  return client;
}

function click(n: number) {
  return { class: 'vesk', action: 'click', object: 'thing', properties: { n } };
}

test('each event arrives once, whatever the network does and even after a reload', async () => {
  const cloud = createCloud();
  const queueName = crypto.randomUUID();
  const first = createClient(cloud, queueName);
  const attempts = () => cloud.qepEventLoggingLogEvents.mock.calls.length;

  cloud.answer = 'down';
  // The flush at 30 starts an attempt while later events are still being added.
  for (let n = 0; n < 50; n += 1) await first.logEvent(click(n), { flush: n === 30 });
  await vi.waitFor(() => expect(attempts()).toBeGreaterThan(0), patience);
  cloud.answer = 'lost';
  await vi.waitFor(async () => {
    // Runs again with each try of `waitFor`, so an unknown number of events carry 50, each logged
    // anew. That is why they are filtered out below.
    await first.logEvent(click(50), { flush: true });
    expect(cloud.received).not.toEqual([]);
  }, patience);

  cloud.answer = 'ok';
  // Stands for the reloaded page: it has a state of its own and shares only the queue's name with
  // the first client.
  const afterReload = createClient(cloud, queueName);
  await afterReload.logEvent(click(51), { flush: true });
  await vi.waitFor(() => expect(cloud.events()).toContain(51), patience);
  const clicks = cloud.events().filter((n) => n !== 50);
  // Equality covers loss, repetition and order at once: 0 to 49, then 51.
  expect(clicks).toEqual([...Array(50).keys(), 51]);
});

test('events go on by themselves after a request that took longer than they wait', async () => {
  const cloud = createCloud();
  const client = createClient(cloud);
  client.updateConfigs({ intervalMs: 1 });
  const answer = Promise.withResolvers<void>();
  // The first request hangs until `answer` resolves and records nothing, so event 1 never shows up
  // in the lists below.
  cloud.qepEventLoggingLogEvents.mockImplementationOnce(() => answer.promise);
  await client.logEvent(click(1), { flush: true });
  await vi.waitFor(() => expect(cloud.qepEventLoggingLogEvents).toHaveBeenCalled(), patience);
  await client.logEvent(click(2));
  // Timers fire in their order, so the client's has fired before this one.
  await new Promise((resolve) => setTimeout(resolve, 1));
  // Event 2 was logged without a flush and its timer has already gone off during the request. It
  // arrives only if the client looks for waiting events once more when the request is done.
  answer.resolve();
  await vi.waitFor(() => expect(cloud.events()).toEqual([2]), patience);
  // A further event shows that the timer is set again afterwards.
  await client.logEvent(click(3));
  await vi.waitFor(() => expect(cloud.events()).toEqual([2, 3]), patience);
});

test('when too many wait, the oldest are given up', async () => {
  const cloud = createCloud();
  const reporter = createReporter();
  const queueName = crypto.randomUUID();
  const client = createClient(cloud, queueName, reporter);
  client.updateConfigs({ maxQueueLength: 3 });
  // As long as somebody else has it, the client sends nothing, however slow this machine is.
  const isOver = Promise.withResolvers<void>();
  // The promise keeps the lock until it resolves, and the client needs the lock of that name to
  // send.
  void navigator.locks.request(queueName, () => isOver.promise);
  const onFailedToSendEvent = vi.fn();
  for (let n = 0; n < 5; n += 1) await client.logEvent(click(n), { onFailedToSendEvent });
  // Five events with room for three: 0 and 1 are given up, and each calls back with false.
  expect(onFailedToSendEvent.mock.calls).toEqual([[false], [false]]);
  expect(reporter.counts).toMatchObject({
    'analytics-client-event/qep/click.thing': 5,
    'qep/web/events/permanently_failed': 2,
  });
  isOver.resolve();
  await client.logEvent(click(5), { flush: true });
  // Event 2 may go either way: sent once the lock is free, or pushed out when 5 joins the queue.
  // Only the last three are certain.
  await vi.waitFor(() => expect(cloud.events().slice(-3)).toEqual([3, 4, 5]), patience);
});

test('what the cloud refuses is given up and holds up nothing', async () => {
  const cloud = createCloud();
  const client = createClient(cloud);
  cloud.answer = 'refusal';
  const onFailedToSendEvent = vi.fn();
  await client.logEvent(click(1), { flush: true, onFailedToSendEvent });
  await vi.waitFor(() => expect(onFailedToSendEvent.mock.calls).toEqual([[false]]), patience);
  cloud.answer = 'ok';
  // Logs event 2 anew with each try until one arrives.
  await vi.waitFor(async () => {
    await client.logEvent(click(2), { flush: true });
    expect(cloud.events()).toContain(2);
  }, patience);
  expect(cloud.events()).not.toContain(1);
});

test('an event goes with the product and user that it was logged for', async () => {
  const cloud = createCloud();
  const client = createClient(cloud);
  await client.logEvent(click(1), { userId: 'u1' });
  client.setPersistentFields({ application: { productName: 'vesk' } });
  client.setPersistentFields({ identity: { userId: 'u2' } });
  // Merged into the identity, not put in its place: `userId` is still there in the result below.
  client.setPersistentFields({ identity: { teamId: 't' } });
  // The persistent user wins over the one given here, so this event goes out with `u2`. The first
  // had no persistent user yet and keeps `u1`.
  await client.logEvent(click(2), { userId: 'u1' });
  // The last argument names the product for this event alone; the persistent name is still `vesk`
  // at the end.
  await client.logEvent(click(3), { flush: true }, 'other');
  // One entry for each event, since no two share both product and identity.
  await vi.waitFor(() => expect(cloud.received).toHaveLength(3), patience);
  const fields = cloud.received.map((entry) => [
    entry.application_fields.product_name['.tag'],
    entry.client_identity_fields,
  ]);
  const identity = { user_id: 'u2', team_id: 't' };
  expect(fields).toEqual([
    ['core_havlund', { user_id: 'u1' }],
    ['vesk', identity],
    ['other', identity],
  ]);
  expect(client.getPersistentFields().application.productName).toBe('vesk');
});

test('an event with a name that no metric can have is sent and reported', async () => {
  // `preventDefault` marks the error as handled, so that the expected report doesn't count as an
  // uncaught one.
  const onError = vi.fn((event: ErrorEvent) => event.preventDefault());
  addEventListener('error', onError);
  const cloud = createCloud();
  // The space ends up in the counter's name, where the reporter throws. The event has to go out
  // regardless.
  await createClient(cloud).logEvent({ ...click(1), object: 'a b' }, { flush: true });
  await vi.waitFor(() => expect(cloud.events()).toEqual([1]), patience);
  removeEventListener('error', onError);
  expect(onError.mock.calls.map(([event]) => event.error.severity)).toEqual(['non-critical']);
});

test('requests to the web host are measured', async () => {
  const { measured, metricsReporter } = createReporter();
  const client = new AnalyticsClient({
    transport: { type: 'fetch', fetch: (path, request) => fetch(path, request) },
    metricsReporter,
    queueName: crypto.randomUUID(),
    webOrigin: location.origin,
  });
  await client.logEvent(click(1), { flush: true });
  // Waits only for the latency to be recorded; whether the host accepts the events plays no part.
  await vi.waitFor(() => expect(measured).toContain('qep/web/requests/latency'), patience);
});
