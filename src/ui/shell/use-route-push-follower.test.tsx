import { createMemoryRouter } from 'react-router';
import { RouterProvider } from 'react-router/dom';
import { Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import type { RouteInfo } from '#services/route-navigation/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { useRoutePushFollower } from './use-route-push-follower.ts';

vi.mock('./feature.ts', () => ({
  features: [{ routes: [{ path: '/welcome', standsAlone: true }] }],
}));

const patience = { timeout: 20_000 };

test('who is busy in the browser meanwhile is not sent home from a page that stands alone', async () => {
  const pushed$ = new Subject<RouteInfo>();
  startTestProcess().provide('route-navigation', { listenPushRoute: () => pushed$ });
  const routes = [{ path: '*', Component: Follower }];
  const router = createMemoryRouter(routes, { initialEntries: ['/welcome'] });
  const places: string[] = [];
  router.subscribe(({ location }) => places.push(location.pathname));
  await renderInTheme(<RouterProvider router={router} />);
  await vi.waitFor(() => expect(pushed$.observed).toBe(true), patience);
  for (const pathname of ['/', '/?resetTypeahead=true', '/settings']) pushed$.next({ pathname });
  await vi.waitFor(() => expect(places.at(-1)).toBe('/settings'), patience);
  expect(places).not.toContain('/');
});

function Follower() {
  useRoutePushFollower();
  return null;
}
