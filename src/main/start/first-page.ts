import type { HostWindows } from '#host/host.ts';
import { whenDrawn } from '../windows/when-drawn.ts';

/**
 * Resolves when the user sees the first page, or has no window to look at. Never fails.
 *
 * @param windowsReady Resolves once the windows that this start shows are there.
 */
export async function firstPageIsDrawn(
  windows: HostWindows,
  windowsReady: Promise<unknown>,
): Promise<void> {
  await windowsReady.catch(() => undefined);
  const window = windows.all().find((one) => one.isVisible());
  if (window) await whenDrawn(window);
}
