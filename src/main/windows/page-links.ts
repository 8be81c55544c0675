import type { Host, HostWindow, OpenRequest } from '#host/host.ts';
import { getp } from '#mesh/services.ts';
import { isDevelopmentRun } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { WindowState } from './window-state.ts';

const log = tagged('windows/links');

/**
 * Addresses that a page wants to open. Those of the interface lead the main window there, all others
 * open in the browser: a window of ours never shows anything but the interface.
 */
export function followLinks(host: Host, window: HostWindow, state: WindowState): void {
  window.page.openRequest$.subscribe((request) => {
    if (request.kind === 'navigation') reportNavigation(host);
    void open(request, state);
  });
}

/** Only a mistake of ours makes a page leave itself. The host has cancelled it already. */
function reportNavigation(host: Host): void {
  if (isDevelopmentRun()) {
    host.dialogs.errorBox(
      'Internal app navigation attempted',
      'Please check your code and make sure you are using our openURL() function',
    );
  }
  log.errorRemoteNoPii('will-navigate caught an attempted internal app navigation');
}

async function open({ url, path }: OpenRequest, { windowName, initialPath }: WindowState) {
  const isInternal = path?.startsWith(initialPath);
  try {
    if (isInternal) await getp('route-navigation').pushRoute(routeOf(url), false);
    else await getp('pelloc-utils').safeOpenURL(url);
  } catch (error) {
    const attempt = isInternal ? 'navigating to route' : 'opening URL';
    log.errorRemoteNoPii(`Error ${attempt} in window ${windowName}: `, error);
  }
}

/** "/stacks" of "…/index.html#/stacks". */
function routeOf(url: string): string {
  const [, route] = url.split('#');
  if (route === undefined) throw new Error('The link leads to no route');
  return route;
}
