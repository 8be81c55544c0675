import { Navigate, type RouteObject } from 'react-router';
import { type FeatureRoute, features } from './feature.ts';
import { LauncherLayout } from './launcher-layout.tsx';
import { MainLayout } from './main-layout.tsx';
import { PageError } from './pages/page-error.tsx';
import { PageNotFound } from './pages/page-not-found.tsx';
import { upcomingRoutes } from './pages/upcoming-routes.tsx';
import { isLauncherWindow } from './start/window-kind.ts';
import { useTrackCurrentPath } from './state/current-path.ts';
import {
  useErrorContextPath,
  useLauncherNavigationIntercept,
  useRoutePushFollower,
} from './use-route-push-follower.ts';
import { useUpdateCheckSnackbars } from './use-update-check-snackbars.ts';

const ownWindow = isLauncherWindow ? 'launcher' : 'main';

const featureRoutes = features
  .flatMap((feature) => feature.routes)
  .filter((route) => (route.window ?? 'main') === ownWindow);

/** Pages of features that are still to come, and what the user sees where there is no page. */
const otherRoutes: RouteObject[] = isLauncherWindow
  ? // Its other navigations open in the main window, and leave nothing here to come back to.
    [{ path: '*', element: <Navigate to="/" replace state={{ doNotIntercept: true }} /> }]
  : [
      ...upcomingRoutes.filter(({ path }) => !featureRoutes.some((own) => own.path === path)),
      { path: '*', Component: PageNotFound },
    ];

/** The pages of this window. Those of features come from the features. */
export const windowRoutes: RouteObject[] = [
  {
    Component: WindowRoot,
    ErrorBoundary: PageError,
    children: [
      {
        ErrorBoundary: PageError,
        children: [...featureRoutes.map(toRouteObject), ...otherRoutes],
      },
    ],
  },
];

function WindowRoot() {
  useRoutePushFollower();
  useLauncherNavigationIntercept();
  useErrorContextPath();
  useTrackCurrentPath();
  useUpdateCheckSnackbars();
  return isLauncherWindow ? <LauncherLayout /> : <MainLayout />;
}

function toRouteObject({ path, load }: FeatureRoute): RouteObject {
  return { path, lazy: async () => ({ Component: (await load()).Page }) };
}
