/*
 * Exercises the stacks service from end to end against a cloud that is started once and shared by
 * the tests. Each test starts its own run, which is disposed of when the test ends, and follows it
 * through the calls, events and item lists that the run collects. Calls through elsewhere or
 * callAs go past the run's service, to change the cloud behind its back or to read what it really
 * holds. Failures come from setFault in the cloud or from intercept around each call. Stacks stay
 * in the cloud from one test to the next, so tests look for their own ids and names.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import type { Stack, StackItem } from '#api/records/stack.ts';
import { type Cloud, startCloud } from '#cloud/start-cloud.ts';
import { isRecord } from '#mesh/is-record.ts';
import {
  callAs,
  createRecords,
  email,
  type StacksRun,
  startStacks,
} from './testing/start-stacks.ts';

const guest = 'elise.gagnon@brightwater.example';
/**
 * For what arrives through background syncs on the real clock, which can take longer than the one
 * second that waitFor allows by default.
 */
const patiently = { timeout: 30_000 };

let cloud: Cloud;
beforeAll(async () => {
  cloud = await startCloud();
});
afterAll(() => cloud.close());

const nameOf = (stack: Stack | undefined) => stack?.stack_data?.name;
const titlesOf = (items: readonly StackItem[] | undefined) =>
  items?.map(({ metadata_title }) => metadata_title);
/**
 * The tag is also the key of the value: update('name_update', 'Once') gives { field: { '.tag':
 * 'name_update', name_update: 'Once' } }.
 */
const update = (tag: string, value: unknown) => ({ field: { '.tag': tag, [tag]: value } });
/**
 * The title is part of the url, so two links with the same title are the same link. As a string,
 * the default key a9 comes after the a0, a1 and so on that createStack gives to its titles.
 */
const link = (title: string, sort_key = 'a9') => ({
  url: `https://example.com/${title}`,
  metadata_title: title,
  sort_key,
});

async function createStack({ stacks }: StacksRun, name: string, ...titles: string[]) {
  const { namespace_id: id = '', sharing_id: shareId = '' } = await stacks.createStack({ name });
  const items: StackItem[] = [];
  // One after the other, so that the items are made in the order of their titles and fileIds[0]
  // belongs to the first title.
  for (const [index, title] of titles.entries()) {
    items.push(await stacks.createStackItem({ type: 'nsId', id }, link(title, `a${index}`)));
  }
  return { id, shareId, fileIds: items.map(({ api_file_id = '' }) => api_file_id) };
}

test('the first edit under a new id makes the stack, the others change it', async () => {
  await using run = await startStacks({ cloud });
  await run.stacks.getStacks();
  const target = { type: 'requestId', id: 'new-page' } as const;
  const updates = [
    update('name_update', 'Reading list'),
    { field: { '.tag': 'section_data_update', sections: [{ id: 'a', title: 'Later' }] } },
    { field: { '.tag': 'archive_update', is_archived: true } },
  ];
  // Empties the run's own array in place, so that only the calls of the coming edit are counted.
  run.calls.length = 0;
  const { stack } = await run.stacks.updateStackData(target, updates);
  // The name goes into the call that makes the stack. The other two updates need its namespace id,
  // so they follow in a single second call.
  expect(run.calls.map(([name]) => name)).toEqual(['stacksCreateStack', 'stacksUpdateStack']);
  expect(run.calls[1]?.[1]).toMatchObject({
    namespace_id: stack.namespace_id,
    stack_data_updates: updates.slice(1),
  });
  expect(stack.stack_data).toMatchObject({
    name: 'Reading list',
    archive_data: { is_archived: true },
  });
  const sections = [{ id: 'a', title: 'Later' }];
  // The first event goes out under the request id alone, as there is no namespace id yet; the
  // second one ties the two together. The archive update is not part of the stack that the first
  // event shows.
  expect(run.events).toEqual([
    {
      requestId: 'new-page',
      eventType: 'optimisticEdit',
      stack: { stack_data: { name: 'Reading list', description: '', section_data: { sections } } },
      stackItemsForStack: [],
    },
    { requestId: 'new-page', eventType: 'stackCreated', namespaceId: stack.namespace_id },
  ]);

  // The request id still leads to the stack made above. The calls were not cleared in between, so
  // the one creation counted below is the first edit's.
  const again = await run.stacks.updateStackData(target, updates);
  expect(again.stack.namespace_id).toBe(stack.namespace_id);
  expect(run.calls.filter(([name]) => name === 'stacksCreateStack')).toHaveLength(1);
});

