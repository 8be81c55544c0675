import type { Observable } from 'rxjs';

export interface RouteInfo {
  pathname: string;
  search?: string;
  hash?: string;
  /** Navigation state for the page. */
  state?: unknown;
}

/** Sends a window to a page, from any process. */
export interface RouteNavigationService {
  pushRoute(route: string | Partial<RouteInfo>, isLauncher: boolean): void;
  listenPushRoute(isLauncher: boolean): Observable<RouteInfo>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'route-navigation': RouteNavigationService;
  }
}
