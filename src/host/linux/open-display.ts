import { readScaleFactor } from './display-scale.ts';
import { openX11Connection, type X11Connection } from './x11/connection.ts';

export interface OpenedDisplay {
  name: string;
  connection: X11Connection;
  /** Pixels for each unit of the interface. */
  scaleFactor: number;
}

/** Undefined where there is no display, or none that lets us in. */
export async function openDisplay(name: string | undefined): Promise<OpenedDisplay | undefined> {
  if (!name) return undefined;
  try {
    const connection = await openX11Connection(name);
    return { name, connection, scaleFactor: await readScaleFactor(connection, process.env) };
  } catch (error) {
    console.error(`The display ${name} can't be used:`, error);
    return undefined;
  }
}
