/*
 * Answers the calls that concern whole stacks. A handler usually makes a StackDesk for its
 * request, opens the stack with the permission that the call needs, which throws if the caller
 * lacks it, and then writes and describes through that desk. Changes to the stack itself need
 * write or owner permission, while pins, visits and subscriptions go to the user's own record and
 * need only read. Longer lists are sorted in full first and then cut into pages by a cursor.
 */
import type { StackItem, StackListFilter } from '#api/records/stack.ts';
import { ownLanguage } from '../assistant/languages/language.ts';
import { checkArgument } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import { pageOf } from '../server/page-of.ts';
import { applyStackUpdate } from './apply-stack-update.ts';
import { readAutoStackJob } from './auto-stack-jobs.ts';
import { personOf, referencedStackId, StackDesk } from './stack-desk.ts';
import { compareKeys } from './stack-items.ts';
import { newStackRecord, type StackRecord, StackRecords } from './stack-record.ts';

/**
 * Goes in brackets behind the copied name: "Plans" becomes "Plans (copie)" for French, and "Plans
 * (copy)" where ownLanguage finds none.
 */
const copyWords = { fr: 'copie', ja: 'コピー' };

/** Whole stacks: listing, changing, pinning, copying, deleting. */
export const stackRoutes: RouteHandlers = {
  stacksCreateStack({ stack_data }, context) {
    // A name of nothing but spaces is refused too.
    checkArgument(stack_data.name?.trim(), 'stack_data.name is missing');
    const desk = new StackDesk(context);
    const stack = newStackRecord(context.user.accountId, stack_data);
    desk.create(stack);
    return { stack: desk.describe(stack), hlc: desk.hlcOf(stack) };
  },

  stacksListStacks(_, context) {
    const desk = new StackDesk(context);
    return { stacks: desk.list().map((stack) => desk.describe(stack)) };
  },

  stacksQueryStacks({ namespace_ids, fields }, context) {
    const desk = new StackDesk(context);
    // The short form is the default. Clients must ask for all fields to get full descriptions.
    const isLight = !('all' in fields && fields.all);
    // Ids that are unknown or closed to the caller are left out instead of failing the request: of
    // a, x and b with x unknown, a and b are answered. A stack that the user has left is still
    // found by its id.
    const stacks = namespace_ids
      ? namespace_ids.flatMap((id) => findVisible(desk, context, id) ?? [])
      : desk.list();
    return {
      stacks: stacks.map((stack) => (isLight ? desk.describeChange(stack) : desk.describe(stack))),
      zelt_data: desk.userChannel(),
    };
  },

  stacksV2ListStacks({ count, filter, sort_by, sort_direction, cursor }, context) {
    const desk = new StackDesk(context);
    // Published stacks come from the whole team, others from the user's own list. Without a
    // sort_by the filter's tag picks the order, so the pinned filter also sorts by pins.
    const found = (filter?.['.tag'] === 'published' ? desk.published() : desk.list())
      .filter((stack) => passes(stack, filter, desk, context.user.accountId))
      .sort(orderBy(sort_by?.['.tag'] ?? filter?.['.tag'], desk));
    // orderBy already sorts in the ordinary direction, so only the other one needs a reversal.
    // Names with sort_desc are turned round to run from Z to A, while sort_modified with sort_desc
    // stays as it is.
    const isReversed = sort_direction && sort_direction['.tag'] !== ordinaryDirection(sort_by);
    if (isReversed) found.reverse();
    // A count of 0 is raised to 1, so that each page gets ahead.
    const { page, next } = pageOf(found, cursor, Math.max(1, count));
    return {
      stacks: page.map((stack) => desk.describeRow(stack)),
      cursor: next,
      has_more: next !== '',
    };
  },

  stacksPreviewStack({ sharing_id }, context) {
    const desk = new StackDesk(context);
    const stack = desk.open(sharing_id, 'read');
    return { stack: desk.describe(stack), items: desk.items(stack).list() };
  },

  stacksPreviewPublicStack({ sharing_id }, context) {
    const desk = new StackDesk(context);
    const stack = desk.open(sharing_id, 'read');
    const items = desk.items(stack).list();
    // Items keep their creator as an email and a name, so the owner is compared by email.
    const owner = personOf(stack.owner).email;
    return {
      stack: desk.describe(stack),
      items: context.isSignedIn ? items : items.map((item) => withoutColleagues(item, owner)),
    };
  },

  stacksV2GetStack({ stack_id, limit }, context) {
    const desk = new StackDesk(context);
    const stack = desk.open(stack_id, 'read');
    // The empty cursor matches no item, which makes this the first page. Its next_cursor continues
    // in stacksV2ListStackItems.
    return { stack: desk.describe(stack), ...pageOfItems(desk, stack, '', limit) };
  },

  stacksV2ListStackItems({ stack_id, cursor, limit }, context) {
    const desk = new StackDesk(context);
    return pageOfItems(desk, desk.open(stack_id, 'read'), cursor, limit);
  },

  /** Takes any id that the stack has or had. */
  stacksGetCanonicalSharingId({ sharing_id }, context) {
    const stack = new StackDesk(context).open(sharing_id, 'read');
    return { canonical_sharing_id: stack.sharingId };
  },

  stacksUpdateStack({ stack_data_updates, ...reference }, context) {
    checkArgument(Array.isArray(stack_data_updates), 'stack_data_updates must be a list');
    const desk = new StackDesk(context);
    const stack = desk.open(referencedStackId(reference), 'write');
    // The updates apply in order, each to the result of the one before, and the stack is stored
    // once, after the last of them.
    const data = stack_data_updates.reduce(
      (state, update) => applyStackUpdate(state, update, context),
      stack.data,
    );
    const changed = desk.change({ ...stack, data });
    return { stack: desk.describe(changed), hlc: desk.hlcOf(changed) };
  },

  stacksDeleteStacks(argument, context) {
    const desk = new StackDesk(context);
    const ids = 'stack_ids' in argument ? argument.stack_ids : argument.namespace_ids;
    checkArgument(Array.isArray(ids), 'stack_ids must be a list');
    // All or none: look first.
    for (const stack of ids.map((id) => desk.open(id, 'owner'))) desk.delete(stack);
    return {};
  },

  stacksPinStack({ is_pinned, sort_key, ...reference }, context) {
    const desk = new StackDesk(context);
    const stack = desk.open(referencedStackId(reference), 'read');
    // Reading is enough, as this is the user's own record. The sort key is left out when none was
    // sent, because an undefined one would erase the key from an earlier pin.
    desk.changeOwn(stack, {
      isPinned: is_pinned,
      pinnedMs: Date.now(),
      ...(sort_key && { pinnedSortKey: sort_key }),
    });
    // Reads the user's record again, so the answer includes the hlc that changeOwn has just
    // stored.
    return { hlc: desk.hlcOf(stack) };
  },

  stacksUpdateSubscription({ sharing_id, is_subscribed }, context) {
    const desk = new StackDesk(context);
    desk.changeOwn(desk.open(sharing_id, 'read'), { isSubscribed: is_subscribed });
    return {};
  },

  /** Whoever comes by a link keeps the stack among their own. */
  stacksV2VisitStack({ stack_id }, context) {
    const desk = new StackDesk(context);
    // The visit puts a stack that came by a link on the user's list and moves it up in the default
    // order. Clearing hasLeft brings back one that they had left.
    desk.changeOwn(desk.open(stack_id, 'read'), { visitedMs: Date.now(), hasLeft: false });
    return {};
  },

  /** A request with the same token again copies nothing more. */
  stacksCloneStack({ namespace_id, uuid_token }, context) {
    const { store, user } = context;
    // Tokens are kept per account, so the same token from two users makes two copies.
    const jobs = store.records<string>('stack-clone', user.accountId);
    if (jobs.get(uuid_token)) return {};
    const desk = new StackDesk(context);
    const original = desk.open(namespace_id, 'read');
    // The archive data stays behind, or the copy of an archived stack would be archived from the
    // start.
    const { name, section_data, archive_data: _, ...others } = original.data;
    // With whom the original is to be shared says nothing about the copy.
    const { pending_recipients: __, super_share_config: ___, ...looks } = others;
    // Sections lose their folder sync data but keep their ids, by which the copied items find
    // their places. If there are none, newStackRecord adds the default one.
    const sections = section_data?.sections?.map(
      ({ section_folder_sync_data: _, ...section }) => section,
    );
    const language = ownLanguage(user.locale);
    const copy = newStackRecord(user.accountId, {
      ...looks,
      section_data: { sections },
      name: `${name} (${language ? copyWords[language] : 'copy'})`,
      creation_type: { '.tag': 'manual' },
      lifecycle: { '.tag': 'unset' },
    });
    // The token is stored together with the copy, and last. A link that add refuses throws before
    // either is stored, so the same token can be tried again.
    store.transaction(() => {
      const items = desk.items(copy);
      // Each item gets a new id that begins with the copy's id, and the user becomes its creator.
      for (const item of desk.items(original).list()) items.add(item, desk.userAsPerson);
      desk.create(copy);
      jobs.put(uuid_token, copy.id);
    });
    return {};
  },

  stacksCloneStatus({ uuid_token }, { store, user }) {
    const copy = store.records<string>('stack-clone', user.accountId).get(uuid_token)?.value;
    // Copying ends within the request that starts it, so there is no state in between: a token
    // without a copy counts as an error, and so does one never used.
    return { is_errored: !copy, is_done: !!copy, ...(copy && { new_namespace_id: copy }) };
  },

  stacksPublishStack(reference, context) {
    const desk = new StackDesk(context);
    const stack = desk.open(referencedStackId(reference), 'write');
    const { accountId } = context.user;
    // The new state is told, since it is what lets the whole team read the stack.
    desk.tell(desk.change({ ...stack, published: { atMs: Date.now(), accountId } }));
    return {};
  },

  stacksUnpublishStack(reference, context) {
    const desk = new StackDesk(context);
    const stack = desk.open(referencedStackId(reference), 'write');
    // Here the old record is told instead: change returns a new object, so stack is still
    // published, and those who lose it by this hear of it.
    desk.change({ ...stack, published: undefined });
    desk.tell(stack);
    return {};
  },

  stacksListPublishedContent(_, context) {
    const desk = new StackDesk(context);
    return {
      contents: desk.published().map((stack) => ({ '.tag': 'stack', ...desk.describe(stack) })),
    };
  },

  stacksGetAutoStackJobStatus: ({ job_gid }, context) => readAutoStackJob(context, job_gid),
};

