import { createHashRouter } from 'react-router';
import { RouterProvider } from 'react-router/dom';
import { mainWindowRoutes } from './window-routes.tsx';

const router = createHashRouter(mainWindowRoutes);

/** The application of somebody who is signed in. */
export function AppRoot() {
  return <RouterProvider router={router} />;
}
