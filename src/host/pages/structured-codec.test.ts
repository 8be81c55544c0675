/*
 * Checks that values come through encoding and decoding as `structuredClone` would copy them, and
 * where the codec departs from that on purpose. Plain values go through `copy`, which encodes and
 * decodes in one synchronous step; values with files have to be awaited instead. One codec serves
 * all tests, since what it notes about objects and buffers lasts for a single message. The last
 * test runs the codec from its source text in a separate context.
 */
import { runInNewContext } from 'node:vm';
import { describe, expect, test, vi } from 'vitest';
import { createStructuredCodec } from './structured-codec.ts';

const codec = createStructuredCodec();
/** Of a value without files. */
const encode = (value: unknown) => {
  const encoded = codec.encode(value);
  // Only files make `encode` answer with a promise, so a value that holds one fails here and not
  // later in `decode`.
  if (encoded instanceof Promise) throw new Error('There is nothing to wait for');
  return encoded;
};
const copy = (value: unknown) => codec.decode(encode(value));

class Point {
  x = 1;
  /**
   * Has to arrive as a member that is present; the getter below sits on the prototype, so it is
   * not copied.
   */
  y = undefined;
  get sum() {
    return this.x;
  }
}

/**
 * The keys become test names. The long empty array passes quickly because it has no keys: only its
 * length is written, and no loop runs over its elements.
 */
const examples: Record<string, unknown> = {
  'absent values': [undefined, null, { gone: undefined }],
  numbers: [0, -0, 1.5, Number.NaN, Number.POSITIVE_INFINITY, Number.NEGATIVE_INFINITY],
  'big integers': [0n, -(2n ** 80n)],
  'texts with halves of characters': ['a\ud800b', '\u2028', '!', 'ü😀'],
  'dates, also invalid ones': [new Date(0), new Date(Number.NaN)],
  'regular expressions': /a\/b/giu,
  'maps and sets': new Map<unknown, unknown>([
    [{ key: 1 }, new Set([1, undefined, new Set()])],
    [Number.NaN, 'x'],
  ]),
  'members that look like our own marks': { $: 'date', time: 0, inner: { $: { $: 1 } } },
  'a member named __proto__': JSON.parse('{"__proto__": {"admin": true}, "a": [{}]}'),
  'members in the order of their numbers': { b: new Uint8Array([1]), 2: new Uint8Array([2]) },
  'class instances as plain objects': new Point(),
  'objects without a prototype': Object.assign(Object.create(null), { a: 1 }),
  // biome-ignore lint/suspicious/noSparseArray: holes are what is tested
  'arrays with holes': [1, , 3, undefined, ,],
  'long empty arrays': new Array(4_000_000_000),
  'arrays with members': /(?<year>\d+)/.exec('in 1999'),
  'boxed values': [Object(true), Object('text'), Object(5n)],
  'binary data': {
    bytes: new Uint8Array([1, 2, 3]),
    buffer: new Uint8Array([4, 5]).buffer,
    floats: new Float64Array([0.1, Number.NaN]),
    view: new DataView(new ArrayBuffer(3)),
    big: new BigInt64Array([-1n]),
    none: new Uint16Array(),
  },
};

test.each(Object.entries(examples))('%s arrive as structuredClone copies them', (_, value) => {
  // Unlike `toEqual`, this tells holes and members that are undefined from absent ones, and
  // compares types.
  expect(copy(value)).toStrictEqual(structuredClone(value));
});

test('objects that occur twice and cycles stay what they are', () => {
  const shared = { list: [new Date(1)] };
  const value: Record<string, unknown> = { first: shared, map: new Map([[shared, shared.list]]) };
  // Objects are numbered as they are begun: `value` 0, `shared` 1, its list 2, the date 3, the map
  // 4. So this member travels as a reference to 0, and the map's entry as references to 1 and 2.
  value.self = value;
  const result = copy(value) as typeof value;
  expect(result.self).toBe(result);
  expect([...(result.map as Map<unknown, unknown>)]).toEqual([[result.first, shared.list]]);
  expect([...(result.map as Map<unknown, unknown>).keys()][0]).toBe(result.first);
});

