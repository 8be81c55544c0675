/*
 * Checks that pending additions and deletions hold their ground over whatever list arrives. Each
 * test registers changes with `PendingItems`, then feeds it lists either through `applyTo`, which
 * only lays the changes over them, or through `takeServiceItems`, which can also settle them. The
 * results are compared by ids, count and row key, and an empty `PendingItems` at the end shows
 * that nothing is left waiting.
 */
import { expect, test } from 'vitest';
import type { StackItem } from '#api/records/stack.ts';
import { newTemporaryId } from '../temporary-ids.ts';
import { type DetailItem, itemCountOf, rowKeyOf, type StackDetail } from './detail-entry.ts';
import { PendingItems } from './pending-items.ts';
import { takeServiceItems } from './service-items.ts';

/**
 * The sort key follows the id, so items with one-digit ids sort in the order of their ids.
 */
const item = (id: string, rest: Partial<StackItem> = {}): StackItem => ({
  '.tag': 'shortcut',
  api_file_id: id,
  url: `https://example.com/${id}`,
  sort_key: `a${id}`,
  ...rest,
});
const detailOf = (...items: DetailItem[]): StackDetail => ({
  stack: { namespace_id: 'n', item_count: { count: items.length } },
  items,
});
const idsOf = (detail: StackDetail | undefined) =>
  detail?.items.map(({ api_file_id }) => api_file_id).join(' ');
const shown = (detail: StackDetail | undefined) => [idsOf(detail), itemCountOf(detail?.stack)];

test('an item that two deletions hide returns when both have failed', () => {
  const pending = new PendingItems();
  const all = detailOf(item('1'), item('2'), item('3'));
  const first = pending.beginDelete(all, ['1', '2']);
  const hidden = pending.applyTo(all);
  expect(shown(hidden)).toEqual(['3', 1]);
  // Item 2 is hidden already, so this only adds a second owner to its entry, and the count stays
  // 1.
  const second = pending.beginDelete(hidden, ['2']);
  expect(shown(pending.applyTo(all))).toEqual(['3', 1]);
  const afterFirst = first.rollback(hidden);
  // Item 1 returns at index 0 and the count grows from 1 to 2. Item 2 is still held by the second
  // deletion.
  expect(shown(afterFirst)).toEqual(['1 3', 2]);
  expect(shown(second.rollback(afterFirst))).toEqual(['1 2 3', 3]);
  expect(pending.applyTo(all)).toBe(all);
});

test('a deleted item stays away until the cloud has forgotten it, and the count is the cloud’s', () => {
  const pending = new PendingItems();
  const all = detailOf(item('1'), item('2'));
  const [first, second] = [pending.beginDelete(all, ['1']), pending.beginDelete(all, ['1'])];
  first.confirm();
  // One success is enough: the entry is done, so the failure of the other deletion brings nothing
  // back.
  expect(idsOf(second.rollback(pending.applyTo(all)))).toBe('2');
  // An answer from before the deletion, and a count that somebody else has changed.
  expect(idsOf(takeServiceItems(all, all.items, pending))).toBe('2');
  // With no deletion under way the count is left as it came, so 7 stays although one row is
  // hidden.
  expect(shown(pending.applyTo({ ...all, stack: { item_count: { count: 7 } } }))).toEqual(['2', 7]);
  // The first list without item 1 ends its entry.
  takeServiceItems(all, [item('2')], pending);
  expect(pending.isEmpty).toBe(true);
});