test('stacks that can’t be loaded are not taken for none', async () => {
  let isBroken = true;
  await using run = await startStacks({
    cloud,
    async intercept(call, _name, argument) {
      // Only requests that name ids fail; the plain list still gets through. The service then
      // knows that there are stacks but has none of them, and has to reject instead of returning
      // an empty list.
      if (isBroken && isRecord(argument) && argument.namespace_ids) throw new Error('busy');
      return call();
    },
  });
  await expect(run.stacks.getStacks()).rejects.toThrow('None of the stacks');
  isBroken = false;
  expect(await run.stacks.getStacks()).not.toEqual([]);
});

test('a link that is added once more takes the place of the former one', async () => {
  await using run = await startStacks({ cloud });
  const { id } = await createStack(run, 'Repeated', 'One', 'Two');
  await run.stacks.listStackItems(id);
  // Has the url of the first link but the key a9, where the two items in the stack have a0 and a1.
  // It is still expected in the first place, and the stack keeps two items.
  const again = { ...link('One'), metadata_title: 'Newer' };
  await run.stacks.createStackItem({ type: 'nsId', id }, again);
  expect(titlesOf(await run.stacks.getStackItemsFromCache(id))).toEqual(['Newer', 'Two']);
});

test('a stack whose next step failed is announced all the same, and not made twice', async () => {
  await using run = await startStacks({ cloud });
  await run.stacks.getStacks();
  // Refuses the item but not the stack that is made for it just before, so the request ends
  // halfway.
  await cloud.control.setFault('stacksCreateNativeStackItem', {
    kind: 'refuse',
    status: 409,
    tag: 'busy',
    times: 1,
  });
  const target = { type: 'requestId', id: 'with-link' } as const;
  await expect(run.stacks.createStackItem(target, link('One'))).rejects.toThrow('busy');
  // Taken before the second try, so that the announcement is known to come from the call that was
  // rejected.
  const last = run.events.at(-1);
  // Same request id, so the item has to land in the stack that was already announced. The link has
  // no title of its own and comes back with one, Example.
  const item = await run.stacks.createStackItem(target, { url: 'https://www.example.com/two' });
  expect(last).toMatchObject({ eventType: 'stackCreated', namespaceId: item.nsId });
  expect(item).toMatchObject({ metadata_title: 'Example', creator: { email } });
  expect(run.calls.filter(([name]) => name === 'stacksCreateStack')).toHaveLength(1);
});

