/*
 * Runs the main window's routes under a hash router and holds the `loadAgainAfterFailures`
 * subscription for as long as it is mounted.
 */
import { useEffect } from 'react';
import { createHashRouter } from 'react-router';
import { RouterProvider } from 'react-router/dom';
import { loadAgainAfterFailures } from '#ui/page/queries/load-again.ts';
import { mainWindowRoutes } from './window-routes.tsx';

/**
 * Created once, outside the component, so a new render or mount keeps the same navigation state.
 */
const router = createHashRouter(mainWindowRoutes);

/** The application of somebody who is signed in. */
export function AppRoot() {
  useEffect(() => {
    const following = loadAgainAfterFailures();
    return () => following.unsubscribe();
  }, []);
  return <RouterProvider router={router} />;
}