test('a link that is being added shows once, whichever answer comes first', () => {
  const url = 'https://example.com/same';
  const older = item('1', { url });
  const row = item(newTemporaryId(), { url, sort_key: 'a5', metadata_title: 'Typed' });
  const begin = (baselineComplete: boolean) => {
    const pending = new PendingItems();
    const added = { optimisticItems: [row], existingItems: [older], baselineComplete };
    pending.registerAdds(added);
    return { pending, detail: pending.applyTo(detailOf(older)) };
  };
  const { pending, detail } = begin(true);
  // The older item has the same link but was there before the addition, so both show.
  expect(detail.items).toEqual([older, row]);
  const made = item('2', { url, sort_key: 'a5' });
  // `applyTo` can't tell that item 2 is the finished row, so it hides item 2 and keeps the
  // temporary one.
  expect(idsOf(pending.applyTo(detailOf(older, made)))).toBe(`1 ${row.api_file_id}`);
  // Item 2 is the only new item with this link and the baseline was complete, so it takes over the
  // row, with the typed title and the old row key.
  const merged = takeServiceItems(detail, [older, made], pending);
  expect(idsOf(merged)).toBe('1 2');
  expect(merged.items[1]).toMatchObject({ metadata_title: 'Typed' });
  expect(rowKeyOf(merged.items[1] ?? row)).toBe(row.api_file_id);
  expect(pending.isEmpty).toBe(true);

  // With more pages to come, an item of the same link may be an older one.
  const unsure = begin(false);
  const waiting = takeServiceItems(unsure.detail, [older, made], unsure.pending);
  expect(idsOf(waiting)).toBe(`1 ${row.api_file_id}`);
  // The answer ties the row to id 2, so the next list is matched by id and no longer by link.
  const answered = unsure.pending.takeServerItem(row, '2', made);
  expect(rowKeyOf(answered)).toBe(row.api_file_id);
  expect(idsOf(takeServiceItems(waiting, [older, made], unsure.pending))).toBe('1 2');
});

test('a link that waits for the cloud stays over lists that lack it, until it is made or given up', () => {
  const url = 'https://example.com/kept';
  const pending = new PendingItems();
  const [kept, refused] = [item(newTemporaryId(), { url }), item(newTemporaryId())];
  const tell = (detail: StackDetail, ...items: StackItem[]) => {
    // `followKept` has to come first: it drops what the service has given up, which would
    // otherwise be appended again as a missing row.
    pending.followKept(items);
    return takeServiceItems(detail, items, pending);
  };
  const shown = tell(detailOf(), kept, item('1'), refused);
  expect(idsOf(shown)).toBe(`${kept.api_file_id} 1 ${refused.api_file_id}`);
  // The cloud's own list.
  const listed = takeServiceItems(shown, [item('1')], pending);
  expect(idsOf(listed)).toBe(`1 ${kept.api_file_id} ${refused.api_file_id}`);
  // The kept link is matched by its address to item 2. The refused one is neither listed nor
  // matched, so it goes.
  const made = tell(listed, item('1'), item('2', { url }));
  expect(idsOf(made)).toBe('1 2');
  expect(rowKeyOf(made.items[1] ?? kept)).toBe(kept.api_file_id);
  expect(pending.isEmpty).toBe(true);
});

test('an item that was deleted while it was made goes for good', () => {
  const pending = new PendingItems();
  const row = item(newTemporaryId());
  pending.registerAdds({ optimisticItems: [row], existingItems: [], baselineComplete: true });
  const detail = pending.applyTo(detailOf());
  const deletion = pending.beginDelete(detail, [row.api_file_id ?? '']);
  // The deletion knows only the temporary id. This adds id 2 to its entry, without which item 2
  // would show up below.
  pending.takeServerItem(row, '2', item('2'));
  expect(idsOf(pending.applyTo(detailOf(item('2'))))).toBe('');
  // The rollback still goes by the temporary id, but what comes back is the item under its new id.
  expect(idsOf(deletion.rollback(detailOf()))).toBe('2');
});

test('the service’s list changes only the rows that differ', () => {
  const detail = detailOf(item('1'), item('2'));
  const pending = new PendingItems();
  const same = takeServiceItems(detail, [item('1'), item('2')], pending);
  expect(same).toBe(detail);
  const renamed = [item('1'), item('2', { custom_name: 'New' }), item('3')];
  const changed = takeServiceItems(detail, renamed, pending);
  // An equal item keeps its old object, even though the list brought a new one.
  expect(changed.items[0]).toBe(detail.items[0]);
  expect(idsOf(changed)).toBe('1 2 3');
  // The rest comes with its pages.
  const paged = takeServiceItems({ ...detail, nextCursor: '2' }, renamed.slice(1), pending);
  // Item 1 goes because the list lacks it, and item 2 gets its new name.
  expect(paged.items).toEqual([renamed[1]]);
});
