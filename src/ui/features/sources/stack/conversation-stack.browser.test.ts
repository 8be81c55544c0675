import { getDefaultStore } from 'jotai';
import { beforeEach, expect, it } from 'vitest';
import type { StackItem } from '#api/records/stack.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { UnsentText } from '#services/unsent-texts/contract.ts';
import { sortStackItems } from '#stack-model/sort-items.ts';
import { stackOfConversation } from './conversation-stack.ts';

const main = startTestProcess();
const created: string[] = [];
const added: [namespaceId: string, urls: string[]][] = [];
const items = new Map<string, StackItem[]>();
/** Of new stacks, by the ids that they had before. */
const givenIds = new Map<string, string>();
/** On the disk, by their names. */
const records = new Map<string, UnsentText>();
/**
 * The keys on disk at the moment a stack was requested, which shows whether the record was written
 * first.
 */
let recordsAtCreation: string[] = [];
let isRefusing = false;
let isDeleted = false;
main.provide('stacks', {
  async createStack({ name }, temporaryId = '') {
    created.push(name);
    recordsAtCreation = [...records.keys()];
    givenIds.set(temporaryId, `ns-${name}`);
    return { namespace_id: `ns-${name}` } as never;
  },
  getStacks: async () =>
    isDeleted ? [] : created.map((name) => ({ namespace_id: `ns-${name}` }) as never),
  listStackItems: async (namespaceId) => ({ items: items.get(namespaceId) ?? [] }),
  async createStackItemsBatch(id, links) {
    // Links may be sent under the temporary id while the stack is still being made; they are filed
    // under the final one.
    const namespaceId = givenIds.get(id) ?? id;
    if (!isRefusing) items.set(namespaceId, [...(items.get(namespaceId) ?? []), ...links] as never);
    const tag = isRefusing ? 'create_item_error' : 'create_item_response';
    if (!isRefusing) added.push([namespaceId, links.map(({ url }) => url)]);
    return { item_results: links.map(() => ({ response: { '.tag': tag } })) };
  },
});

main.provide('unsent-texts', {
  findTexts: async (beginning) =>
    [...records].flatMap(([fieldId, text]) =>
      fieldId.startsWith(beginning) ? { fieldId, ...text } : [],
    ),
  // An empty written text deletes the record.
  keepText: async (fieldId, text) =>
    void (text.written ? records.set(fieldId, text) : records.delete(fieldId)),
});

beforeEach(() => {
  created.length = 0;
  added.length = 0;
  items.clear();
  isRefusing = false;
  isDeleted = false;
  records.clear();
});

const link = (name: string) => [{ url: `https://${name}.example/` }];
const stateOf = (id: string) => getDefaultStore().get(stackOfConversation(id).stateAtom);

it('the answers of a conversation share one stack, which others never get', async () => {
  const one = stackOfConversation('one');
  const other = stackOfConversation('other');
  // Within "one" the second save waits for the first and finds its stack. "other" runs alongside,
  // so the order between the two is open and the lists are sorted before comparing.
  const outcomes = await Promise.all([
    one.save('a', link('a'), 'One'),
    one.save('b', link('b'), 'One'),
    other.save('c', link('c'), 'Other'),
  ]);
  expect(outcomes.map(({ isNewStack }) => isNewStack)).toEqual([true, false, true]);
  expect(created.toSorted()).toEqual(['One', 'Other']);
  expect(added.toSorted()).toEqual([
    ['ns-One', ['https://a.example/']],
    ['ns-One', ['https://b.example/']],
    ['ns-Other', ['https://c.example/']],
  ]);
  expect(stateOf('one')).toMatchObject({ savedIds: ['a', 'b'], savingIds: [] });
});

it('refused links can be added again, to the stack that was made for them', async () => {
  const { save } = stackOfConversation('refused');
  isRefusing = true;
  await expect(save('a', link('a'), 'Late')).rejects.toThrow('create_item_error');
  expect(stateOf('refused')).toMatchObject({ savedIds: [], savingIds: [] });
  isRefusing = false;
  // Only the links failed the first time. The stack had been made and stayed the target, so
  // created still has one name.
  await save('a', link('a'), 'Late');
  expect(created).toEqual(['Late']);
  expect(stateOf('refused').savedIds).toEqual(['a']);
});

it('a stack that is gone when it refuses makes room for another one', async () => {
  const { save } = stackOfConversation('gone');
  await save('a', link('a'), 'Old');
  isRefusing = true;
  isDeleted = true;
  // The refusal makes the code look for the stack among the user's. The next save waits for that
  // check, so it already starts without a target.
  await expect(save('b', link('b'), 'New')).rejects.toThrow('create_item_error');
  isRefusing = false;
  await save('b', link('b'), 'New');
  expect(created).toEqual(['Old', 'New']);
});

it('sources stand in the stack in the order of the answer, each once', async () => {
  const { save } = stackOfConversation('order');
  await save('a', [...link('b'), ...link('a')], 'Order');
  await save('b', [...link('a'), ...link('c')], 'Order');
  await save('c', link('b'), 'Order');
  // The first answer adds b and a, the second only c, and the third has nothing new and sends no
  // request.
  expect(added.map(([, urls]) => urls.length)).toEqual([2, 1]);
  // Reversed first, so the right order can only come from the sort keys.
  const sorted = sortStackItems([...(items.get('ns-Order') ?? [])].reverse());
  expect(sorted.map(({ url }) => url)).toEqual(
    ['b', 'a', 'c'].map((it) => `https://${it}.example/`),
  );
});

it('goes on after a crash with the stack that was being made', async () => {
  await stackOfConversation('before').save('a', link('a'), 'Made');
  const [record = ''] = recordsAtCreation;
  // A key ends with the stack id and the share id, so the first of the last two words is the stack
  // id.
  const [temporaryId = ''] = record.split(' ').slice(-2);
  expect(givenIds.get(temporaryId)).toBe('ns-Made');

  // The cloud has given it its ids since.
  records.set('chat-sources after ns-Made made', { written: '["a"]', sent: '' });
  // A conversation without state in memory, which has to pick up the record: "a" counts as saved
  // and no second stack is made.
  const { save } = stackOfConversation('after');
  const { isNewStack } = await save('b', link('b'), 'Second');
  expect([isNewStack, created]).toEqual([false, ['Made']]);
  expect(stateOf('after').savedIds).toEqual(['a', 'b']);
});
