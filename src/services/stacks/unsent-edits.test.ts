/*
 * Runs the stacks service against a local test cloud whose routes can be made to fail, and checks
 * what becomes of the user's edits. A typical test sets faults, edits through the service, ends
 * the run, clears the faults and starts a second run on the same two stores. It then compares what
 * the service shows with what the cloud has stored, read through a separate connection. One cloud
 * serves the whole file, so stacks of earlier tests are still there and lookups go by id or by a
 * name that the test can tell apart. Faults last until they are cleared, unless they carry a
 * number of times.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import type { Stack, StackItem } from '#api/records/stack.ts';
import { type Cloud, startCloud } from '#cloud/start-cloud.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { isTemporaryId, newTemporaryId, temporaryShareIdOf } from '#stack-model/temporary-ids.ts';
import { callAs, createRecords, email, startStacks } from './testing/start-stacks.ts';

/**
 * For vi.waitFor, which otherwise gives up after a second. Resending happens in the background and
 * may need several rounds.
 */
const patiently = { timeout: 30_000 };
/**
 * The value stands under the name of its own tag: update('name_update', 'B') gives { field: {
 * '.tag': 'name_update', name_update: 'B' } }.
 */
const update = (tag: string, value: string) => ({ field: { '.tag': tag, [tag]: value } });
const promoted = { '.tag': 'promoted' };
/**
 * A 503 leaves open whether the cloud did anything, so the edit is kept and tried again. The tests
 * use 403 for a refusal, which is final.
 */
const away = { kind: 'refuse', status: 503, tag: 'away' } as const;
/**
 * The routes that the edits of the first test take. Creations aren't among them.
 */
const routes = ['stacksUpdateStack', 'stacksUpdateStackItem', 'stacksV2UpdateStackItem'] as const;

/**
 * Passed to each run. A run closes only a cloud that it has started itself, so this one survives
 * their disposal.
 */
let cloud: Cloud;
beforeAll(async () => {
  cloud = await startCloud();
  // Short delays let a resend happen within a test. The settings object is shared by the process,
  // and startStacks adds its own values to it without touching these two.
  Object.assign(buildSettings, { resendDelayMs: 20, longestResendDelayMs: 100 });
});
afterAll(() => cloud.close());

test('what is written without the cloud stays, survives the end, and is sent in its order', async () => {
  // The run ends as when the application does: nobody signs out.
  const keep = async () => ({ ...(await createRecords()), clear: async () => {} });
  // Both stores are handed to two runs. Disposing a run still emits a sign-out, and because clear
  // does nothing here, the records and edits are there for the second run.
  const [records, edits] = [await keep(), await keep()];
  const elsewhere = await callAs(cloud, email);
  let id = '';
  let shareId = '';
  // Asks the cloud directly, so the answer can't come from the service's own copy. It gives all
  // the stack data, not just the name.
  const nameOf = async () => {
    const { stacks = [] } = await elsewhere('stacksQueryStacks', {
      fields: { all: true },
      namespace_ids: [id],
    });
    return stacks[0]?.stack_data;
  };
  {
    // The block bounds the first run: it is disposed at the closing brace, while the faults still
    // stand, so it can't send the edits on its way out.
    await using run = await startStacks({ cloud, records, edits });
    const { stacks } = run;
    ({ namespace_id: id = '', sharing_id: shareId = '' } = await stacks.createStack({ name: 'A' }));
    const target = { type: 'nsId', id } as const;
    const link = { url: 'https://example.com/a', metadata_title: 'a', sort_key: 'a1' };
    const { api_file_id = '' } = await stacks.createStackItem(target, link);
    // Set only now, because the stack and its item have to be in the cloud before the edits to
    // them fail.
    for (const route of routes) await cloud.control.setFault(route, away);

    // The call resolves with the new name although the cloud has answered 503: the edit is kept
    // and shown, not thrown.
    const { stack } = await stacks.updateStackData(target, [update('name_update', 'B')]);
    expect(stack.stack_data?.name).toBe('B');
    // The second rename goes by the share id, the first by the namespace id. Both have to end up
    // in one queue for the same stack, or their order would be lost.
    await stacks.updateSharedStack({ stackId: shareId, updates: [update('name_update', 'C')] });
    const item = { api_file_id, custom_name: 'Mine' };
    await stacks.updateStackItemsV2({ stackId: shareId, updates: [item] });
    // What the user works on is no mere suggestion any more.
    expect((await stacks.promoteSuggestedStack(id)).stack?.stack_data?.lifecycle).toEqual(promoted);
    // The cloud still answers with the former texts.
    const shown = await stacks.previewStack(shareId, { refresh: true });
    expect(shown.stack.stack_data?.name).toBe('C');
    expect(shown.items[0]?.custom_name).toBe('Mine');
    // Four edits wait, but only B, C and Mine are texts. The promotion adds none.
    expect(await stacks.getUnsentTexts(shareId)).toHaveLength(3);
    // Resolves with the number of edits that still wait after the try, here all four.
    expect(await stacks.sendUnsent()).toBe(4);
  }
  await cloud.control.clearFaults();
  await using later = await startStacks({ cloud, records, edits });
  // With the routes back, one call sends all that the first run had left.
  expect(await later.stacks.sendUnsent()).toBe(0);
  // C was written after B, so finding C in the cloud shows that the renames arrived in order. Sent
  // the other way round, B would remain.
  const written = { name: 'C', lifecycle: promoted };
  await vi.waitFor(async () => expect(await nameOf()).toMatchObject(written), patiently);
  const { items } = await later.stacks.previewStack(shareId, { refresh: true });
  expect(items[0]?.custom_name).toBe('Mine');
});

