/*
 * Tests how the host describes the display, on a virtual one of 1600 by 1000 pixels with a scale
 * factor of 2. The pointer is moved and a panel is added from outside, and the results are
 * expected in units of two pixels each.
 */
import { execFile } from 'node:child_process';
import { promisify } from 'node:util';
import { filter, firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { createScreen } from '#host/linux/desktop/screen/screen.ts';
import { openX11Connection } from '#host/linux/x11/connection.ts';
import { openDesktop } from './desktop.ts';

test('follows the pointer and the room that panels leave, in units of any density', async () => {
  await using desktop = await openDesktop({ width: 1600, height: 1000 });
  const connection = await openX11Connection(desktop.display);
  const screen = await createScreen({ connection, scaleFactor: 2 });
  const whole = { x: 0, y: 0, width: 800, height: 500 };
  expect(screen.displays()).toEqual([
    { id: expect.any(String), bounds: whole, workArea: whole, scaleFactor: 2, isPrimary: true },
  ]);

  await promisify(execFile)('xdotool', ['mousemove', '301', '200'], { env: desktop.env });
  // Pixel 301 is 150.5 units, which is rounded down to 150.
  expect(await screen.pointer()).toEqual({ x: 150, y: 100 });

  // Subscribes before the panel appears and skips changes that leave the height at 500.
  const changed = firstValueFrom(
    screen.changes$.pipe(filter(({ display }) => display.workArea.height < 500)),
  );
  await addPanel(connection, { x: 0, y: 0, width: 1600, height: 60 });
  // The panel's 60 pixels are 30 units, so the work area starts at 30 and keeps 470 of 500.
  const workArea = { x: 0, y: 30, width: 800, height: 470 };
  expect(await changed).toMatchObject({ kind: 'changed', display: { bounds: whole, workArea } });
  // The point lies outside the display, which is still the nearest one.
  expect(screen.displayNearest({ x: -50, y: 9000 }).workArea).toEqual(workArea);
  connection.close();
});

/** A panel along the upper edge, as desktops have them. */
async function addPanel(
  connection: Awaited<ReturnType<typeof openX11Connection>>,
  { x, y, width, height }: { x: number; y: number; width: number; height: number },
) {
  const atoms = await connection.atoms([
    'ATOM',
    'CARDINAL',
    '_NET_WM_WINDOW_TYPE',
    '_NET_WM_WINDOW_TYPE_DOCK',
    '_NET_WM_STRUT_PARTIAL',
  ]);
  const panel = connection.allocateId();
  connection.send('CreateWindow', panel, connection.root, x, y, width, height, 0, 0, 0, 0, {});
  connection.setNumbers(panel, atoms._NET_WM_WINDOW_TYPE, atoms.ATOM, [
    atoms._NET_WM_WINDOW_TYPE_DOCK,
  ]);
  // The order is left, right, top and bottom, then a start and an end for each edge. Here the top
  // keeps 60 pixels free from 0 to 1599, the end being included.
  const edges = [0, 0, height, 0, 0, 0, 0, 0, x, x + width - 1, 0, 0];
  connection.setNumbers(panel, atoms._NET_WM_STRUT_PARTIAL, atoms.CARDINAL, edges);
  connection.send('MapWindow', panel);
}