test('a stack that was made although the cloud answered with an error is taken up by the next try', async () => {
  await using run = await startStacks({ cloud });
  const { stacks } = run;
  await stacks.getStacks();
  const target = { type: 'requestId', id: 'unanswered' } as const;
  // The given fault is spread last and adds to the refusal. With afterStoring the cloud makes the
  // stack and still answers 503; without it nothing is made.
  const fail = (fault: object) =>
    cloud.control.setFault('stacksCreateStack', {
      kind: 'refuse',
      status: 503,
      tag: 'busy',
      times: 1,
      ...fault,
    });
  const named = async (name: string) =>
    (await stacks.getStacks(true)).filter((stack) => nameOf(stack) === name).length;

  await fail({ afterStoring: true });
  // Resolves although the cloud has answered 503: the service keeps the wish instead of handing
  // the error to the caller.
  await stacks.updateStackData(target, [update('name_update', 'Twice')]);
  const next = [update('name_update', 'Once'), update('description_update', 'All')];
  // The same request id has to find the stack that was made unnoticed and rename it. A second
  // creation would leave one stack called Twice beside the one called Once.
  const { stack } = await stacks.updateStackData(target, next);
  expect(stack.stack_data).toMatchObject({ name: 'Once', description: 'All' });
  expect([await named('Twice'), await named('Once')]).toEqual([0, 1]);

  // Each wish without an id is one of its own, whether the cloud has made its stack or not.
  for (const fault of [{ afterStoring: true }, {}]) {
    await fail(fault);
    // The fault holds for one call, so it hits the first of the two. Both have the same name and
    // no request id, and must not be merged: two rounds of two give the four that are counted
    // below.
    await stacks.createStack({ name: 'Plain' });
    await stacks.createStack({ name: 'Plain' });
  }
  // Nothing may be left to send before the count, or a stack that is still on its way would be
  // missing from it.
  expect(await stacks.sendUnsent()).toBe(0);
  expect(await named('Plain')).toBe(4);
});

test('an edit shows before the cloud has answered, and goes when it refuses', async () => {
  await using run = await startStacks({ cloud });
  const { stacks } = run;
  await stacks.getStacks();
  const { id, fileIds } = await createStack(run, 'Plans', 'One', 'Two');
  // Drops the lists from the setup, so that those seen below come from the refused deletion.
  run.items.length = 0;
  const refusal = { kind: 'refuse', status: 409, tag: 'read_only', times: 1 } as const;
  const stackNow = async () => (await stacks.getStacks()).find((one) => one.namespace_id === id);

  await cloud.control.setFault('stacksDeleteStackItemBatch', refusal);
  await expect(stacks.deleteStackItems(id, fileIds.slice(0, 1))).rejects.toThrow('read_only');
  const shown = () => run.items.map((change) => titlesOf(change.items));
  // The list without One has to have been shown at some time, and the last list has to have both
  // again. Changes may be delivered after the call has been rejected, hence the waiting.
  await vi.waitFor(() => expect(shown()).toContainEqual(['Two']), patiently);
  await vi.waitFor(() => expect(shown().at(-1)).toEqual(['One', 'Two']), patiently);

  await cloud.control.setFault('stacksDeleteStacks', refusal);
  await expect(stacks.deleteStack(id)).rejects.toThrow('read_only');
  // Deleting a stack takes its items along, so after a refusal both the stack and its items have
  // to be back.
  expect(nameOf(await stackNow())).toBe('Plans');
  expect(titlesOf(await stacks.getStackItemsFromCache(id))).toEqual(['One', 'Two']);

  await cloud.control.setFault('stacksPinStack', refusal);
  await expect(stacks.togglePinStack({ type: 'nsId', id })).rejects.toThrow('read_only');
  expect((await stackNow())?.user_data?.is_pinned).toBe(false);
  // The fault was used up by the call before, so this toggle goes through and turns false into
  // true.
  await stacks.togglePinStack({ type: 'nsId', id });
  expect((await stackNow())?.user_data?.is_pinned).toBe(true);
});