test('what the cloud refuses when it is back is kept for the user to copy', async () => {
  await using run = await startStacks({ cloud });
  const { stacks } = run;
  const { namespace_id: id = '' } = await stacks.createStack({ name: 'Rights' });
  // First a 503, so that the edit is kept as unsent. A 403 at once would reject the call instead,
  // as the next test shows.
  await cloud.control.setFault('stacksUpdateStack', { kind: 'refuse', status: 503, tag: 'away' });
  const target = { type: 'nsId', id } as const;
  const updates = [
    update('description_update', 'Who signs,\nand when?'),
    update('emoji_update', 'x'),
  ];
  await stacks.updateStackData(target, updates);
  await cloud.control.clearFaults();
  // The resend now meets a refusal. The user's call resolved long ago, so there is nobody left to
  // reject to, and the text has to be kept elsewhere.
  await cloud.control.setFault('stacksUpdateStack', { kind: 'refuse', status: 403, tag: 'no' });
  // A refused edit no longer waits, so the count is 0 although nothing was stored.
  expect(await stacks.sendUnsent()).toBe(0);
  // One text comes out of two updates: textOfUpdate takes names and descriptions only, so the
  // emoji isn't in it. The line break inside the description stays.
  await vi.waitFor(() => expect(run.refusedTexts).toEqual(['Who signs,\nand when?']), patiently);
  await cloud.control.clearFaults();
});

test('what the cloud refuses is taken back', async () => {
  await using run = await startStacks({ cloud });
  const { stacks } = run;
  const { namespace_id: id = '' } = await stacks.createStack({ name: 'A' });
  await cloud.control.setFault('stacksUpdateStack', { kind: 'refuse', status: 403, tag: 'no' });
  const edit = stacks.updateStackData({ type: 'nsId', id }, [update('name_update', 'B')]);
  // Here the user is still waiting for the answer, so the refusal reaches the caller as an error.
  await expect(edit).rejects.toMatchObject({ status: 403 });
  await cloud.control.setFault('stacksCreateStack', { kind: 'refuse', status: 403, tag: 'no' });
  // A target of type requestId names a stack that doesn't exist yet. Its first edit has to create
  // it, which is why the creation route is the one that refuses.
  const target = { type: 'requestId', id: newTemporaryId() } as const;
  const texts = [update('name_update', 'Refused'), update('archive_update', 'x')];
  await expect(stacks.updateStackData(target, texts)).rejects.toMatchObject({ status: 403 });
  await cloud.control.clearFaults();
  // The stack was shown as B while the call was under way. After the refusal it has to be A again.
  const [stack] = (await stacks.getStacks()).filter(({ namespace_id }) => namespace_id === id);
  expect(stack?.stack_data?.name).toBe('A');
  // The stack that was refused must not stay in the list as a leftover of showing it early.
  const names = (await stacks.getStacks()).map(({ stack_data }) => stack_data?.name);
  expect(names).not.toContain('Refused');
  expect(await stacks.sendUnsent()).toBe(0);
});

