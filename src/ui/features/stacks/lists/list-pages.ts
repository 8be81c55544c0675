import type { InfiniteData, QueryClient } from '@tanstack/react-query';
import type { Stack } from '#api/records/stack.ts';
import { isDefined } from '#runtime/present-values.ts';

/** The keys of all lists of stacks that the cloud answers page by page begin like this. */
export const stackListKey = ['stacksV2ListStacks'] as const;
/** A plain list of all stacks that the user has pinned. */
export const pinnedStacksKey = ['pinnedStacksV2'] as const;

/** The first members of the stacks in a list, for many stacks at once. */
export const listedMembersKey = ['stacksV2BatchGetStackMembers'] as const;

export interface StackListPage {
  stacks: Stack[];
  cursor?: string;
  hasMore: boolean;
}

type ListPages = InfiniteData<StackListPage, unknown>;

export interface StackListEdit {
  /** Answers the changed stack. Undefined takes it out of the lists. */
  change: (stack: Stack) => Stack | undefined;
  /** Changes the list of pinned stacks, where the edit changes more than the one. */
  changePinned?: ((pinned: readonly Stack[]) => Stack[]) | undefined;
}

/** Shows a change of one stack in all lists. Call what it gives to take that back. */
export async function showInStackLists(
  client: QueryClient,
  shareId: string,
  edit: StackListEdit,
): Promise<() => void> {
  // An answer that is under way was given before the change.
  await Promise.all(
    [stackListKey, pinnedStacksKey].map((queryKey) => client.cancelQueries({ queryKey })),
  );
  const shown: { queryKey: readonly unknown[]; before: unknown; after: unknown }[] = [];
  const show = <Data>(queryKey: readonly unknown[], before: Data, after: Data) => {
    if (after === before) return;
    shown.push({ queryKey, before, after: client.setQueryData<Data>(queryKey, () => after) });
  };
  const changeRows = (stacks: Stack[]) =>
    stacks.some(({ sharing_id }) => sharing_id === shareId)
      ? stacks
          .map((stack) => (stack.sharing_id === shareId ? edit.change(stack) : stack))
          .filter(isDefined)
      : stacks;

  for (const [queryKey, list] of client.getQueriesData<ListPages>({ queryKey: stackListKey })) {
    if (!list?.pages) continue;
    const pages = list.pages.map((page) => {
      const stacks = changeRows(page.stacks);
      return stacks === page.stacks ? page : { ...page, stacks };
    });
    const isSame = pages.every((page, index) => page === list.pages[index]);
    show(queryKey, list, isSame ? list : { ...list, pages });
  }
  const pinned = client.getQueryData<Stack[]>(pinnedStacksKey);
  if (edit.changePinned) show(pinnedStacksKey, pinned, edit.changePinned(pinned ?? []));
  else if (pinned) show(pinnedStacksKey, pinned, changeRows(pinned));

  return () => {
    for (const { queryKey, before, after } of shown) {
      // What has changed again since is asked for anew.
      if (client.getQueryData(queryKey) === after) client.setQueryData(queryKey, before);
      else void client.invalidateQueries({ queryKey });
    }
  };
}

/** How many changes are on their way to the cloud. */
let underWay = 0;

/**
 * Runs what the lists show before the cloud has taken it, and has all of them asked for again afterwards. While
 * others are under way their answers would lack those: deleted stacks would come back for a while.
 */
export async function changeListed<Result>(
  client: QueryClient,
  change: () => Promise<Result>,
): Promise<Result> {
  underWay += 1;
  try {
    return await change();
  } finally {
    underWay -= 1;
    void refreshStackLists(client);
  }
}

/** Has all lists asked for again: now, or after the last change that is under way. */
export async function refreshStackLists(client: QueryClient): Promise<void> {
  if (underWay > 0) return;
  await Promise.all(
    [stackListKey, pinnedStacksKey].map((queryKey) => client.invalidateQueries({ queryKey })),
  );
}