test('a name can be cleared, and what an edit does not name stays', async () => {
  await using run = await startStacks({ cloud });
  const { stacks, elsewhere } = run;
  await stacks.getStacks();
  const { id, shareId, fileIds } = await createStack(run, 'Names', 'One');
  const [api_file_id = ''] = fileIds;
  await stacks.updateStackItem(id, { api_file_id, custom_name: 'Mine' });
  // From here on a call would mean that the unchanged name was sent again.
  run.calls.length = 0;
  await stacks.updateStackItem(
    id,
    { api_file_id, custom_name: 'Mine' },
    { skipOnEmptyUpdates: true },
  );
  expect(run.calls).toEqual([]);
  // An empty string means different things here: it clears the custom name, but an empty url
  // leaves the link as it was.
  await stacks.updateStackItem(id, { api_file_id, custom_name: '', url: '' });
  // Asks the cloud itself, as the local copy could look right without the edit having arrived.
  const { items } = await elsewhere('stacksListStackItems', { namespace_id: id });
  expect(items?.[0]).toMatchObject({ custom_name: '', url: 'https://example.com/One' });

  const updates = [{ api_file_id, custom_name: 'By share id', parent_section_id: 'later' }];
  // Takes the share id where the calls above take the namespace id. The url isn't named in the
  // update and has to survive.
  await stacks.updateStackItemsV2({ stackId: shareId, updates });
  const { items: changed } = await elsewhere('stacksListStackItems', { namespace_id: id });
  expect(changed?.[0]).toMatchObject({ ...updates[0], url: 'https://example.com/One' });
});

test('changes of others arrive by themselves', async () => {
  await using run = await startStacks({ cloud });
  const { stacks, elsewhere } = run;
  await stacks.getStacks();
  const { id, shareId } = await createStack(run, 'Shared', 'One');
  // The guest needs write permission before the link can be added on their behalf.
  await elsewhere('stacksAddOrUpdateStackSharingMembers', {
    namespace_id: id,
    members: [{ subject_ref: { '.tag': 'email', email: guest }, permission: { '.tag': 'write' } }],
  });
  const asGuest = await callAs(cloud, guest);
  await asGuest('stacksV2CreateStackItem', { stack_id: shareId, items: [link('From the guest')] });
  // The test asks for no refresh; it just looks at the cached items until the guest's link has
  // turned up.
  await vi.waitFor(async () => {
    const items = await stacks.getStackItemsFromCache(id);
    expect(titlesOf(items)).toEqual(['One', 'From the guest']);
  }, patiently);

  await elsewhere('stacksDeleteStacks', { namespace_ids: [id] });
  await vi.waitFor(async () => {
    expect((await stacks.getStacks()).some((one) => one.namespace_id === id)).toBe(false);
    // Undefined and not an empty list: the items are forgotten together with their stack.
    expect(await stacks.getStackItemsFromCache(id)).toBeUndefined();
  }, patiently);
});

