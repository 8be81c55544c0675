import { type X11Connection, x11EventMasks } from '../../x11/connection.ts';

/** How long the owner may take to answer, and then for each piece. */
const patienceMs = 5_000;

/**
 * Asks the program that owns a selection for its text in one form; empty when it has none or doesn't
 * answer.
 */
export async function readSelection(
  connection: X11Connection,
  selection: number,
  form: 'UTF8_STRING' | 'text/html' = 'UTF8_STRING',
): Promise<string> {
  const atoms = await connection.atoms(['UTF8_STRING', 'text/html', 'INCR', 'VESK_PASTE']);
  const property = atoms.VESK_PASTE;
  // A window of its own for each reading keeps late answers to a former one apart.
  const window = connection.allocateId();
  connection.send('CreateWindow', window, connection.root, 0, 0, 1, 1, 0, 0, 0, 0, {});

  const { promise: text, resolve } = Promise.withResolvers<string>();
  // Half a text would pass for the whole one, so a broken transfer gives none.
  const patience = setTimeout(resolve, patienceMs, '');
  let pieces: Buffer[] | undefined;

  /** Deleting the property tells the owner that we have read it. */
  async function take() {
    const value = await connection.getProperty(window, property);
    connection.send('DeleteProperty', window, property);
    patience.refresh();
    return value;
  }

  async function takeFirst() {
    const value = await take();
    if (value?.type === atoms.INCR) pieces = [];
    else resolve(value?.data.toString('utf8') ?? '');
  }

  async function takePiece(received: Buffer[]) {
    const value = await take();
    if (value?.data.length) received.push(value.data);
    else resolve(Buffer.concat(received).toString('utf8'));
  }

  const stop = connection.listen(window, x11EventMasks.propertyChange, (event) => {
    const isNewValue = event.name === 'PropertyNotify' && event.state === 0;
    if (event.name === 'SelectionNotify') {
      if (event.property === 0) resolve('');
      else takeFirst().catch(() => resolve(''));
    } else if (isNewValue && event.atom === property && pieces) {
      takePiece(pieces).catch(() => resolve(''));
    }
  });
  try {
    connection.send('ConvertSelection', window, selection, atoms[form], property, 0);
    return await text;
  } finally {
    clearTimeout(patience);
    stop();
    connection.send('DestroyWindow', window);
  }
}
