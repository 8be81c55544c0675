/** Characters: a millisecond or two of work. */
const PIECE_LENGTH = 1 << 16;

/**
 * The JSON text of a value, in pieces, so that others can run between them when it is long. Each is
 * made when it is asked for. Maps are written as objects. Throws for big integers and for an object
 * that holds itself.
 */
export function* jsonPieces(value: unknown): Generator<string> {
  let piece = '';
  for (const part of partsOf(value, new Set())) {
    piece += part;
    if (piece.length < PIECE_LENGTH) continue;
    yield piece;
    piece = '';
  }
  yield piece;
}

/** Gives nothing for what JSON leaves out. `holders` are the objects around the value. */
function* partsOf(value: unknown, holders: Set<unknown>): Generator<string> {
  if (typeof value === 'string' && value.length > PIECE_LENGTH) {
    yield* partsOfText(value);
    return;
  }
  const isList = Array.isArray(value);
  if (!isList && !(value instanceof Map) && !isPlainObject(value)) {
    const text: string | undefined = JSON.stringify(value);
    if (text !== undefined) yield text;
    return;
  }
  if (holders.has(value)) throw new TypeError('An object that holds itself has no JSON');
  holders.add(value);
  if (isList) yield* partsOfList(value, holders);
  else if (value instanceof Map) yield* partsOfRecord(value, holders);
  else yield* partsOfRecord(Object.entries(value), holders);
  holders.delete(value);
}

function* partsOfText(text: string): Generator<string> {
  yield '"';
  for (let start = 0; start < text.length; start += PIECE_LENGTH) {
    // A character that is cut in two is written as two escapes, which are read as that character.
    yield JSON.stringify(text.slice(start, start + PIECE_LENGTH)).slice(1, -1);
  }
  yield '"';
}

function* partsOfList(list: readonly unknown[], holders: Set<unknown>): Generator<string> {
  let before = '[';
  for (const item of list) {
    yield before;
    let isWritten = false;
    for (const part of partsOf(item, holders)) {
      yield part;
      isWritten = true;
    }
    if (!isWritten) yield 'null';
    before = ',';
  }
  yield before === '[' ? '[]' : ']';
}

function* partsOfRecord(
  entries: Iterable<readonly [string, unknown]>,
  holders: Set<unknown>,
): Generator<string> {
  let before = '{';
  for (const [key, value] of entries) {
    let name = `${before}${JSON.stringify(key)}:`;
    for (const part of partsOf(value, holders)) {
      yield name + part;
      name = '';
      before = ',';
    }
  }
  yield before === '{' ? '{}' : '}';
}

/** Whether JSON writes the object member by member. */
function isPlainObject(value: unknown): value is Record<string, unknown> {
  if (typeof value !== 'object' || value === null || 'toJSON' in value) return false;
  const prototype: unknown = Object.getPrototypeOf(value);
  return prototype === Object.prototype || prototype === null;
}
