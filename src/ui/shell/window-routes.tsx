import { Navigate, Outlet, type RouteObject, useLocation } from 'react-router';
import { ModalHost } from '#ui/design/modal/modal-host.tsx';
import { latePart } from '#ui/page/late-part.tsx';
import { type FeatureRoute, features } from './feature.ts';
import { useLauncherKeys } from './launcher-keys.ts';
import { LauncherLayout } from './launcher-layout.tsx';
import { FirstPageToCome } from './login/first-page-to-come.tsx';
import { LoadingStatus } from './pages/loading-status.tsx';
import { PageError } from './pages/page-error.tsx';
import { PageNotFound } from './pages/page-not-found.tsx';
import { PageToCome } from './pages/page-to-come.tsx';
import { standsAlone } from './stand-alone-pages.ts';
import { isLauncherWindow } from './start/window-kind.ts';
import { useTrackCurrentPath } from './state/current-path.ts';
import { Surroundings } from './surroundings.tsx';
import { useFirstPage } from './use-first-page.ts';
import {
  useErrorContextPath,
  useIsHandedOver,
  useLauncherNavigationIntercept,
  useRoutePushFollower,
} from './use-route-push-follower.ts';
import { useUpdateCheckSnackbars } from './use-update-check-snackbars.ts';

const ownWindow = isLauncherWindow ? 'launcher' : 'main';

// The launcher has no use for the navigation and its menus.
const MainLayout = latePart(async () => (await import('./main-layout.tsx')).MainLayout);
if (!isLauncherWindow) MainLayout.prepare();

const featureRoutes = features
  .flatMap((feature) => feature.routes ?? [])
  .filter((route) => (route.window ?? 'main') === ownWindow);

/** What the user sees where there is no page. */
const noPage: RouteObject = {
  path: '*',
  Component: isLauncherWindow ? NoLauncherPage : PageNotFound,
};

/** The pages of this window. Those of features come from the features. */
export const mainWindowRoutes: RouteObject[] = [
  {
    Component: WindowRoot,
    HydrateFallback: LoadingStatus,
    ErrorBoundary: PageError,
    children: [
      {
        ErrorBoundary: PageError,
        children: [...featureRoutes.map(toRouteObject), noPage],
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
  return (
    <>
      {isLauncherWindow ? <LauncherWindow /> : <MainWindow />}
      {!isLauncherWindow && <PageToCome />}
      {/* Dialogs that are shown from anywhere can lead to pages, and go at sign-out. */}
      <ModalHost />
    </>
  );
}

function LauncherWindow() {
  return (
    <>
      <LauncherLayout />
      <Surroundings />
      <LauncherKeys />
    </>
  );
}

/** By itself, for it is drawn each time that the launcher goes. */
function LauncherKeys() {
  useLauncherKeys();
  return null;
}

function MainWindow() {
  const isFirstPageKnown = useFirstPage();
  const { pathname } = useLocation();
  if (!isFirstPageKnown) return <FirstPageToCome />;
  if (standsAlone(pathname)) return <Outlet />;
  return (
    <>
      <MainLayout />
      <Surroundings />
    </>
  );
}

/** The main window shows it. The launcher has to have something when the user comes back to it. */
function NoLauncherPage() {
  const isHandedOver = useIsHandedOver();
  return isHandedOver ? null : <Navigate to="/" replace state={{ doNotIntercept: true }} />;
}

function toRouteObject({ path, load }: FeatureRoute): RouteObject {
  return { path, lazy: async () => ({ Component: (await load()).Page }) };
}