/** Strangers see whose stack it is, but not who else is there. */
function withoutColleagues(
  { creator, description, ...item }: StackItem,
  owner: string | undefined,
): StackItem {
  // A note by somebody else keeps its text and loses just the email, whereas a creator other than
  // the owner is dropped entirely.
  const { creator_email, ...note } = description ?? {};
  return {
    ...item,
    ...(creator?.email === owner && { creator }),
    ...(description && { description: creator_email === owner ? description : note }),
  };
}

function findVisible(
  desk: StackDesk,
  { store }: RequestContext,
  id: string,
): StackRecord | undefined {
  // Unlike StackDesk.open this doesn't throw, and doesn't tell an unknown stack from a forbidden
  // one.
  const stack = new StackRecords(store).find(id);
  return stack && desk.access(stack) ? stack : undefined;
}

function pageOfItems(desk: StackDesk, stack: StackRecord, cursor: string | undefined, limit = 100) {
  const items = desk.items(stack).list();
  // After an item rather than at a number, or a deletion meanwhile would skip one.
  const start = items.findIndex(({ api_file_id }) => api_file_id === cursor) + 1;
  // With 250 items and a limit of 100, pages start at 0, 100 and 200. The last holds 50, and as
  // 200 + 50 reaches 250, its cursor is empty. A limit of 0 is raised to 1, or the cursor would
  // never move on.
  const page = items.slice(start, start + Math.max(1, limit));
  const isLast = start + page.length >= items.length;
  return {
    items: page,
    next_cursor: isLast ? '' : (page.at(-1)?.api_file_id ?? ''),
    total_item_count: items.length,
  };
}

