/*
 * A PDF file of a few kilobytes may unpack to gigabytes, and its reader unpacks whatever it finds. Threads that
 * load this module before it can't get longer arrays of bytes than a page needs: a part that is too long fails.
 */

/** Bytes. A page that was scanned in colour, and finely, has a hundred million. */
const partLimit = 2 ** 27;

globalThis.Uint8Array = new Proxy(Uint8Array, {
  construct(target, values, newTarget) {
    if (values[0] > partLimit) throw new RangeError('A part of the file is too long');
    return Reflect.construct(target, values, newTarget);
  },
});
// It unpacks everything before anybody can ask how much that is. The library has its own as well.
Reflect.deleteProperty(globalThis, 'DecompressionStream');
