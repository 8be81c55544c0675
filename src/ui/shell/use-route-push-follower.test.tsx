/*
 * Mounts the hook in memory routers and sends it routes through one shared subject, as other
 * processes would. Each test first waits until the subject is observed, because a plain subject
 * drops what is sent before somebody subscribes.
 */
import { createMemoryRouter } from 'react-router';
import { RouterProvider } from 'react-router/dom';
import { Subject } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import type { RouteInfo } from '#services/route-navigation/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { useRoutePushFollower } from './use-route-push-follower.ts';

vi.mock('./feature.ts', () => ({
  features: [{ routes: [{ path: '/welcome', standsAlone: true }] }],
}));

const patience = { timeout: 20_000 };

const pushed$ = new Subject<RouteInfo>();
startTestProcess().provide('route-navigation', { listenPushRoute: () => pushed$ });

test('who is busy in the browser meanwhile is not sent home from a page that stands alone', async () => {
  const routes = [{ path: '*', Component: Follower }];
  const router = createMemoryRouter(routes, { initialEntries: ['/welcome'] });
  const places: string[] = [];
  router.subscribe(({ location }) => places.push(location.pathname));
  await renderInTheme(<RouterProvider router={router} />);
  await vi.waitFor(() => expect(pushed$.observed).toBe(true), patience);
  // The first two both have the path '/' once parsed, so the hook drops them on '/welcome'.
  // '/settings' is sent last: when it has arrived, the others have been dealt with and `places`
  // can be judged.
  for (const pathname of ['/', '/?resetTypeahead=true', '/settings']) pushed$.next({ pathname });
  await vi.waitFor(() => expect(places.at(-1)).toBe('/settings'), patience);
  expect(places).not.toContain('/');
});

test('a pause ends neither a recording that plays nor a dialog', async () => {
  const router = createMemoryRouter([{ path: '*', Component: Follower }], {
    initialEntries: ['/stacks'],
  });
  await renderInTheme(<RouterProvider router={router} />);
  await vi.waitFor(() => expect(pushed$.observed).toBe(true), patience);
  const pause = () => {
    // The hook joins both parts to '/?resetTypeahead=true' before it compares. Only for that exact
    // target does it look for recordings and dialogs.
    pushed$.next({ pathname: '/', search: '?resetTypeahead=true' });
    return router.state.location.pathname;
  };
  const film = document.createElement('video');
  // An element without a source counts as paused, so the getter is replaced to make it look as if
  // it plays.
  const paused = vi.spyOn(film, 'paused', 'get').mockReturnValue(false);
  const dialog = document.createElement('div');
  dialog.role = 'dialog';
  dialog.ariaModal = 'true';
  document.body.append(film);
  onTestFinished(() => film.remove());
  onTestFinished(() => dialog.remove());
  expect(pause()).toBe('/stacks');
  paused.mockReturnValue(true);
  document.body.append(dialog);
  expect(pause()).toBe('/stacks');
  // Now nothing holds the window, and the same push leads home. Without this step a hook that
  // ignored each pause would pass as well.
  dialog.remove();
  pause();
  await vi.waitFor(() => expect(router.state.location.pathname).toBe('/'), patience);
});

function Follower() {
  useRoutePushFollower();
  return null;
}