test('sections and stacks made without the cloud are there when it is back, once, with all that was written into them', async () => {
  const keep = async () => ({ ...(await createRecords()), clear: async () => {} });
  const [records, edits] = [await keep(), await keep()];
  const elsewhere = await callAs(cloud, email);
  let shareId = '';
  {
    await using run = await startStacks({ cloud, records, edits });
    const { stacks } = run;
    ({ sharing_id: shareId = '' } = await stacks.createStack({ name: 'With sections' }));
    const first = { id: 'ours', title: 'Section 2', sort_key: 'b1' };
    // The cloud gives the section an id of its own, and the edits below use that one. The second
    // section never gets such an answer in this run, so it is edited by the id that the page
    // chose.
    const { id = '' } = await stacks.createStackSection({ stackId: shareId, section: first });
    expect(id).not.toBe('ours');

    const creations = ['stacksV2CreateSection', 'stacksCreateStack'] as const;
    // The cloud does it, and its answer is lost.
    for (const route of creations) {
      // With afterStoring the cloud keeps what was sent and still answers 503, but just once per
      // route. A plain second try would therefore succeed and leave a duplicate.
      await cloud.control.setFault(route, { ...away, afterStoring: true, times: 1 });
    }
    await cloud.control.setFault('stacksV2UpdateSection', away);
    // The reading routes fail too, so the service can't find out during this run whether the lost
    // creations exist. It has to wait instead of creating them again.
    await cloud.control.setFault('stacksQueryStacks', away);
    await cloud.control.setFault('stacksV2GetStack', away);
    await cloud.control.setFault('stacksUpdateStack', away);
    const renamed = { id, title: 'Prices' };
    expect(await stacks.updateStackSection({ stackId: shareId, section: renamed })).toEqual(
      renamed,
    );
    const second = { id: 'ours too', title: 'Section 3', sort_key: 'b2' };
    // The section comes back just as it was given, under its own id, since no answer has brought
    // another.
    expect(await stacks.createStackSection({ stackId: shareId, section: second })).toEqual(second);
    await stacks.updateStackSection({ stackId: shareId, section: { ...second, title: 'People' } });

    const target = { type: 'requestId', id: newTemporaryId() } as const;
    // The first text creates the stack. This uses up the one lost answer: the cloud now has an
    // Offline stack that the service doesn't know of.
    const made = await stacks.updateStackData(target, [update('name_update', 'Offline')]);
    expect(made.stack.stack_data).toMatchObject({ name: 'Offline', description: '' });
    await stacks.updateStackData(target, [update('description_update', 'Written on the train')]);
    // From here on nothing is stored, so the second Offline stack exists only as an edit. The
    // later run has to find the first one and create the second.
    await cloud.control.setFault('stacksCreateStack', away);
    // Another one may have the same name.
    const other = { type: 'requestId', id: newTemporaryId() } as const;
    await stacks.updateStackData(other, [update('name_update', 'Offline')]);
    await stacks.updateStackData(other, [update('description_update', 'Written at home')]);
    // The last event shown to the window has both texts of the second stack, which means that
    // edits are laid over a stack that was never made.
    const shown = run.events.findLast(({ eventType }) => eventType === 'optimisticEdit');
    expect(shown).toMatchObject({
      stack: { stack_data: { name: 'Offline', description: 'Written at home' } },
    });
  }
  await cloud.control.clearFaults();
  await using later = await startStacks({ cloud, records, edits });
  await vi.waitFor(async () => expect(await later.stacks.sendUnsent()).toBe(0), patiently);
  const { stacks = [] } = await elsewhere('stacksQueryStacks', { fields: { all: true } });
  // Two stacks, each with its own description. Three would mean that the lost creation was
  // repeated, and one that the second wish was given the stack of the first.
  const offline = stacks.filter(({ stack_data }) => stack_data?.name === 'Offline');
  expect(offline.map(({ stack_data }) => stack_data?.description).toSorted()).toEqual([
    'Written at home',
    'Written on the train',
  ]);
  const { stack } = await elsewhere('stacksV2GetStack', { stack_id: shareId });
  // The first title, an empty one, belongs to a section that the test hasn't created. The other
  // two have their later titles, and neither section is there twice.
  const titles = stack?.stack_data?.section_data?.sections?.map(({ title }) => title);
  expect(titles).toEqual(['', 'Prices', 'People']);

  // A page may know it by its first id for a while.
  const id = await later.stacks.getSectionId('ours too');
  // Sent under the id that the page chose. The service puts the cloud's id in its place before the
  // update, and the answer carries that one.
  const section = { id: 'ours too', title: 'Everybody' };
  const renamed = await later.stacks.updateStackSection({ stackId: shareId, section });
  expect(renamed).toMatchObject({ id, title: 'Everybody' });
});

test('what the cloud had not taken when it ended the sign-in is sent at the next one', async () => {
  await using run = await startStacks({ cloud });
  const { stacks } = run;
  const { namespace_id: id = '' } = await stacks.createStack({ name: 'A' });
  await cloud.control.setFault('stacksUpdateStack', away);
  await stacks.updateStackData({ type: 'nsId', id }, [update('name_update', 'Kept')]);
  // Stands for a sign-in that the cloud has ended. The harness would otherwise sign out as if the
  // user had clicked.
  run.signOut('auto--invalid_grant');
  // The fault is still set, so 0 can't mean that the edit was sent. It shows that the new session
  // has begun, without the edits of the old one.
  await vi.waitFor(async () => expect(await stacks.sendUnsent()).toBe(0), patiently);
  await cloud.control.clearFaults();
  // The name is the owner under whom the run's LeftWork keeps things. The edits go back to the
  // session that runs now.
  await run.leftWork.giveBack('maya');
  await vi.waitFor(async () => {
    const { stacks: found = [] } = await run.elsewhere('stacksQueryStacks', {
      fields: { all: true },
      namespace_ids: [id],
    });
    expect(found[0]?.stack_data?.name).toBe('Kept');
  }, patiently);
});

