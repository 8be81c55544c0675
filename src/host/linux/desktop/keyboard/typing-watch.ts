import type { X11Connection } from '../../x11/connection.ts';

/** A start never takes longer, and nobody else's keys are our business after it. */
const longestWatchMs = 60_000;
const allMasterDevices = 1;

/**
 * Notices from now on whether the user types, in whichever application. The returned function tells whether
 * they did and another application has the keyboard, and ends the watch. It never fails.
 */
export function watchTyping(connection: X11Connection): () => Promise<boolean> {
  const { root } = connection;
  let hasTyped = false;
  const endListening = connection.listen(0, 0, ({ name }) => {
    hasTyped ||= name === 'XIRawKeyPress';
  });
  const select = async (mask: readonly string[]) => {
    const input = await connection.extension('xinput');
    await input.call('XISelectEvents', root, { deviceId: allMasterDevices, mask });
  };
  // Without the extension nobody seems to type.
  const selected = select(['RawKeyPress']).catch(() => undefined);
  const end = async () => {
    clearTimeout(limit);
    endListening();
    await selected;
    await select([]);
  };
  const limit = setTimeout(() => void end().catch(() => undefined), longestWatchMs).unref();

  return async () => {
    try {
      const atoms = await connection.atoms(['_NET_ACTIVE_WINDOW']);
      // The display answers after it has told of all keys before.
      const [active = 0] = await connection.getNumbers(root, atoms._NET_ACTIVE_WINDOW);
      const isElsewhere = hasTyped && active !== 0;
      await end();
      return isElsewhere;
    } catch {
      return false;
    }
  };
}
