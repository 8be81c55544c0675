import { filter, firstValueFrom, merge, timer } from 'rxjs';
import type { HostWindow } from '#host/host.ts';

/** Milliseconds after which nobody waits any more for a page that shows nothing. */
const drawingTimeMs = 3000;

/** Resolves when the user sees something in a window that is shown, or it is hidden again. Never fails. */
export async function whenDrawn({ page, hide$ }: HostWindow): Promise<void> {
  await firstValueFrom(merge(page.isDrawn$.pipe(filter(Boolean)), hide$, timer(drawingTimeMs)));
}