test('links put into a stack without the cloud show at once, and get there once, also after the end', async () => {
  const keep = async () => ({ ...(await createRecords()), clear: async () => {} });
  const [records, edits] = [await keep(), await keep()];
  const elsewhere = await callAs(cloud, email);
  const linkTo = (name: string) => ({
    url: `https://example.com/${name}`,
    metadata_title: name,
    sort_key: `a1-${name}`,
  });
  const namesOf = (items: readonly StackItem[] = []) => items.map((item) => item.metadata_title);
  // The three routes by which links are created. Each has its own kind of edit, and all of them
  // have to survive the end of a run.
  const creations = [
    ...(['stacksV2CreateStackItem', 'stacksCreateNativeStackItemBatch'] as const),
    'stacksCreateKqzStackItemBatchAsync',
  ] as const;
  let [id, shareId] = ['', ''];
  {
    await using run = await startStacks({ cloud, records, edits });
    const { stacks } = run;
    ({ namespace_id: id = '', sharing_id: shareId = '' } = await stacks.createStack({ name: 'A' }));
    // The cloud has made the first, and its answer is lost.
    const lost = { ...away, afterStoring: true, times: 1 };
    await cloud.control.setFault('stacksV2CreateStackItem', lost);
    // Without the list of items the service can't see that the cloud has already made the first
    // link.
    await cloud.control.setFault('stacksListStackItems', away);
    await stacks.createStackItemsV2({ stackId: shareId, items: [linkTo('a')] });
    for (const route of creations) await cloud.control.setFault(route, away);
    await stacks.createStackItemsBatch(id, [linkTo('b')]);
    await stacks.createKqzStackItemsBatch(id, [linkTo('c')]);
    const section = { id: 'ours', title: 'Later', sort_key: 'b1' };
    await cloud.control.setFault('stacksV2CreateSection', away);
    await stacks.createStackSection({ stackId: shareId, section });
    // The link names its section by an id that the cloud doesn't know. It can only be sent once
    // the section has been made and has its final id.
    const inSection = { ...linkTo('d'), section_id: 'ours' };
    const [item] = await stacks.createStackItemsV2({ stackId: shareId, items: [inSection] });
    // A temporary id marks the link as one that waits. Pages can use it to change or delete the
    // link meanwhile.
    expect(isTemporaryId(item?.api_file_id)).toBe(true);
    expect(namesOf(await stacks.getStackItemsFromCache(id))).toEqual(['a', 'b', 'c', 'd']);
  }
  {
    // The faults still stand, so what this run shows can only come from the two stores.
    await using run = await startStacks({ cloud, records, edits });
    const { stacks } = run;
    expect(namesOf(await stacks.getStackItemsFromCache(id))).toEqual(['a', 'b', 'c', 'd']);
    // The user gives two up: one that the cloud has made, and one that it hasn't.
    const added = [linkTo('e')];
    const [e] = await stacks.createStackItemsV2({ stackId: shareId, items: added });
    // The list begins with a, the link whose answer was lost. It exists in the cloud, while the
    // service still knows it by its waiting edit.
    const [a] = (await stacks.getStackItemsFromCache(id)) ?? [];
    const itemIds = [a?.api_file_id ?? '', e?.api_file_id ?? ''];
    // The two need different ends: a has to be removed from the cloud, and e must not get there at
    // all.
    await stacks.deleteStackItemsV2({ stackId: shareId, itemIds });
    expect(namesOf(await stacks.getStackItemsFromCache(id))).toEqual(['b', 'c', 'd']);
    await cloud.control.clearFaults();
    // Zero means that the creations, the new section and the deletion have all been dealt with, so
    // the cloud can be compared.
    await vi.waitFor(async () => expect(await stacks.sendUnsent()).toBe(0), patiently);
  }
  const { stack, items } = await elsewhere('stacksV2GetStack', { stack_id: shareId });
  expect(namesOf(items).toSorted()).toEqual(['b', 'c', 'd']);
  // The new section is the last one. The item d must point to the id that the cloud gave it, not
  // to 'ours'.
  const later = stack?.stack_data?.section_data?.sections?.at(-1)?.id;
  expect(items?.find((one) => one.metadata_title === 'd')?.parent_section_id).toBe(later);
});

