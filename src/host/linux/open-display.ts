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
    return { name, connection, scaleFactor: await readScaleFactor(connection) };
  } catch (error) {
    console.error(`The display ${name} can't be used:`, error);
    return undefined;
  }
}

/** The user's setting for the whole display, as dots per inch; 96 is normal size. */
async function readScaleFactor(connection: X11Connection): Promise<number> {
  const { RESOURCE_MANAGER } = await connection.atoms(['RESOURCE_MANAGER']);
  const resources = await connection.getProperty(connection.root, RESOURCE_MANAGER);
  const dotsPerInch = Number(resources?.data.toString('latin1').match(/^Xft\.dpi:\s*(\d+)/m)?.[1]);
  return Math.max(1, (dotsPerInch || 96) / 96);
}
