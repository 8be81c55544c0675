import { filter, firstValueFrom, merge, timer } from 'rxjs';
import type { HostWindows } from '#host/host.ts';

/** Milliseconds after which nobody waits any more for a page that shows nothing. */
const drawingTimeMs = 3000;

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
  if (!window) return;
  await firstValueFrom(merge(window.page.isDrawn$.pipe(filter(Boolean)), timer(drawingTimeMs)));
}