function passes(
  stack: StackRecord,
  filter: StackListFilter | undefined,
  desk: StackDesk,
  accountId: string,
): boolean {
  // Archived stacks show under the archived filter and nowhere else.
  const isArchived = stack.data.archive_data?.is_archived === true;
  const lifecycle = stack.data.lifecycle?.['.tag'] ?? 'unset';
  // Comes before the filters, so a stack in another lifecycle is hidden from all of them, the
  // archived one included.
  if (lifecycle !== 'unset' && lifecycle !== 'promoted') return false;
  switch (filter?.['.tag']) {
    case 'archived':
      return isArchived;
    case 'created_by_me':
      return !isArchived && stack.owner === accountId;
    case 'shared_with_me':
      // Covers whatever on the list belongs to somebody else, including stacks kept after a visit
      // by link.
      return !isArchived && stack.owner !== accountId;
    case 'pinned':
      return !isArchived && desk.ownOf(stack).isPinned === true;
    // No filter at all and the published one both end here.
    default:
      return !isArchived;
  }
}

function orderBy(tag: string | undefined, desk: StackDesk) {
  switch (tag) {
    case 'sort_alphabetical':
      return (one: StackRecord, other: StackRecord) =>
        (one.data.name ?? '').localeCompare(other.data.name ?? '');
    case 'sort_modified':
      return (one: StackRecord, other: StackRecord) => other.modifiedMs - one.modifiedMs;
    case 'pinned':
      // As the user has put them.
      return (one: StackRecord, other: StackRecord) => {
        // A missing key counts as empty and sorts before the others. With equal keys the earlier
        // pin comes first: one pinned at 1000 stands before one at 2000.
        const [a, b] = [desk.ownOf(one), desk.ownOf(other)];
        return (
          compareKeys(a.pinnedSortKey ?? '', b.pinnedSortKey ?? '') ||
          (a.pinnedMs ?? 0) - (b.pinnedMs ?? 0)
        );
      };
    default: {
      // Stacks never visited count as 0 and come after the visited ones, and among themselves the
      // latest change goes first.
      const seen = (stack: StackRecord) => desk.ownOf(stack).visitedMs ?? 0;
      return (one: StackRecord, other: StackRecord) =>
        seen(other) - seen(one) || other.hlc - one.hlc;
    }
  }
}

/** Names run from A to Z, times from the newest. */
function ordinaryDirection(sortBy: { '.tag': string } | undefined): 'sort_asc' | 'sort_desc' {
  // No sort_by counts as sort_desc, so asking for sort_asc then reverses the default order.
  return sortBy?.['.tag'] === 'sort_alphabetical' ? 'sort_asc' : 'sort_desc';
}
