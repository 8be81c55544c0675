import { defer, type Observable, Subject, startWith } from 'rxjs';
import { provide } from '#mesh/services.ts';
import type { RouteInfo, RouteNavigationService } from './contract.ts';

/** Offers the way to the pages of each window. A window that opens later goes to the latest one. */
export function startRouteNavigationService(): Readonly<RouteNavigationService> {
  const launcher = new WindowRoutes();
  const main = new WindowRoutes();
  // Callers that leave it out mean the main window.
  const routesOf = (isLauncher: boolean) => (isLauncher === true ? launcher : main);
  return provide(
    'route-navigation',
    {
      pushRoute: (route, isLauncher) => routesOf(isLauncher).push(toRouteInfo(route)),
      listenPushRoute: (isLauncher) => routesOf(isLauncher).listen(),
    },
    { dependencies: [] },
  );
}

const nowhere: RouteInfo = { pathname: '' };

class WindowRoutes {
  readonly #pushed$ = new Subject<RouteInfo>();
  /** The latest one that nobody has heard of: a page that loads again stays where the user was. */
  #waiting = nowhere;

  push(route: RouteInfo): void {
    if (this.#pushed$.observed) this.#pushed$.next(route);
    else this.#waiting = route;
  }

  listen(): Observable<RouteInfo> {
    return defer(() => {
      const first = this.#waiting;
      this.#waiting = nowhere;
      return this.#pushed$.pipe(startWith(first));
    });
  }
}

function toRouteInfo(route: string | Partial<RouteInfo> | null | undefined): RouteInfo {
  if (route === null || route === undefined) throw new Error('Invalid routeInfo provided');
  if (typeof route === 'string') return { pathname: route };
  const { pathname = '', search, hash } = route;
  return { pathname, search, hash, ...('state' in route && { state: route.state }) };
}
