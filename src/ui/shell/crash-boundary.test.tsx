/*
 * Lets a child throw while it renders and checks that the boundary puts the error page in its
 * place and records a crash.
 */
import { expect, test, vi } from 'vitest';
import { collectTelemetry } from '#runtime/test-telemetry.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { CrashBoundary } from './crash-boundary.tsx';

const takeTelemetry = collectTelemetry();

function Broken(): never {
  throw new Error('broken');
}

test('a window that can’t be drawn says so, and counts as a crash', async () => {
  // React tells of it as well.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const screen = await renderInTheme(
    <CrashBoundary>
      <Broken />
    </CrashBoundary>,
  );
  await expect.element(screen.getByRole('button', { name: 'Reload page' })).toBeVisible();
  // The boundary records the crash in componentDidCatch, so the counters are taken after the page
  // is visible.
  const { counters } = await takeTelemetry();
  expect(counters.map(({ metric }) => metric.name)).toContain('crash');
});