test('a link whose answer was lost is there once, also when a colleague has moved it meanwhile', async () => {
  const keep = async () => ({ ...(await createRecords()), clear: async () => {} });
  const [records, edits] = [await keep(), await keep()];
  const elsewhere = await callAs(cloud, email);
  const url = 'https://example.com/a';
  // The three links share one address, so only their sort keys tell them apart.
  const keysOf = (items: readonly StackItem[] = []) => items.map(({ sort_key }) => sort_key);
  let [id, stackId] = ['', ''];
  {
    await using run = await startStacks({ cloud, records, edits });
    const { stacks } = run;
    const stack = await stacks.createStack({ name: 'Sorted' });
    ({ namespace_id: id = '', sharing_id: stackId = '' } = stack);
    await stacks.createStackItemsV2({ stackId, items: [{ url, sort_key: 'a1' }] });
    const lost = { ...away, afterStoring: true, times: 1 };
    // Used up by the first link that follows, a2. The reading routes fail as well, which keeps the
    // service from learning that a2 was stored.
    await cloud.control.setFault('stacksV2CreateStackItem', lost);
    await cloud.control.setFault('stacksListStackItems', away);
    await cloud.control.setFault('stacksPreviewStack', away);
    // The same once more, as the user wants it. The cloud makes the first of these.
    await stacks.createStackItemsV2({ stackId, items: [{ url, sort_key: 'a2' }] });
    await stacks.createStackItemsV2({ stackId, items: [{ url, sort_key: 'a3' }] });
  }
  await cloud.control.clearFaults();
  const { items = [] } = await elsewhere('stacksV2GetStack', { stack_id: stackId });
  // The lost answer is spent by now, and yet a3 isn't in the cloud: it waits behind a2, whose fate
  // is still open.
  expect(keysOf(items)).toEqual(['a1', 'a2']);
  // Moves a2 to a9 from outside. A search for the old sort key would now find nothing, and a
  // search for the address alone could take a1 for it.
  await elsewhere('stacksUpdateStackItem', {
    file_id: items[1]?.api_file_id ?? '',
    stack_data_updates: [{ item_field: { '.tag': 'sort_key_update', sort_key_update: 'a9' } }],
  });

  await using run = await startStacks({ cloud, records, edits });
  await vi.waitFor(async () => expect(await run.stacks.sendUnsent()).toBe(0), patiently);
  const stored = await elsewhere('stacksV2GetStack', { stack_id: stackId });
  // Three links: a1 as it was, a2 at its new place a9, and a3 made once. An a2 among them would be
  // a duplicate, and a missing a3 would mean that one of the others was taken for it.
  expect(keysOf(stored.items)).toEqual(['a1', 'a3', 'a9']);
  // The second argument passes over the stored items, so this is the cloud's list as the service
  // reads it, with no waiting copy left beside it.
  const shown = (await run.stacks.listStackItems(id, true)).items;
  expect(keysOf(shown).toSorted()).toEqual(['a1', 'a3', 'a9']);
});

test('a stack whose items never came shows the links that the user has put into it, then all', async () => {
  const keep = async () => ({ ...(await createRecords()), clear: async () => {} });
  const [records, edits] = [await keep(), await keep()];
  const elsewhere = await callAs(cloud, email);
  // Made from outside, so the service has never had the items of this stack.
  const created = await elsewhere('stacksCreateStack', { stack_data: { name: 'Just shared' } });
  const { namespace_id: id = '', sharing_id: stackId = '' } = created.stack ?? {};
  const linkTo = (name: string) => ({
    url: `https://example.com/${name}`,
    metadata_title: 'Example',
    sort_key: name,
  });
  await elsewhere('stacksV2CreateStackItem', { stack_id: stackId, items: [linkTo('a1')] });
  const itemRoutes = ['stacksListStackItems', 'stacksV2CreateStackItem'] as const;
  // Listing fails along with creating. The service thus knows of the stack but can't learn that it
  // already contains a1.
  for (const route of itemRoutes) await cloud.control.setFault(route, away);
  {
    await using run = await startStacks({ cloud, records, edits });
    // Makes the stack known to the service, so that the link can be assigned to it by its share
    // id.
    await run.stacks.getStacks();
    await run.stacks.createStackItemsV2({ stackId, items: [linkTo('a2')] });
  }
  await using run = await startStacks({ cloud, records, edits });
  let titles: (string | undefined)[] = [];
  const { observeStackItems } = run.window.get('stacks');
  const following = observeStackItems().subscribe(({ namespaceId, items }) => {
    // The stream reports items of other stacks too, so they are filtered by namespace id. Sorting
    // keeps the comparison free of their order.
    if (namespaceId === id) titles = items.map((item) => item.metadata_title).toSorted();
  });
  // Just the waiting link shows, since a1 can't be listed yet. The same subscription has to bring
  // both once the cloud answers.
  await vi.waitFor(() => expect(titles).toEqual(['example.com/a2']), patiently);
  await cloud.control.clearFaults();
  await run.stacks.getStacks();
  await vi.waitFor(() => expect(titles).toEqual(['Example', 'Example']), patiently);
  following.unsubscribe();
});

