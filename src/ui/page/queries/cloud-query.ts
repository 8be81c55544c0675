import { type QueryKey, queryOptions, useMutation, useQueryClient } from '@tanstack/react-query';
import type { RouteArgument, RouteName, RouteResult } from '#api/route-table.ts';
import { getp } from '#mesh/services.ts';
import { queryClient } from './query-client.ts';

/**
 * What a route of the cloud answers, kept for all components that ask the same:
 *
 *     const { data } = useQuery(cloudQuery('connectorsList', {}));
 *
 * A persistent answer is there again after a restart, until the cloud has answered anew.
 */
export function cloudQuery<Name extends RouteName>(
  route: Name,
  argument: RouteArgument<Name>,
  { isPersistent = false } = {},
) {
  return queryOptions<RouteResult<Name>, Error, RouteResult<Name>, readonly [Name, unknown]>({
    queryKey: [route, argument],
    queryFn: () => getp('hvk-api').callApiV2(route, argument),
    meta: { persistent: isPersistent },
  });
}

/** Takes back what a change has shown. */
export type Undo = () => unknown;

export interface CloudChangeOptions<Name extends RouteName> {
  /** Shows the change before the cloud has taken it. What it answers runs when the cloud refuses. */
  show?: (argument: RouteArgument<Name>) => Undo | Promise<Undo>;
  /** Answers that the change makes old: those whose keys begin like this are asked for again. */
  outdated?: readonly QueryKey[];
}

/**
 * A route that changes something in the cloud. The change shows at once and is taken back when the
 * cloud refuses it; the caller hears of that as an error:
 *
 *     const rename = useCloudChange('stacksRename', {
 *       show: ({ id, name }) => patchAnswer(cloudQuery('stacksGet', { id }), (it) => ({ ...it, name })),
 *     });
 *     await rename.mutateAsync({ id, name });
 */
export function useCloudChange<Name extends RouteName>(
  route: Name,
  { show, outdated = [] }: CloudChangeOptions<Name> = {},
) {
  const client = useQueryClient();
  return useMutation<RouteResult<Name>, Error, RouteArgument<Name>>({
    async mutationFn(argument) {
      const undo = await show?.(argument);
      try {
        return await getp('hvk-api').callApiV2(route, argument);
      } catch (error) {
        await undo?.();
        throw error;
      }
    },
    onSettled: () =>
      Promise.all(outdated.map((queryKey) => client.invalidateQueries({ queryKey }))),
  });
}

/**
 * Changes a kept answer until the cloud's own comes. The undo leaves alone what has changed again
 * meanwhile: that is asked for anew.
 */
export function patchAnswer<Name extends RouteName>(
  { queryKey }: { queryKey: readonly [Name, unknown] },
  change: (answer: RouteResult<Name>) => RouteResult<Name>,
): Undo {
  const before = queryClient.getQueryData<RouteResult<Name>>(queryKey);
  if (before === undefined) return () => {};
  // An answer that is under way was given before the change.
  void queryClient.cancelQueries({ queryKey });
  const shown = queryClient.setQueryData<RouteResult<Name>>(queryKey, () => change(before));
  return () =>
    queryClient.getQueryData(queryKey) === shown
      ? queryClient.setQueryData<RouteResult<Name>>(queryKey, () => before)
      : queryClient.invalidateQueries({ queryKey });
}