describe('errors', () => {
  test('keep type, message, stack and cause', () => {
    const error = new RangeError('too far', { cause: { limit: 5n } });
    const result = copy(error);
    expect(result).toBeInstanceOf(RangeError);
    expect(result).toMatchObject({ message: 'too far', stack: error.stack, cause: { limit: 5n } });
    // `stack` and `cause` must not be enumerable, as on an error that was thrown here.
    expect(Object.keys(result as Error)).toEqual([]);
  });

  test('of the platform keep their name', () => {
    const result = copy(new DOMException('stopped', 'AbortError'));
    expect(result).toBeInstanceOf(DOMException);
    expect(result).toMatchObject({ name: 'AbortError', message: 'stopped' });
  });
});

test('files arrive with their contents, in the order of sending', async () => {
  const bytes = new Uint8Array([1, 2]);
  const file = new File(['a', 'bc'], 'notes.txt', { type: 'text/plain', lastModified: 5 });
  const received: unknown[] = [];
  const send = codec.createSender((message) => received.push(...codec.decodeAll(message)));
  send({ file, again: file, bytes, blob: new Blob(['ü'], { type: 'x/y' }), end: new Date(1) });
  // The message still waits for its files, so this change would arrive if `encode` had not copied
  // the bytes.
  bytes[0] = 9;
  // Needs no waiting itself, yet must not overtake the message before it.
  send('later');
  await vi.waitFor(() => expect(received).toHaveLength(2));
  // Nothing waits any more, so both travel in one message, split at line breaks. The break inside
  // the second text is escaped by JSON and does not split it.
  for (const text of ['together', 'with\nlines']) send(text);
  await vi.waitFor(() => expect(received).toHaveLength(4));

  const [first, ...others] = received as [Record<string, File>, ...unknown[]];
  expect(others).toEqual(['later', 'together', 'with\nlines']);
  expect(first).toMatchObject({ bytes: new Uint8Array([1, 2]), end: new Date(1) });
  expect(first.again).toBe(first.file);
  expect(first.file).toBeInstanceOf(File);
  expect(first.file).toMatchObject({ name: 'notes.txt', type: 'text/plain', lastModified: 5 });
  expect(await first.file?.text()).toBe('abc');
  expect([first.blob?.type, await first.blob?.text()]).toEqual(['x/y', 'ü']);
});

test('a file that has become unreadable arrives as the reason', async () => {
  const gone = new Blob(['a']);
  gone.arrayBuffer = () => Promise.reject(new DOMException('moved', 'NotReadableError'));
  // The bytes after the unreadable file show that it takes no room: a wrong offset would spoil the
  // 7.
  const result = codec.decode(await codec.encode([gone, new Uint8Array([7])]));
  expect(result).toMatchObject([
    { name: 'NotReadableError', message: 'moved' },
    new Uint8Array([7]),
  ]);
});

test.each([
  [() => 1],
  [Symbol('s')],
  [{ deep: [Promise.resolve()] }],
  [new WeakMap()],
  [new Headers({ a: 'b' })],
])('what cannot be cloned is refused: %s', (value) => {
  // The error comes at once, not as a rejected promise, also for a value deep inside.
  expect(() => codec.encode(value)).toThrow(expect.objectContaining({ name: 'DataCloneError' }));
});

test('a view brings only its own part of the buffer', () => {
  const pool = new TextEncoder().encode('secret text secret');
  const result = copy(pool.subarray(7, 11)) as Uint8Array;
  // Reads the whole buffer behind the view, where the neighbouring text would show up.
  expect(new TextDecoder().decode(result.buffer as ArrayBuffer)).toBe('text');
});

test('a message that is cut off is refused', () => {
  const message = encode(new Uint8Array(100)) as Uint8Array;
  // The text takes 46 bytes, so the buffer starts at 56 and needs to reach 156; only 90 are left.
  expect(() => codec.decode(message.subarray(0, 90))).toThrow(RangeError);
});

test('works as a text without the module around it', () => {
  const globals = { DOMException, TextEncoder, TextDecoder, Blob, MessagePort };
  const text = runInNewContext(
    `const codec = (${createStructuredCodec})(); codec.encode(codec.decode('!{"$":"set","values":[1]}'))`,
    globals,
  );
  // A string crosses between contexts unchanged, whereas a Set made over there would not be an
  // instance of the Set here.
  expect(codec.decode(text)).toEqual(new Set([1]));
});