test('a new stack is in the list from its first text on, and takes links and sections before the cloud has made it', async () => {
  const keep = async () => ({ ...(await createRecords()), clear: async () => {} });
  const [records, edits] = [await keep(), await keep()];
  const id = newTemporaryId();
  // Gives a list and not a single stack, so that the tests can also see duplicates and absences.
  const named = (list: readonly Stack[], name: string) =>
    list.filter(({ stack_data }) => stack_data?.name === name);
  {
    await using run = await startStacks({ cloud, records, edits });
    const { stacks } = run;
    // Loads the list before creation fails, so the new stack has to be added to a list that is
    // already known.
    await stacks.getStacks();
    await cloud.control.setFault('stacksCreateStack', away);
    const target = { type: 'requestId', id } as const;
    const { stack } = await stacks.updateStackData(target, [update('name_update', 'Waiting')]);
    // Exactly one entry, equal to what the edit returned: the list and the answer show the same
    // waiting stack.
    expect(named(await stacks.getStacks(), 'Waiting')).toEqual([stack]);
    expect(run.events.at(-1)).toMatchObject({ eventType: 'stackCreated', namespaceId: id });
    // The share id is a temporary one as well. The section, the link and the description below all
    // refer to the stack by it.
    const { sharing_id: stackId = '' } = stack;
    const section = { id: 'first', title: 'Prices', sort_key: 'b1' };
    await stacks.createStackSection({ stackId, section });
    // Stack, section and link all wait at this point, and the link depends on both others. They
    // have to be made in that order, with the ids filled in step by step.
    const link = { url: 'https://example.com/w', sort_key: 'b1-a', section_id: 'first' };
    await stacks.createStackItemsV2({ stackId, items: [link] });
    const [shown] = (await stacks.getStackItemsFromCache(id)) ?? [];
    expect(shown?.metadata_title).toBe('example.com/w');
    await stacks.updateSharedStack({ stackId, updates: [update('description_update', 'Soon')] });

    const { namespace_id: gone = '' } = await stacks.createStack({ name: 'Given up' });
    // The stack was never made, so giving it up has to withdraw its creation. Otherwise it would
    // appear in the cloud once the connection is back.
    await stacks.deleteStack(gone);
    // The cloud's list doesn't have them.
    await stacks.getStacks(true);
    expect(named(await stacks.getStacks(), 'Waiting')).toHaveLength(1);
    expect(named(await stacks.getStacks(), 'Given up')).toEqual([]);
  }
  await using run = await startStacks({ cloud, records, edits });
  const { stacks } = run;
  // Derived from the temporary id just as before, as a page would still have it after a restart.
  const shareId = temporaryShareIdOf(id);
  // A refresh can't fetch a stack that the cloud doesn't have, so the preview is put together from
  // the stored edits.
  const shown = await stacks.previewStack(shareId, { refresh: true });
  expect(shown.stack.stack_data).toMatchObject({ name: 'Waiting', description: 'Soon' });
  expect(shown.items).toMatchObject([{ url: 'https://example.com/w' }]);
  await cloud.control.clearFaults();
  await vi.waitFor(async () => expect(await stacks.sendUnsent()).toBe(0), patiently);

  // A page that was open goes on with the former ids.
  const { stack, items } = await stacks.previewStack(shareId, { refresh: true });
  expect(isTemporaryId(stack.sharing_id)).toBe(false);
  // Index 1, because the cloud's stack begins with a section that the test didn't create.
  const { id: sectionId, title } = stack.stack_data?.section_data?.sections?.[1] ?? {};
  expect(title).toBe('Prices');
  expect(items).toMatchObject([{ url: 'https://example.com/w', parent_section_id: sectionId }]);
  // Goes out under the former share id. The service replaces it with the given one, so the rename
  // reaches the stack that was made.
  await stacks.updateSharedStack({ stackId: shareId, updates: [update('name_update', 'Made')] });
  const { stacks: all = [] } = await run.elsewhere('stacksQueryStacks', { fields: { all: true } });
  expect(named(all, 'Made')).toMatchObject([{ stack_data: { description: 'Soon' } }]);
  // Nothing is left under the old name, so the rename hit the existing stack and created no second
  // one. The stack that was given up never got there.
  expect([...named(all, 'Waiting'), ...named(all, 'Given up')]).toEqual([]);
  // One entry in the service's own list too: the stack that was made has replaced the waiting one
  // and doesn't stand beside it.
  expect(named(await stacks.getStacks(), 'Made')).toHaveLength(1);
});

