import { queryOptions, useMutation } from '@tanstack/react-query';
import type { RouteArgument, RouteName, RouteResult } from '#api/route-table.ts';
import { getp } from '#mesh/services.ts';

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
type Undo = () => unknown;

interface CloudChangeOptions<Name extends RouteName> {
  /** Shows the change before the cloud has taken it. What it answers runs when the cloud refuses. */
  show?: (argument: RouteArgument<Name>) => Undo | Promise<Undo>;
}

/**
 * A route that changes something in the cloud. The change shows at once and is taken back when the
 * cloud refuses it; the caller hears of that as an error:
 *
 *     const store = useCloudChange('veskSettingsUpdateUserLocale', {
 *       show: ({ locale }) => {
 *         draw(locale);
 *         return () => draw(before);
 *       },
 *     });
 *     await store.mutateAsync({ locale });
 */
export function useCloudChange<Name extends RouteName>(
  route: Name,
  { show }: CloudChangeOptions<Name> = {},
) {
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
  });
}