test('two clients change a stack at random while calls fail: in the end both have the same', async () => {
  // The numbers are the same in each run, but the edits and the intercepted calls draw from one
  // sequence, so timing decides which of them gets which number.
  const random = randomNumbers(7);
  let isFailing = false;
  await using run = await startStacks({
    cloud,
    async intercept(call) {
      // Draws no number while failures are off, so the setup leaves the sequence untouched. Later
      // about one call in ten fails.
      if (!isFailing || random() > 0.1) return call();
      // Half of them have done what they were asked for.
      if (random() < 0.5) await call();
      throw new Error('Internal server error');
    },
  });
  const { stacks, elsewhere } = run;
  await stacks.getStacks();
  // Spreading the string gives eight items, a to h, with the keys a0 to a7.
  const { id, shareId } = await createStack(run, 'Busy', ...'abcdefgh');
  const listItems = async () => {
    const { items = [] } = await elsewhere('stacksListStackItems', { namespace_id: id });
    return items;
  };
  // Picks from what the cloud has now. Another edit may delete the item before the pick is used,
  // and an empty stack gives an empty id; the refusals that follow are part of the test.
  const someItem = async () => {
    const items = await listItems();
    return items[Math.floor(random() * items.length)]?.api_file_id ?? '';
  };
  // Seven of these go through the service and three past it. Both sides change the same stack and
  // its items, but the name is changed only here and the description only elsewhere.
  const edits: ((step: number) => Promise<unknown>)[] = [
    (step) => stacks.createStackItem({ type: 'nsId', id }, link(`new ${step}`)),
    async (step) =>
      stacks.updateStackItem(id, { api_file_id: await someItem(), custom_name: `here ${step}` }),
    async () => stacks.deleteStackItems(id, [await someItem()]),
    (step) => stacks.updateStackData({ type: 'nsId', id }, [update('name_update', `B ${step}`)]),
    () => stacks.togglePinStack({ type: 'nsId', id }),
    async () => stacks.updateStackItems(id, [{ api_file_id: await someItem(), sort_key: 'a5' }]),
    (step) => stacks.createStackItemsV2({ stackId: shareId, items: [link(`v2 ${step}`)] }),
    (step) =>
      elsewhere('stacksV2CreateStackItem', { stack_id: shareId, items: [link(`other ${step}`)] }),
    async () =>
      elsewhere('stacksV2DeleteStackItem', { stack_id: shareId, item_ids: [await someItem()] }),
    (step) =>
      elsewhere('stacksUpdateStack', {
        namespace_id: id,
        stack_data_updates: [update('description_update', `Other ${step}`)],
      }),
  ];
  // Not before the stack exists, as a failed setup would leave nothing to edit.
  isFailing = true;
  const started: Promise<unknown>[] = [];
  for (let step = 0; step < 200; step += 1) {
    // The numbers stay below 1, so the index is in range. The very first one is about 0.00016,
    // which times ten rounds down to 0: step 0 adds a link.
    const edit = edits[Math.floor(random() * edits.length)];
    // Refused or failed: whoever asked for it hears of it.
    const settled = edit?.(step).catch(() => {});
    started.push(Promise.resolve(settled));
    // About half of the edits are waited for. The others are still under way when the next one
    // starts, so edits overlap each other and the syncs.
    if (random() < 0.5) await settled;
  }
  await Promise.all(started);
  // Only after all edits have settled, so that they all ran under failures. From here on the
  // service can catch up undisturbed.
  isFailing = false;

  // Keyed by id, so that the comparison is about the items and not about their order in the two
  // lists.
  const byId = (items: readonly StackItem[] = []) =>
    Object.fromEntries(items.map((item) => [item.api_file_id, item]));
  await vi.waitFor(async () => {
    // Read anew in each attempt, since an edit that was kept for later may still change the cloud
    // while this waits.
    const { stacks: [truth] = [] } = await elsewhere('stacksQueryStacks', {
      namespace_ids: [id],
      fields: { all: true },
    });
    const copy = (await stacks.getStacks()).find((one) => one.namespace_id === id);
    expect(copy).toEqual(truth);
    expect(byId(await stacks.getStackItemsFromCache(id))).toEqual(byId(await listItems()));
  }, patiently);
});

test('a page that starts offline shows the stacks as soon as they come', async () => {
  let isOffline = true;
  await using run = await startStacks({
    cloud,
    intercept: (call) => (isOffline ? Promise.reject(new Error('offline')) : call()),
  });
  const { stacks, window } = run;
  let shown: Stack[] | undefined;
  const items = new Map<string, StackItem[]>();
  const following = window
    .get('stacks')
    .observeStacks()
    .subscribe((list) => {
      shown = list;
    });
  // More than one call means that the service goes on asking after a failure.
  await vi.waitFor(() => expect(run.calls.length).toBeGreaterThan(1), patiently);
  // Offline, the observer is told nothing at all. An empty list would look as if the user had no
  // stacks.
  expect(shown).toBeUndefined();
  isOffline = false;
  await vi.waitFor(() => expect(shown?.length).toBeGreaterThan(2), patiently);
  const { id } = await createStack(run, 'New', 'One');
  await vi.waitFor(() => expect(shown?.map(nameOf)).toContain('New'), patiently);
  // Taken off its object, so it has to work without a this.
  const { observeStackItems } = window.get('stacks');
  // Added to the first subscription, so that one unsubscribe ends both. The map keeps the latest
  // list of each stack.
  following.add(observeStackItems().subscribe((one) => void items.set(one.namespaceId, one.items)));
  await vi.waitFor(() => expect(titlesOf(items.get(id))).toEqual(['One']), patiently);
  await stacks.createStackItem({ type: 'nsId', id }, link('Two'));
  await vi.waitFor(() => expect(titlesOf(items.get(id))).toEqual(['One', 'Two']), patiently);
  following.unsubscribe();
});

