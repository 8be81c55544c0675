/*
 * Keeps the last known displays in memory and answers questions about them from there, so that
 * only the pointer needs a request to the X server. Events of the root window lead to a new
 * reading, which replaces the list and tells the differences as changes. Pixels from the server
 * are divided by the scale factor before anyone sees them.
 */
import { isDeepStrictEqual } from 'node:util';
import { Subject } from 'rxjs';
import type { Display, HostScreen } from '../../../host.ts';
import { type X11Connection, x11EventMasks } from '../../x11/connection.ts';
import { readDisplays } from './read-displays.ts';
import { distanceToPoint, sharedArea } from './rectangles.ts';

/** The displays and the pointer, in units that don't depend on the screen's density. */
export async function createScreen(options: {
  connection: X11Connection;
  /** Pixels for each unit. */
  scaleFactor: number;
}): Promise<HostScreen & { close(): void }> {
  const { connection, scaleFactor } = options;
  const changes$ = new Subject<{ kind: 'added' | 'removed' | 'changed'; display: Display }>();
  const watched = await connection.atoms(['_NET_WORKAREA', '_NET_CURRENT_DESKTOP']);
  let displays = await readDisplays(connection, scaleFactor);

  function update(current: typeof displays) {
    const former = displays;
    // Replaced before anyone hears of it: a subscriber that asks for the displays during a change
    // gets the new list.
    displays = current;
    for (const display of former) {
      if (!current.some(({ id }) => id === display.id)) changes$.next({ kind: 'removed', display });
    }
    for (const display of current) {
      const before = former.find(({ id }) => id === display.id);
      if (!before) changes$.next({ kind: 'added', display });
      else if (!isDeepStrictEqual(before, display)) changes$.next({ kind: 'changed', display });
    }
  }

  // One change comes as several events, and more may come while we read.
  let isReading = false;
  // Set by each event, also during a reading. Three events in that time lead to one more reading,
  // not three.
  let isStale = false;
  async function follow() {
    isStale = true;
    if (isReading) return;
    isReading = true;
    try {
      while (isStale) {
        isStale = false;
        update(await readDisplays(connection, scaleFactor));
      }
    } catch {
      // The display went away, and this application with it.
    } finally {
      // Reset after a failure too, or later events would never start another reading.
      isReading = false;
    }
  }

  const stopListening = connection.listen(
    connection.root,
    x11EventMasks.propertyChange,
    ({ name, atom }) => {
      const isAreaChange =
        name === 'PropertyNotify' && Object.values(watched).includes(Number(atom));
      if (isAreaChange || name === 'RRScreenChangeNotify') void follow();
    },
  );
  try {
    const monitors = await connection.extension('randr');
    const screenChanges = 1;
    await monitors.call('SelectInput', connection.root, screenChanges);
  } catch {
    // Without the extension there is one display, and it stays as it is.
  }

  function best(score: (display: Display) => number): Display {
    // On equal scores the earlier display stays. The list is never empty, so reduce needs no start
    // value.
    return displays.reduce((one, other) => (score(other) > score(one) ? other : one));
  }

  const screen: HostScreen = {
    async pointer() {
      const { rootX, rootY } = await connection.call('QueryPointer', connection.root);
      // With 2 pixels for each unit, pixel 5 lies in unit 2.
      return { x: Math.floor(rootX / scaleFactor), y: Math.floor(rootY / scaleFactor) };
    },
    displays: () => displays,
    primaryDisplay: () => best((display) => (display.isPrimary ? 1 : 0)),
    displayNearest: (point) => best((display) => -distanceToPoint(display.bounds, point)),
    displayMatching(rectangle) {
      const match = best((display) => sharedArea(display.bounds, rectangle));
      // Without any overlap all scores are 0 and the match is merely the first display, so the
      // centre of the rectangle decides instead.
      if (sharedArea(match.bounds, rectangle) > 0) return match;
      return screen.displayNearest({
        x: rectangle.x + rectangle.width / 2,
        y: rectangle.y + rectangle.height / 2,
      });
    },
    changes$: changes$.asObservable(),
  };
  return { ...screen, close: stopListening };
}
