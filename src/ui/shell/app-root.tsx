import { createHashRouter } from 'react-router';
import { RouterProvider } from 'react-router/dom';
import { NetworkNotice } from './login/network-notice.tsx';
import { windowRoutes } from './window-routes.tsx';

const router = createHashRouter(windowRoutes);

/** The application of somebody who is signed in. */
export function AppRoot() {
  return (
    <>
      <RouterProvider router={router} />
      <NetworkNotice />
    </>
  );
}
