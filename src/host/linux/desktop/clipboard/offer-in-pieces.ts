import { type X11Connection, x11EventMasks } from '../../x11/connection.ts';

/** More than this at once could be longer than the display's longest request. */
export const pieceLength = 128 * 1024;

/** When the program that pastes takes no piece for so long, it has given up. */
const patienceMs = 30_000;

/**
 * Hands over a long content: the receiver deletes the property each time it has read a piece, and
 * an empty one ends it.
 */
export function offerInPieces(
  connection: X11Connection,
  offer: {
    requestor: number;
    property: number;
    type: number;
    content: Buffer;
    /** Number of the type "INCR", which announces the pieces. */
    announcement: number;
  },
): void {
  const { requestor, property, type, content } = offer;
  let position = 0;
  const stop = connection.listen(requestor, x11EventMasks.propertyChange, (event) => {
    const isDeletion = event.name === 'PropertyNotify' && event.state === 1;
    if (!isDeletion || event.atom !== property) return;
    const piece = content.subarray(position, position + pieceLength);
    position += piece.length;
    connection.setBytes(requestor, property, type, piece);
    patience.refresh();
    if (piece.length > 0) return;
    clearTimeout(patience);
    stop();
  });
  const patience = setTimeout(stop, patienceMs).unref();
  connection.setNumbers(requestor, property, offer.announcement, [content.length]);
}
