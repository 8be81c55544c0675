/*
 * Pushes routes from the process that provides the service and from a test process, while one
 * listener follows each window. It covers a route that waits for its first listener, routes that
 * arrive while someone listens, and a listener that comes back.
 */
import { expect, test, vi } from 'vitest';
import { runtime } from '#mesh/services.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { startRouteNavigationService } from './start-route-navigation-service.ts';

test('each window hears of its own routes, and of none twice', async () => {
  runtime.registerServiceStarted('route-navigation');
  const navigation = startRouteNavigationService();
  using page = startTestProcess();
  // Nobody listens yet, so this route is held and becomes the first value for the launcher.
  navigation.pushRoute('/chat', true);
  const launcher: unknown[] = [];
  const main: unknown[] = [];
  const follow = (isLauncher: boolean, seen: unknown[]) =>
    page
      .get('route-navigation')
      .listenPushRoute(isLauncher)
      .subscribe((route) => seen.push(route));
  const following = [follow(true, launcher), follow(false, main)];
  const timeout = 10_000;
  // The two are "/chat" for the launcher and the empty path for the main window, where nothing
  // waited. Their arrival also shows that both subscriptions stand before the next push.
  await vi.waitFor(() => expect([launcher, main].flat()).toHaveLength(2), { timeout });

  await page.getp('route-navigation').pushRoute({ search: '?a=1', state: { reset: true } }, false);
  await vi.waitFor(() => expect(main).toHaveLength(2), { timeout });
  for (const subscription of following) subscription.unsubscribe();
  expect(launcher).toEqual([{ pathname: '/chat' }]);
  expect(main).toEqual([
    { pathname: '' },
    { pathname: '', search: '?a=1', state: { reset: true } },
  ]);
  // The page loads again.
  const later: unknown[] = [];
  // The last route was delivered, not held, so a new listener starts with the empty path.
  const again = follow(false, later);
  await vi.waitFor(() => expect(later).toEqual([{ pathname: '' }]), { timeout });
  again.unsubscribe();
  await expect(
    page.getp('route-navigation').pushRoute(null as unknown as string, false),
  ).rejects.toThrow('Invalid routeInfo provided');
});
