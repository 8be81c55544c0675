import type { RouteObject } from 'react-router';
import { type FeatureRoute, features } from './feature.ts';
import { LauncherLayout } from './launcher-layout.tsx';
import { MainLayout } from './main-layout.tsx';
import { PageError } from './pages/page-error.tsx';
import { PageNotFound } from './pages/page-not-found.tsx';
import { upcomingRoutes } from './pages/upcoming-routes.tsx';
import { isLauncherWindow } from './start/window-kind.ts';

const ownWindow = isLauncherWindow ? 'launcher' : 'main';

const featureRoutes = features
  .flatMap((feature) => feature.routes)
  .filter((route) => (route.window ?? 'main') === ownWindow);

/** The pages of this window. Those of features come from the features. */
export const windowRoutes: RouteObject[] = [
  {
    Component: isLauncherWindow ? LauncherLayout : MainLayout,
    ErrorBoundary: PageError,
    children: [
      {
        ErrorBoundary: PageError,
        children: [
          ...featureRoutes.map(toRouteObject),
          ...upcomingRoutes.filter(({ path }) => !featureRoutes.some((own) => own.path === path)),
          { path: '*', Component: PageNotFound },
        ],
      },
    ],
  },
];

function toRouteObject({ path, load }: FeatureRoute): RouteObject {
  return { path, lazy: async () => ({ Component: (await load()).Page }) };
}
