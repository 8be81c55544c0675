import { features } from '#ui/shell/feature.ts';
import { isLauncherWindow } from '#ui/shell/start/window-kind.ts';

/** Whether this window shows the page itself. What the launcher lacks opens in the main window. */
export function hasOwnPage(path: string): boolean {
  const ownWindow = isLauncherWindow ? 'launcher' : 'main';
  return features.some(({ routes = [] }) =>
    routes.some((route) => route.path === path && (route.window ?? 'main') === ownWindow),
  );
}