test('what is put into a stack while the cloud makes it gets there, also when the application ends meanwhile', async () => {
  const keep = async () => ({ ...(await createRecords()), clear: async () => {} });
  const [records, edits] = [await keep(), await keep()];
  const elsewhere = await callAs(cloud, email);
  const link = { url: 'https://example.com/source', sort_key: 'a1' };
  // Starts both calls without waiting in between, so the links refer to a stack whose creation is
  // still under way. The promises are returned in an object, as returning one alone from an async
  // function would await it.
  const add = (stacks: Awaited<ReturnType<typeof startStacks>>['stacks'], name: string) => {
    const id = newTemporaryId();
    const creating = stacks.createStack({ name }, id);
    const adding = stacks.createStackItemsBatch(id, [link]);
    return { creating, adding };
  };
  {
    await using run = await startStacks({ cloud, records, edits });
    const { creating, adding } = add(run.stacks, 'Made');
    const { namespace_id: id = '' } = await creating;
    // The batch waits for the creation and then reports success, under the id that the stack got
    // meanwhile.
    expect((await adding).item_results).toMatchObject([
      { response: { '.tag': 'create_item_response' } },
    ]);
    expect((await elsewhere('stacksListStackItems', { namespace_id: id })).items).toHaveLength(1);

    // This creation never gets an answer. Disposing the run waits for calls under way, but for a
    // second at most, so it still ends.
    await cloud.control.setFault('stacksCreateStack', { kind: 'hang' });
    // Nobody hears the end of them.
    for (const lost of Object.values(add(run.stacks, 'Interrupted'))) lost.catch(() => {});
    await vi.waitFor(
      async () => expect(Object.keys((await edits.getAll()) ?? {})).toHaveLength(2),
      patiently,
    );
  }
  await cloud.control.clearFaults();
  await using run = await startStacks({ cloud, records, edits });
  await vi.waitFor(async () => expect(await run.stacks.sendUnsent()).toBe(0), patiently);
  const { stacks = [] } = await elsewhere('stacksQueryStacks', { fields: { all: true } });
  const made = stacks.filter(({ stack_data }) => stack_data?.name === 'Interrupted');
  // The creation that was cut off is taken up by the next run and results in one stack, with its
  // link in it.
  expect(made).toHaveLength(1);
  const namespace_id = made[0]?.namespace_id ?? '';
  expect((await elsewhere('stacksListStackItems', { namespace_id })).items).toMatchObject([link]);
});

