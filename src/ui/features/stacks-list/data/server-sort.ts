/*
 * Translates the user's chosen order into the arguments of the cloud's list call, or says that the
 * order has to be made on the device.
 */
import type { RouteArgument } from '#api/route-table.ts';
import {
  SortDirection,
  StackSortOption,
  type StackSortPreference,
} from '#stack-model/stack-order.ts';

type ListArgument = RouteArgument<'stacksV2ListStacks'>;

export interface ServerSort {
  sortBy?: NonNullable<ListArgument['sort_by']>;
  sortDirection?: NonNullable<ListArgument['sort_direction']>;
  /** The cloud doesn't know this order: everything is loaded and put in order here. */
  isClientOnly: boolean;
}

export function stacksListServerSort(preference: StackSortPreference | undefined): ServerSort {
  const { option, direction } = preference ?? {};
  // A missing direction counts as descending: by name without a direction asks for sort_desc.
  const sortDirection = {
    '.tag': direction === SortDirection.ascending ? 'sort_asc' : 'sort_desc',
  } as const;
  switch (option) {
    case StackSortOption.name:
      return { sortBy: { '.tag': 'sort_alphabetical' }, sortDirection, isClientOnly: false };
    case StackSortOption.lastModified:
      return { sortBy: { '.tag': 'sort_modified' }, sortDirection, isClientOnly: false };
    case StackSortOption.lastViewed:
      // Without a direction this choice leaves the switch and gets the cloud's default order, like
      // no preference at all.
      if (direction !== undefined) return { isClientOnly: true };
  }
  return { sortBy: { '.tag': 'sort_default' }, isClientOnly: false };
}