test('a stack that the cloud can’t answer doesn’t keep the others away', async () => {
  const callCloud = await callAs(cloud, email);
  const { stacks: all = [] } = await callCloud('stacksListStacks', {});
  // Sorted here and in idsNow, so that the order of the answers doesn't matter.
  const ids = all.map(({ namespace_id = '' }) => namespace_id).sort();
  const [damaged = '', ...others] = ids;
  let isDamaged = true;
  await using run = await startStacks({
    cloud,
    async intercept(call, _, argument) {
      const { namespace_ids = [] } = argument as { namespace_ids?: string[] };
      // A request that names the damaged stack fails as a whole, even if it names others too. The
      // others can only come from requests without it.
      if (isDamaged && namespace_ids.includes(damaged)) throw new Error('Internal server error');
      return call();
    },
  });
  const idsNow = async () =>
    (await run.stacks.getStacks()).map(({ namespace_id }) => namespace_id).sort();
  // Makes sure that there are others to lose; with a single stack the next check would compare two
  // empty lists.
  expect(others.length).toBeGreaterThan(2);
  expect(await idsNow()).toEqual(others);
  isDamaged = false;
  await run.stacks.getStacks(false, true);
  await vi.waitFor(async () => expect(await idsNow()).toEqual(ids), patiently);
});

test('after a sign-out nothing comes back, not even a late answer', async () => {
  const records = await createRecords();
  const late = Promise.withResolvers<void>();
  await using run = await startStacks({
    cloud,
    records,
    async intercept(call, name) {
      // The cloud has already made the change when its answer is held back, so the service is
      // signed out with a finished edit that it hasn't heard of.
      const answer = await call();
      if (name === 'stacksUpdateStack') await late.promise;
      return answer;
    },
  });
  await run.stacks.getStacks();
  const { id } = await createStack(run, 'Secret');
  const edit = run.stacks.updateStackData({ type: 'nsId', id }, [update('name_update', 'More')]);
  const hasSent = () => run.calls.some(([name]) => name === 'stacksUpdateStack');
  // Signing out before the request is sent would test something else: an edit that never left.
  await vi.waitFor(() => expect(hasSent()).toBe(true), patiently);
  run.signOut();
  await vi.waitFor(async () => expect(await records.getAll()).toEqual({}), patiently);
  late.resolve();
  // The late answer must not make the edit reject either. Waiting for it gives the service its
  // chance to write before the records are read again.
  await edit;
  expect(await records.getAll()).toEqual({});
});

test('a new start has everything at once; what is damaged is left out', async () => {
  const records = await createRecords();
  // One entry is null, one has no namespace id and one is whole. Only the last may come back.
  await records.set('stacks', [null, { stack_data: {} }, { namespace_id: 'old', sharing_id: 'x' }]);
  await records.set('items/old', 'nonsense');
  await using run = await startStacks({
    cloud,
    records,
    // With each call failing, whatever is shown has to come from the records.
    intercept: async () => {
      throw new Error('offline');
    },
  });
  expect(await run.stacks.getStacks()).toEqual([{ namespace_id: 'old', sharing_id: 'x' }]);
  // The broken items of old are dropped with their key, not shown as an empty list.
  expect(await run.stacks.listAllStackItemsFromCache()).toEqual({});
});

/** The same ones in each run. */
function randomNumbers(seed: number): () => number {
  let state = seed;
  return () => {
    // The product stays below 2 ** 53, so the remainder is exact. From seed 7 the first state is 7
    // * 48271 = 337897. A seed of 0 would give 0 for ever.
    state = (state * 48_271) % 2_147_483_647;
    return state / 2_147_483_647;
  };
}
