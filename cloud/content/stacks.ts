/*
 * Keeps collections of links in the cloud's record store, where a `StoredStack` holds a stack next
 * to its items. `prepare` fills an empty store with one stack for each project. The routes then
 * read through `all` and `find`, and what they create or change goes back through `save`, which
 * also stamps the time of the change. Stacks leave through `describe`, which adds the item count.
 * Units differ by field: seconds for changes, milliseconds for creation and pinning, microseconds
 * for the hlc.
 */
import { randomUUID } from 'node:crypto';
import type { Hlc, Stack, StackItem, StackZeltData } from '#api/records/stack.ts';
import { CloudError } from '../cloud-error.ts';
import type { CloudPart } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import { projects } from '../workspace/projects.ts';

interface StoredStack {
  stack: Stack;
  items: StackItem[];
}

/** Collections of links. The team's own are there from the start; everyone sees all of them. */
export const stacks: CloudPart = {
  prepare(store) {
    const records = store.records<StoredStack>('stack');
    // A store that already has stacks is left as it is, so preparing it again neither doubles nor
    // resets them.
    if (records.list().length > 0) return;
    for (const [index, project] of projects.entries()) {
      const slug = project.channel;
      const links = [
        { name: `${project.name}: plan`, url: `https://notes.example/${slug}/plan` },
        { name: `Notes: ${project.meeting}`, url: `https://notes.example/${slug}/notes` },
        { name: project.link[0], url: project.link[1] },
      ];
      const data = { name: project.name, description: project.goal, color_index: index };
      const stored = createStack(slug, data);
      stored.items = links.map((link) => createItem(link));
      // Goes past `save`, which needs a request's context. The key must equal the `namespace_id`,
      // since `save` later writes under that.
      records.put(slug, stored);
    }
  },

  routes: {
    stacksCreateStack({ stack_data }, context) {
      const stored = createStack(randomUUID(), stack_data);
      save(context, stored);
      return { stack: describe(stored), hlc: now() };
    },
    stacksListStacks: (_, context) => ({ stacks: all(context).map(describe) }),
    stacksV2ListStacks({ count, sort_by, sort_direction }, context) {
      // `map` makes a new array of new objects, so sorting and reversing in place leave the store
      // alone.
      const found = all(context).map(describe);
      if (sort_by?.['.tag'] === 'sort_alphabetical') {
        found.sort((one, other) => nameOf(one).localeCompare(nameOf(other)));
      }
      // Turns round whatever order there is by then: Z to A after an alphabetical sort, otherwise
      // the reverse of what `all` gives.
      if (sort_direction?.['.tag'] === 'sort_desc') found.reverse();
      return { stacks: found.slice(0, count), cursor: '', has_more: found.length > count };
    },
    stacksQueryStacks({ namespace_ids }, context) {
      // Ids that match no stack are passed over, where `find` would throw. The answer keeps the
      // order of `all`, not that of the ids.
      const found = all(context).filter(({ stack }) =>
        namespace_ids.includes(stack.namespace_id ?? ''),
      );
      const zelt_data: StackZeltData = {};
      return { stacks: found.map(describe), zelt_data };
    },
    stacksListStackItems: ({ namespace_id }, context) => ({
      items: find(context, namespace_id).items,
    }),
    stacksPreviewPublicStack({ sharing_id }, context) {
      // Works because `createStack` uses the record's key as the sharing id too.
      const stored = find(context, String(sharing_id));
      return { stack: describe(stored), items: stored.items };
    },
    stacksCreateNativeStackItem({ parent_ns_id, data }, context) {
      const stored = find(context, parent_ns_id);
      // `data` is spread last, so a name of its own would win. An empty title stays empty: `??`
      // falls back to the URL only for null or undefined.
      const item = createItem({ name: data.metadata_title ?? data.url, ...data });
      stored.items.push(item);
      save(context, stored);
      return {
        api_file_id: item.api_file_id ?? '',
        hlc: now(),
        last_modified_time_utc_sec: item.last_modified_time_utc_sec ?? 0,
        latest_cache_id: '',
      };
    },
    stacksDeleteStacks(argument, context) {
      const ids = 'stack_ids' in argument ? argument.stack_ids : argument.namespace_ids;
      for (const id of ids) context.store.records<StoredStack>('stack').delete(id);
      return {};
    },
    stacksPinStack({ is_pinned, sort_key, ...reference }, context) {
      const id = 'stack_id' in reference ? reference.stack_id : reference.namespace_id;
      const stored = find(context, id);
      // Replaces the whole of `user_data`, so pinning again without a sort key drops the earlier
      // one.
      stored.stack.user_data = {
        is_pinned,
        pinned_ms: Date.now(),
        ...(sort_key && { pinned_sort_key: sort_key }),
      };
      save(context, stored);
      return { hlc: now() };
    },
    stacksV2ListStackMembers({ stack_id }, context) {
      const { stack } = find(context, stack_id);
      const { name } = context.team;
      return {
        members: [
          {
            subject: { '.tag': 'group', group_id: context.team.id, display_name: name },
            permission: { '.tag': 'write' },
          },
        ],
        shared_link: {
          url: `${context.origin}/stacks/${stack.sharing_id}`,
          access_level: { '.tag': 'team' },
        },
        next_cursor: '',
      };
    },
  },
};

function all({ store }: RequestContext): StoredStack[] {
  return store
    .records<StoredStack>('stack')
    .list()
    .map(({ value }) => value)
    .reverse();
}

function find({ store }: RequestContext, id: string): StoredStack {
  const record = store.records<StoredStack>('stack').get(id);
  if (!record) throw new CloudError('stack_not_found');
  return record.value;
}

function save({ store }: RequestContext, stored: StoredStack): void {
  stored.stack.last_modified_time_utc_sec = seconds();
  store.records<StoredStack>('stack').put(stored.stack.namespace_id ?? '', stored);
}

/** One id addresses it in the older routes and in the newer ones. */
function createStack(id: string, data: Stack['stack_data']): StoredStack {
  // `data` comes after the default, so "manual" holds only where the caller names no creation
  // type.
  return {
    stack: {
      namespace_id: id,
      sharing_id: id,
      permission: { '.tag': 'owner' },
      stack_data: { creation_type: { '.tag': 'manual' }, ...data },
      created_time_utc_ms: Date.now(),
      last_modified_time_utc_sec: seconds(),
      max_hlc_micros: now().unix_micros,
    },
    items: [],
  };
}

/**
 * `fields` is spread last and can override the new id and time.
 */
function createItem(fields: Omit<StackItem, '.tag'>): StackItem {
  return {
    '.tag': 'shortcut',
    api_file_id: randomUUID(),
    last_modified_time_utc_sec: seconds(),
    ...fields,
  };
}

/**
 * Counted anew for each answer, so the number can't drift from the items. The stored stack is
 * copied, not changed.
 */
function describe({ stack, items }: StoredStack): Stack {
  return { ...stack, item_count: { count: items.length } };
}

function nameOf({ stack_data }: Stack): string {
  return stack_data?.name ?? '';
}

/**
 * The clock's step is still a millisecond: 1700000000123 ms becomes 1700000000123000, and two
 * calls within one millisecond get the same value.
 */
function now(): Hlc {
  return { unix_micros: Date.now() * 1000 };
}

function seconds(): number {
  return Math.floor(Date.now() / 1000);
}
