/*
 * Answers the requests that list, add, change and delete the items of a stack. Each handler opens
 * the stack through a StackDesk with the permission it needs, and the writing ones do their work
 * in the callback of desk.change, on the items of the record they are handed there. Adding and
 * deleting share one helper each, and the handlers differ mainly in how they name their fields and
 * report refused items.
 */
import type { StackItem } from '#api/records/stack.ts';
import type { NewStackItem } from '#api/routes/stacks.ts';
import { CloudError, checkArgument } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import { StackDesk } from './stack-desk.ts';
import { stackIdOfItem } from './stack-items.ts';

/** The links in a stack. */
export const itemRoutes: RouteHandlers = {
  stacksListStackItems({ namespace_id }, context) {
    const desk = new StackDesk(context);
    return { items: desk.items(desk.open(namespace_id, 'read')).list() };
  },

  stacksCreateNativeStackItem({ parent_ns_id, data }, context) {
    const desk = new StackDesk(context);
    // The single item goes through the same path as a batch, and its refusal becomes an error only
    // here.
    const [result] = addItems(desk, parent_ns_id, [data]);
    if (result?.['.tag'] !== 'created') throw new CloudError(result?.reason ?? 'not_a_link');
    const { api_file_id, last_modified_time_utc_sec, latest_cache_id, hlc_micros } = result.item;
    const hlc = { unix_micros: hlc_micros ?? 0 };
    return { api_file_id, last_modified_time_utc_sec, latest_cache_id, hlc };
  },

  stacksCreateNativeStackItemBatch({ parent_ns_id, item_list }, context) {
    // The file name is just the default title: a metadata_title in data comes later in the spread
    // and wins.
    const items = item_list.map(({ filename, data }) => ({ metadata_title: filename, ...data }));
    // Results stand in the order of item_list, which is how a caller tells which item was refused.
    return {
      item_results: addItems(new StackDesk(context), parent_ns_id, items).map((result) => ({
        response:
          result['.tag'] === 'created'
            ? { '.tag': 'create_item_response', api_file_id: result.item.api_file_id }
            : { '.tag': 'create_item_error' },
      })),
    };
  },

  stacksCreateKqzStackItemBatchAsync({ parent_ns_id, item_list }, context) {
    const items = item_list.map(({ filename, data }) => ({ metadata_title: filename, ...data }));
    const results = addItems(new StackDesk(context), parent_ns_id, items);
    // This route has no way to tell of a refused item: callers list the items to see which are there.
    if (results.some((result) => result['.tag'] === 'refused')) {
      throw new CloudError('some_items_refused');
    }
    return {};
  },

  stacksV2CreateStackItem: ({ stack_id, items }, context) => ({
    results: addItems(new StackDesk(context), stack_id, items),
  }),

  stacksUpdateStackItem(change, context) {
    // The flag is on unless the caller turns it off. It goes both to the change of the stack and
    // to that of the item, so that the two agree.
    const { file_id, stack_data_updates, update_last_modified_time: touches = true } = change;
    const desk = new StackDesk(context);
    // The request names no stack, so its id is derived from the item's.
    const stack = desk.open(stackIdOfItem(file_id), 'write');
    const editor = context.user.email;
    desk.change(stack, {
      touches,
      work: (changed) =>
        desk.items(changed).change(file_id, stack_data_updates, { touches, editor }),
    });
    return {};
  },

  stacksUpdateStackItemBatch({ sharing_id, item_updates }, context) {
    checkArgument(Array.isArray(item_updates), 'item_updates must be a list');
    const desk = new StackDesk(context);
    const editor = context.user.email;
    // One desk.change spans the whole list, so the stack is opened and changed once, however many
    // items there are.
    desk.change(desk.open(sharing_id, 'write'), {
      work(changed) {
        const items = desk.items(changed);
        for (const { file_id, stack_data_updates } of item_updates) {
          items.change(file_id, stack_data_updates, { editor });
        }
      },
    });
    return {};
  },

  stacksV2UpdateStackItem({ stack_id, updates }, context) {
    checkArgument(Array.isArray(updates), 'updates must be a list');
    const desk = new StackDesk(context);
    const editor = context.user.email;
    // Keyed by item, so two updates of the same item give one entry in the answer, with the state
    // after the later one.
    const changedItems = new Map<string, StackItem>();
    desk.change(desk.open(stack_id, 'write'), {
      work(changed) {
        const items = desk.items(changed);
        for (const { item_id, update } of updates) {
          // Turns the short form of an update into the one that items.change takes. { '.tag':
          // 'url', url: 'x' } gets the tag "url_update" and the value "x" under that name too. If
          // no value bears the tag's name, the fields are passed on as they are.
          const { '.tag': name, ...value } = update ?? {};
          const tag = `${name}_update`;
          const field = { '.tag': tag, ...value, ...(name in value && { [tag]: value[name] }) };
          changedItems.set(item_id, items.change(item_id, [{ item_field: field }], { editor }));
        }
      },
    });
    return { items: [...changedItems.values()] };
  },

  stacksDeleteStackItemBatch({ sharing_id, file_ids }, context) {
    deleteItems(new StackDesk(context), sharing_id, file_ids);
    return {};
  },

  stacksV2DeleteStackItem({ stack_id, item_ids }, context) {
    deleteItems(new StackDesk(context), stack_id, item_ids);
    return {};
  },
};

/**
 * Adds what is acceptable and reports on each item, in the order given. A refused item doesn't
 * stop those after it.
 */
function addItems(desk: StackDesk, stackId: string, newItems: readonly NewStackItem[]) {
  checkArgument(Array.isArray(newItems), 'The items must be a list');
  const stack = desk.open(stackId, 'write');
  // Filled from within the callback, since desk.change itself gives back the stack. This relies on
  // the callback having run by the time desk.change returns.
  let results: ReturnType<typeof add>[] = [];
  desk.change(stack, {
    work(changed) {
      const items = desk.items(changed);
      results = newItems.map((fields) => add(items, fields, desk.userAsPerson));
    },
  });
  return results;
}

/**
 * Asks for a reason to refuse before adding, so that a bad item becomes a result and not an
 * exception that would end the batch. The literal tags let callers tell the two shapes apart.
 */
function add(
  items: ReturnType<StackDesk['items']>,
  fields: NewStackItem,
  creator: StackDesk['userAsPerson'],
) {
  const reason = items.refusalOf(fields);
  if (reason) return { '.tag': 'refused' as const, reason };
  return { '.tag': 'created' as const, item: items.add(fields, creator) };
}

/** It is no mistake to name items that are gone already: the caller has what they want. */
function deleteItems(desk: StackDesk, stackId: string, ids: readonly string[]): void {
  checkArgument(Array.isArray(ids), 'The ids must be a list');
  desk.change(desk.open(stackId, 'write'), {
    work(changed) {
      for (const id of ids) desk.items(changed).delete(id);
    },
  });
}
