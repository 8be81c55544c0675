import { getAccountPathContext } from '#api/account-path-context.ts';
import type { RouteArgument, RouteName, RouteResult } from '#api/route-table.ts';
import { getp } from '#mesh/services.ts';

/** Calls a route with paths of the signed-in user, from where these begin. */
export async function callFiles<Name extends RouteName>(
  route: Name,
  argument: RouteArgument<Name>,
): Promise<RouteResult<Name>> {
  const { pathRoot } = await getAccountPathContext();
  return getp('hvk-api').callApiV2(route, argument, 'user', pathRoot ? { pathRoot } : undefined);
}
