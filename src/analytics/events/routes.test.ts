/*
 * Checks which surface and which route template a path belongs to, and what the log shows of a
 * path without a template. The table runs both functions on the same path, as their rules differ.
 * The override and the stubbed globals outlive a test, so they are undone after each one.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { collectTelemetry } from '#runtime/test-telemetry.ts';
import { actionSurface } from './action-surface.ts';
import { actionSurfaceOverride } from './action-surface-override.ts';
import { normalizeRouteForLogging } from './normalize-route.ts';

const takeTelemetry = collectTelemetry();

afterEach(() => {
  vi.unstubAllGlobals();
  actionSurfaceOverride.clearOverride();
});

// The order of the patterns matters here: "/stacks/new" would also match the pattern of
// "/stacks/:shareId", which comes later. "/settingsfoo" has a surface but no route, because that
// pattern wants a slash or the end after "settings".
test.each([
  ['', 'start_page', '/'],
  ['/stacks/', 'stacks_page', '/stacks'],
  ['/stacks/abc/', 'stack_details_page', '/stacks/:shareId'],
  ['/stacks/new', 'new_stack_page', '/stacks/new'],
  ['/embed/stacks/new', 'new_stack_page', '/embed/stacks'],
  ['/e/stacks/abc', undefined, '/e/stacks/:shareId'],
  ['/settings/general/account', 'settings_page', '/settings/general'],
  ['/settings/else', 'settings_page', '/settings'],
  ['/settingsfoo', 'settings_page', 'unknown'],
  ['/chatty', undefined, '/chat'],
  ['/login', undefined, 'unknown'],
])('"%s" belongs to the surface %s and the route %s', (path, surface, template) => {
  expect(actionSurface(path)).toBe(surface);
  expect(normalizeRouteForLogging(path)).toBe(template);
});

test('the launcher is a surface of its own, and an override wins', () => {
  vi.stubGlobal('document', {});
  vi.stubGlobal('IS_LAUNCHER', true);
  expect([actionSurface('/'), actionSurface('/search_results')]).toEqual([
    'launcher',
    'launcher_serp',
  ]);
  const listener = vi.fn();
  const unsubscribe = actionSurfaceOverride.subscribe(listener);
  actionSurfaceOverride.setOverride('side_panel');
  // The same value a second time must not call the listener again, hence one call below for two
  // settings.
  actionSurfaceOverride.setOverride('side_panel');
  // IS_LAUNCHER is still stubbed, so the path that gave "launcher" above now shows that the
  // override goes first.
  expect(actionSurface('/')).toBe('side_panel');
  expect(listener).toHaveBeenCalledOnce();
  unsubscribe();
});

test('an unknown path is named only where it can hold nothing of the user', async () => {
  // Takes away what earlier tests logged; the table has "/login" among its unknown paths too.
  await takeTelemetry();
  normalizeRouteForLogging('/login');
  normalizeRouteForLogging('/people/jane');
  const { lines } = await takeTelemetry();
  const text = JSON.stringify(lines);
  expect(text).toContain('Unknown path for tashen logging: /login');
  expect(text).toContain('Unknown path for tashen logging: <redacted>');
  expect(text).not.toContain('jane');
});
