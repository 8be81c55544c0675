import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { type Cloud, startCloud } from '#cloud/start-cloud.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { callAs, createRecords, email, startStacks } from './testing/start-stacks.ts';

const patiently = { timeout: 30_000 };
const update = (tag: string, value: string) => ({ field: { '.tag': tag, [tag]: value } });
const away = { kind: 'refuse', status: 503, tag: 'away' } as const;
const routes = ['stacksUpdateStack', 'stacksUpdateStackItem', 'stacksV2UpdateStackItem'] as const;

let cloud: Cloud;
beforeAll(async () => {
  cloud = await startCloud();
  Object.assign(buildSettings, { resendDelayMs: 20, longestResendDelayMs: 100 });
});
afterAll(() => cloud.close());

test('what is written without the cloud stays, survives the end, and is sent in its order', async () => {
  // The run ends as when the application does: nobody signs out.
  const keep = async () => ({ ...(await createRecords()), clear: async () => {} });
  const [records, edits] = [await keep(), await keep()];
  const elsewhere = await callAs(cloud, email);
  let id = '';
  let shareId = '';
  const nameOf = async () => {
    const { stacks = [] } = await elsewhere('stacksQueryStacks', {
      fields: { all: true },
      namespace_ids: [id],
    });
    return stacks[0]?.stack_data;
  };
  {
    await using run = await startStacks({ cloud, records, edits });
    const { stacks } = run;
    ({ namespace_id: id = '', sharing_id: shareId = '' } = await stacks.createStack({ name: 'A' }));
    const target = { type: 'nsId', id } as const;
    const link = { url: 'https://example.com/a', metadata_title: 'a', sort_key: 'a1' };
    const { api_file_id = '' } = await stacks.createStackItem(target, link);
    for (const route of routes) await cloud.control.setFault(route, away);

    const { stack } = await stacks.updateStackData(target, [update('name_update', 'B')]);
    expect(stack.stack_data?.name).toBe('B');
    await stacks.updateSharedStack({ stackId: shareId, updates: [update('name_update', 'C')] });
    const item = { api_file_id, custom_name: 'Mine' };
    await stacks.updateStackItemsV2({ stackId: shareId, updates: [item] });
    // The cloud still answers with the former texts.
    const shown = await stacks.previewStack(shareId, { refresh: true });
    expect(shown.stack.stack_data?.name).toBe('C');
    expect(shown.items[0]?.custom_name).toBe('Mine');
    expect(await stacks.sendUnsent()).toBe(3);
  }
  await cloud.control.clearFaults();
  await using later = await startStacks({ cloud, records, edits });
  expect(await later.stacks.sendUnsent()).toBe(0);
  await vi.waitFor(async () => expect((await nameOf())?.name).toBe('C'), patiently);
  const { items } = await later.stacks.previewStack(shareId, { refresh: true });
  expect(items[0]?.custom_name).toBe('Mine');
});

test('what the cloud refuses is taken back', async () => {
  await using run = await startStacks({ cloud });
  const { stacks } = run;
  const { namespace_id: id = '' } = await stacks.createStack({ name: 'A' });
  await cloud.control.setFault('stacksUpdateStack', { kind: 'refuse', status: 403, tag: 'no' });
  const edit = stacks.updateStackData({ type: 'nsId', id }, [update('name_update', 'B')]);
  await expect(edit).rejects.toMatchObject({ status: 403 });
  await cloud.control.clearFaults();
  const [stack] = (await stacks.getStacks()).filter(({ namespace_id }) => namespace_id === id);
  expect(stack?.stack_data?.name).toBe('A');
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
    const { id = '' } = await stacks.createStackSection({ stackId: shareId, section: first });
    expect(id).not.toBe('ours');

    const creations = ['stacksV2CreateSection', 'stacksCreateStack'] as const;
    // The cloud does it, and its answer is lost.
    for (const route of creations) {
      await cloud.control.setFault(route, { ...away, afterStoring: true, times: 1 });
    }
    await cloud.control.setFault('stacksV2UpdateSection', away);
    await cloud.control.setFault('stacksQueryStacks', away);
    await cloud.control.setFault('stacksV2GetStack', away);
    await cloud.control.setFault('stacksUpdateStack', away);
    const renamed = { id, title: 'Prices' };
    expect(await stacks.updateStackSection({ stackId: shareId, section: renamed })).toEqual(
      renamed,
    );
    const second = { id: 'ours too', title: 'Section 3', sort_key: 'b2' };
    expect(await stacks.createStackSection({ stackId: shareId, section: second })).toEqual(second);
    await stacks.updateStackSection({ stackId: shareId, section: { ...second, title: 'People' } });

    const target = { type: 'requestId', id: crypto.randomUUID() } as const;
    const made = await stacks.updateStackData(target, [update('name_update', 'Offline')]);
    expect(made.stack).toEqual({ stack_data: { name: 'Offline', description: '' } });
    await stacks.updateStackData(target, [update('description_update', 'Written on the train')]);
    // Another one may have the same name.
    const other = { type: 'requestId', id: crypto.randomUUID() } as const;
    await stacks.updateStackData(other, [update('name_update', 'Offline')]);
    await stacks.updateStackData(other, [update('description_update', 'Written at home')]);
    expect(run.events.at(-1)).toMatchObject({
      stack: { stack_data: { name: 'Offline', description: 'Written at home' } },
    });
  }
  await cloud.control.clearFaults();
  await using later = await startStacks({ cloud, records, edits });
  await vi.waitFor(async () => expect(await later.stacks.sendUnsent()).toBe(0), patiently);
  const { stacks = [] } = await elsewhere('stacksQueryStacks', { fields: { all: true } });
  const offline = stacks.filter(({ stack_data }) => stack_data?.name === 'Offline');
  expect(offline.map(({ stack_data }) => stack_data?.description).toSorted()).toEqual([
    'Written at home',
    'Written on the train',
  ]);
  const { stack } = await elsewhere('stacksV2GetStack', { stack_id: shareId });
  const titles = stack?.stack_data?.section_data?.sections?.map(({ title }) => title);
  expect(titles).toEqual(['', 'Prices', 'People']);

  // A page may know it by its first id for a while.
  const id = await later.stacks.getSectionId('ours too');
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
  run.signOut('auto--invalid_grant');
  await vi.waitFor(async () => expect(await stacks.sendUnsent()).toBe(0), patiently);
  await cloud.control.clearFaults();
  await run.leftWork.giveBack('maya');
  await vi.waitFor(async () => {
    const { stacks: found = [] } = await run.elsewhere('stacksQueryStacks', {
      fields: { all: true },
      namespace_ids: [id],
    });
    expect(found[0]?.stack_data?.name).toBe('Kept');
  }, patiently);
});