test('links and stacks that wait for the cloud can be changed, moved and pinned', async () => {
  const keep = async () => ({ ...(await createRecords()), clear: async () => {} });
  const [records, edits] = [await keep(), await keep()];
  const linkTo = (name: string) => ({
    url: `https://example.com/${name}`,
    metadata_title: name,
    sort_key: name,
  });
  // Reduces items to pairs of name and sort key, in the order of the list, to be compared with the
  // pairs below.
  const custom = (items: readonly StackItem[] = []) =>
    items.map(({ custom_name, sort_key }) => [custom_name, sort_key]);
  // Serves as the input of the edits and as the expected result. The names are in alphabetical
  // order, which the sorted comparison at the end relies on.
  const changed = [
    ['First', 'b2'],
    ['Second', 'b3'],
    ['Third', 'b4'],
    ['With a file', 'b5'],
  ];
  let id = '';
  {
    await using run = await startStacks({ cloud, records, edits });
    const { stacks } = run;
    const made = await stacks.createStack({ name: 'Made' });
    ({ namespace_id: id = '' } = made);
    // The stack Made is in the cloud already. Everything created from here on waits, so the edits
    // below have to be applied to creations that haven't been sent.
    for (const route of [
      ...(['stacksV2CreateStackItem', 'stacksCreateKqzStackItemBatchAsync'] as const),
      'stacksCreateStack',
    ] as const) {
      await cloud.control.setFault(route, away);
    }
    const links = ['a1', 'a2', 'a3', 'a4'].map(linkTo);
    const items = await stacks.createStackItemsV2({ stackId: made.sharing_id ?? '', items: links });
    // Four links go in, and the fourth is changed and then deleted. It must leave no trace in any
    // of the lists.
    const [a = '', b = '', c = '', gone = ''] = items.map(({ api_file_id }) => api_file_id);
    const editOf = (api_file_id: string, index: number) => ({
      api_file_id,
      custom_name: changed[index]?.[0] ?? '',
      sort_key: changed[index]?.[1] ?? '',
    });
    // Each of the ways on which pages change items.
    const stackId = made.sharing_id ?? '';
    // Both get the name First and the key b2. Only the deletion below keeps that pair from being
    // there twice.
    await stacks.updateStackItemsV2({ stackId, updates: [editOf(a, 0), editOf(gone, 0)] });
    await stacks.updateStackItem(id, editOf(b, 1));
    await stacks.updateStackItemsBatch(id, [editOf(c, 2)]);
    await stacks.deleteStackItemsV2({ stackId, itemIds: [gone] });
    await stacks.createKqzStackItemsBatch(id, [linkTo('a5')]);
    // The new link is the last in the list although its key a5 would sort before b2 to b4: it was
    // appended. Its edit to b5 comes next.
    const file = (await stacks.getStackItemsFromCache(id))?.at(-1)?.api_file_id ?? '';
    await stacks.updateStackItem(id, editOf(file, 3));
    expect(custom(await stacks.getStackItemsFromCache(id))).toEqual(changed);

    // One toggle pins a stack, and a second takes that back. The result should be true for the
    // first name and false for the other.
    for (const [name, times] of Object.entries({ Pinned: 1, 'Not pinned': 2 })) {
      const waiting = await stacks.createStack({ name });
      const target = { type: 'nsId', id: waiting.namespace_id ?? '' } as const;
      for (let time = 0; time < times; time += 1) await stacks.togglePinStack(target);
    }
  }
  const pinsOf = (list: readonly Stack[] = []) =>
    ['Pinned', 'Not pinned'].map(
      (name) => list.find((one) => one.stack_data?.name === name)?.user_data?.is_pinned ?? false,
    );
  await using run = await startStacks({ cloud, records, edits });
  const { stacks } = run;
  // Still without a connection, the second run rebuilds names, order and pins from its stores.
  expect(pinsOf(await stacks.getStacks())).toEqual([true, false]);
  expect(custom(await stacks.getStackItemsFromCache(id))).toEqual(changed);
  await cloud.control.clearFaults();
  // The connection breaks again between making and pinning.
  await cloud.control.setFault('stacksPinStack', away);
  // Only the pin of Pinned is left. The stacks and links have been made, and the two toggles of
  // the other stack cancel each other out, so there is nothing to send for it.
  await vi.waitFor(async () => expect(await stacks.sendUnsent()).toBe(1), patiently);
  await cloud.control.clearFaults();
  await vi.waitFor(async () => expect(await stacks.sendUnsent()).toBe(0), patiently);
  const { items } = await run.elsewhere('stacksListStackItems', { namespace_id: id });
  // Sorting compares each pair as text, such as 'First,b2' before 'Second,b3', so the order of the
  // cloud's answer doesn't matter.
  expect(custom(items).toSorted()).toEqual(changed);
  const { stacks: all } = await run.elsewhere('stacksQueryStacks', { fields: { all: true } });
  expect(pinsOf(all)).toEqual([true, false]);
});

test('items that are changed together get it all the same when somebody has just removed one of them', async () => {
  await using run = await startStacks({ cloud });
  const { stacks, elsewhere } = run;
  const { namespace_id: id = '', sharing_id: stackId = '' } = await stacks.createStack({
    name: 'Moved',
  });
  const links = ['a', 'b', 'c', 'd', 'e'].map((name) => ({
    url: `https://example.com/${name}`,
    sort_key: `a1-${name}`,
  }));
  const items = await stacks.createStackItemsV2({ stackId, items: links });
  const ids = items.map(({ api_file_id = '' }) => api_file_id);
  // Names all five items in each round, also those that are gone by then, as a page would that
  // hasn't heard of the removal.
  const moveTo = (key: string) => ids.map((api_file_id) => ({ api_file_id, sort_key: key }));
  // The three calls that change several items at once. Each gets a key of its own, so a result
  // can't be left over from the round before.
  const ways = [
    () => stacks.updateStackItemsV2({ stackId, updates: moveTo('b1') }),
    () => stacks.updateStackItemsBatch(id, moveTo('b2')),
    () => stacks.updateStackItems(id, moveTo('b3'), { useV2Api: true }),
  ];
  for (const [index, move] of ways.entries()) {
    // Removed from outside just before the move, so the service still takes the item for an
    // existing one.
    await elsewhere('stacksV2DeleteStackItem', { stack_id: stackId, item_ids: [ids[index] ?? ''] });
    await move();
    const { items: stored = [] } = await elsewhere('stacksListStackItems', { namespace_id: id });
    // Each round leaves one item fewer: four with b1, then three with b2, then two with b3. In the
    // last round that is 5 - 2 - 1 = 2. A removed item must not stop the others from moving.
    expect(stored.map(({ sort_key }) => sort_key)).toEqual(
      Array(links.length - index - 1).fill(`b${index + 1}`),
    );
  }
});
