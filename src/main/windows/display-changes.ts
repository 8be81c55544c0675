/*
 * Turns the host's display events into changes that name the metrics that differ, and decides from
 * such metrics whether a window needs attention. The first part remembers the last known state of
 * the displays; the second keeps nothing between calls.
 */
import { defer, map, type Observable } from 'rxjs';
import type { Display, HostScreen, HostWindow } from '#host/host.ts';

/** What can change about a display. */
export type DisplayMetric = 'bounds' | 'workArea' | 'scaleFactor' | 'isPrimary';

export interface DisplayChange {
  kind: 'added' | 'removed' | 'changed';
  display: Display;
  /** Empty unless the kind is "changed". */
  changedMetrics: readonly DisplayMetric[];
}

const metrics: readonly DisplayMetric[] = ['bounds', 'workArea', 'scaleFactor', 'isPrimary'];
/**
 * A change of scaleFactor or isPrimary alone moves no edges, so it doesn't count.
 */
const geometry: readonly DisplayMetric[] = ['bounds', 'workArea'];

/** The changes of displays, with what has changed of each. */
export function followDisplays(screen: HostScreen): Observable<DisplayChange> {
  // Deferred so that each subscriber starts with the displays as they are when it subscribes, and
  // has a map of its own.
  return defer(() => {
    const known = new Map(screen.displays().map((display) => [display.id, display]));
    return screen.changes$.pipe(
      map(({ kind, display }) => {
        // Read before the map is updated, or the display would be compared with itself.
        const former = known.get(display.id);
        if (kind === 'removed') known.delete(display.id);
        else known.set(display.id, display);
        // Compared as text because bounds and work areas are objects, where equal content needn't
        // be the same object. If only the scale goes from 1 to 2, the result is just
        // "scaleFactor".
        const isChanged = (metric: DisplayMetric) =>
          JSON.stringify(former?.[metric]) !== JSON.stringify(display[metric]);
        return {
          kind,
          display,
          changedMetrics: kind === 'changed' ? metrics.filter(isChanged) : [],
        };
      }),
    );
  });
}

/** Whether a window has to be looked after because its display has changed, and why (not). */
export function shouldRecenterWindow(
  screen: HostScreen,
  window: HostWindow,
  changedDisplayId: string,
  changedMetrics: readonly DisplayMetric[],
): { shouldRecenter: boolean; reason: string } {
  const keep = (reason: string) => ({ shouldRecenter: false, reason });
  // Has to come first, since the later checks ask the window for its state and bounds.
  if (window.isDestroyed()) return keep('window_destroyed');
  if (!window.isVisible()) return keep('window_hidden');
  if (!changedMetrics.some((metric) => geometry.includes(metric))) {
    return keep('non_geometry_change');
  }
  if (screen.displayMatching(window.getBounds()).id !== changedDisplayId) {
    return keep('different_display');
  }
  return { shouldRecenter: true, reason: 'geometry_change' };
}
