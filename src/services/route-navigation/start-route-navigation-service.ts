import { BehaviorSubject } from 'rxjs';
import { provide } from '#mesh/services.ts';
import type { RouteInfo, RouteNavigationService } from './contract.ts';

/** Offers the way to the pages of each window. A window that opens later goes to the latest one. */
export function startRouteNavigationService(): Readonly<RouteNavigationService> {
  const launcher$ = new BehaviorSubject<RouteInfo>({ pathname: '' });
  const main$ = new BehaviorSubject<RouteInfo>({ pathname: '' });
  // Callers that leave it out mean the main window.
  const routesOf = (isLauncher: boolean) => (isLauncher === true ? launcher$ : main$);
  return provide(
    'route-navigation',
    {
      pushRoute: (route, isLauncher) => routesOf(isLauncher).next(toRouteInfo(route)),
      listenPushRoute: (isLauncher) => routesOf(isLauncher),
    },
    { dependencies: [] },
  );
}

function toRouteInfo(route: string | Partial<RouteInfo> | null | undefined): RouteInfo {
  if (route === null || route === undefined) throw new Error('Invalid routeInfo provided');
  if (typeof route === 'string') return { pathname: route };
  const { pathname = '', search, hash } = route;
  return { pathname, search, hash, ...('state' in route && { state: route.state }) };
}
