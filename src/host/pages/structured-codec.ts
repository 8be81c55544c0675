/**
 * Turns values into messages of a WebSocket and back, so that the receiver gets what
 * `structuredClone` would give: big integers, dates, maps, sets, binary data, files, images, errors,
 * holes, absent values, objects that occur twice, cycles. All else throws a DataCloneError.
 *
 * Unlike there, a view of an array buffer brings only its own part of the buffer along: Node keeps
 * small buffers of different owners in one.
 */
export interface StructuredCodec {
  /** Text unless the value holds binary data. Later if it holds files, which have to be read first. */
  encode(value: unknown): Encoded | Promise<Encoded>;
  decode(message: string | ArrayBuffer | Uint8Array): unknown;
  /**
   * A function that encodes values and hands them to `post` in the order in which it got them. It
   * throws at once what `encode` throws. What is sent in one go travels together, for `decodeAll`.
   */
  createSender(post: (message: Encoded) => void): (value: unknown) => void;
  decodeAll(message: string | ArrayBuffer | Uint8Array): unknown[];
}

export type Encoded = string | Uint8Array<ArrayBuffer>;

/**
 * The text of this function also goes to the pages, so it can use nothing from outside itself but
 * types and what both Node and browsers have.
 *
 * A message is JSON. Most values are their own JSON; the others are written as `{"$": kind, …}`,
 * and a "!" before the text says that there are such. When there is binary data, the message is
 * binary: length of the text (32 bits, little endian), text, then each buffer, aligned to 8 bytes.
 */
export function createStructuredCodec(): StructuredCodec {
  type Tagged =
    | { $: 'undefined' }
    | { $: 'number' | 'bigint'; text: string }
    /** The object that was begun as the n-th of the message. */
    | { $: 'again'; index: number }
    /** An object that has a member "$" itself. */
    | { $: 'object'; members: Record<string, unknown> }
    /** An array with holes or with members beside its elements. */
    | { $: 'array'; length: number; members: [string, unknown][] }
    | { $: 'date'; time: number | null }
    | { $: 'regexp'; source: string; flags: string }
    | { $: 'boxed'; value: unknown }
    | { $: 'map'; entries: [unknown, unknown][] }
    | { $: 'set'; values: unknown[] }
    | { $: 'buffer'; length: number }
    | { $: 'view'; type: string; length: number }
    | { $: 'blob'; type: string; length: number; file?: { name: string; lastModified: number } }
    | { $: 'image'; size: [number, number]; data: unknown; settings: Record<string, unknown> }
    | { $: 'error'; name: string; message: string; stack: string; cause?: unknown }
    | { $: 'exception'; name: string; message: string };

  const viewType = /^((Big)?(Ui|I)nt|Float)\d+(Clamped)?Array$|^DataView$/;
  const errorTypes = {
    Error,
    EvalError,
    RangeError,
    ReferenceError,
    SyntaxError,
    TypeError,
    URIError,
  };
  const alignment = 8;
  /** JSON has line breaks only between its parts, and ours has none there. */
  const separator = '\n';
  /** Characters. */
  const longestJoined = 65_536;
  const aligned = (length: number) => Math.ceil(length / alignment) * alignment;
  const has = <T extends object>(table: T, key: string): key is keyof T & string =>
    Object.hasOwn(table, key);
  const refuse = (what: string) => {
    throw new DOMException(`${what} could not be cloned.`, 'DataCloneError');
  };

  const ownMember = (value: unknown) => ({
    value,
    configurable: true,
    enumerable: true,
    writable: true,
  });
  const setMember = (target: Record<string, unknown>, key: string, value: unknown) => {
    // An assignment to this name would change the prototype.
    if (key === '__proto__') Object.defineProperty(target, key, ownMember(value));
    else target[key] = value;
  };

  const isImage = (value: object): value is ImageData =>
    Reflect.get(value, Symbol.toStringTag) === 'ImageData';
  const makeImage = (
    data: unknown,
    [width, height]: [number, number],
    settings: Record<string, unknown>,
  ): object => {
    const type: unknown = Reflect.get(globalThis, 'ImageData');
    if (typeof type === 'function') return Reflect.construct(type, [data, width, height, settings]);
    // Node has no images. It gets the same members, and can hand them to another page.
    const mark = { [Symbol.toStringTag]: 'ImageData' };
    return Object.assign(Object.create(mark), { data, width, height, ...settings });
  };

  function encode(root: unknown): Encoded | Promise<Encoded> {
    const seen = new Map<object, number>();
    const buffers: (Uint8Array | Promise<Uint8Array>)[] = [];
    let hasFiles = false;
    let isTagged = false;

    const tag = (tagged: Tagged): Tagged => {
      isTagged = true;
      return tagged;
    };

    const write = (value: unknown): unknown => {
      switch (typeof value) {
        case 'string':
        case 'boolean':
          return value;
        case 'number':
          if (Number.isFinite(value) && !Object.is(value, -0)) return value;
          return tag({ $: 'number', text: Object.is(value, -0) ? '-0' : String(value) });
        case 'undefined':
          return tag({ $: 'undefined' });
        case 'bigint':
          return tag({ $: 'bigint', text: String(value) });
        case 'object':
          return value === null ? null : writeObject(value);
        default:
          return refuse(String(value));
      }
    };

    const writeObject = (value: object): unknown => {
      const index = seen.get(value);
      if (index !== undefined) return tag({ $: 'again', index });
      seen.set(value, seen.size);

      if (Array.isArray(value)) return writeArray(value);
      const prototype: unknown = Object.getPrototypeOf(value);
      if (prototype === Object.prototype || prototype === null) return writeMembers(value);

      if (value instanceof Date) {
        const time = value.getTime();
        return tag({ $: 'date', time: Number.isNaN(time) ? null : time });
      }
      if (value instanceof Map) {
        const entries = [...value].map(([key, item]): [unknown, unknown] => [
          write(key),
          write(item),
        ]);
        return tag({ $: 'map', entries });
      }
      if (value instanceof Set)
        return tag({ $: 'set', values: Array.from(value, (item) => write(item)) });
      if (value instanceof ArrayBuffer) {
        buffers.push(new Uint8Array(value));
        return tag({ $: 'buffer', length: value.byteLength });
      }
      if (ArrayBuffer.isView(value)) {
        buffers.push(new Uint8Array(value.buffer, value.byteOffset, value.byteLength));
        // Node's Buffer and other subclasses arrive as what they extend.
        const type =
          value instanceof DataView ? 'DataView' : Reflect.get(value, Symbol.toStringTag);
        return tag({ $: 'view', type: String(type), length: value.byteLength });
      }
      if (value instanceof Blob) return writeBlob(value);
      if (isImage(value)) {
        const { width, height, data, colorSpace } = value;
        const pixelFormat: unknown = Reflect.get(value, 'pixelFormat');
        const settings = { colorSpace, ...(typeof pixelFormat === 'string' && { pixelFormat }) };
        return tag({ $: 'image', size: [width, height], data: write(data), settings });
      }
      if (value instanceof Error) return writeError(value);
      if (value instanceof RegExp) {
        return tag({ $: 'regexp', source: value.source, flags: value.flags });
      }
      if (
        value instanceof Boolean ||
        value instanceof Number ||
        value instanceof String ||
        value instanceof BigInt
      ) {
        return tag({ $: 'boxed', value: write(value.valueOf()) });
      }
      // Objects of the platform keep their contents elsewhere: nothing of those would arrive.
      const kind = Object.prototype.toString.call(value);
      return kind === '[object Object]' ? writeMembers(value) : refuse(kind);
    };

    const writeBlob = (blob: Blob): Tagged => {
      hasFiles = true;
      const { type, size: length } = blob;
      const tagged: Tagged = { $: 'blob', type, length };
      if (blob instanceof File) {
        tagged.file = { name: blob.name, lastModified: blob.lastModified };
      }
      const read = blob.arrayBuffer().then(
        (buffer) => new Uint8Array(buffer),
        // It was changed or deleted since the user chose it. The receiver gets that in its place.
        ({ name, message }: Error) => {
          Object.assign(tagged, { $: 'exception', name, message });
          return new Uint8Array();
        },
      );
      buffers.push(read);
      return tag(tagged);
    };

    const writeArray = (value: readonly unknown[]): unknown => {
      const keys = Object.keys(value);
      // Elements come first, in order: without holes and other members the last key is the last index.
      if (keys.length !== value.length || Number(keys.at(-1) ?? -1) !== value.length - 1) {
        const members = Object.entries(value).map(([key, item]): [string, unknown] => [
          key,
          write(item),
        ]);
        return tag({ $: 'array', length: value.length, members });
      }
      // A plain loop: half of the time of sending a list went into the shorter forms.
      const items = new Array<unknown>(value.length);
      for (let index = 0; index < value.length; index += 1) items[index] = write(value[index]);
      return items;
    };

    const writeMembers = (value: object): unknown => {
      const source = value as Record<string, unknown>;
      const members: Record<string, unknown> = {};
      for (const key of Object.keys(source)) setMember(members, key, write(source[key]));
      return '$' in members ? tag({ $: 'object', members }) : members;
    };

    const writeError = (error: Error): unknown => {
      const { name, message } = error;
      if (error instanceof DOMException) return tag({ $: 'exception', name, message });
      return tag({
        $: 'error',
        name: has(errorTypes, name) ? name : 'Error',
        message: String(message),
        stack: String(error.stack),
        ...(Object.hasOwn(error, 'cause') && { cause: write(error.cause) }),
      });
    };

    const written = write(root);
    if (!hasFiles) return join(written, isTagged, buffers as Uint8Array[]);
    // The sender may change its data while the files are read.
    const copies = buffers.map((buffer) => ('slice' in buffer ? buffer.slice() : buffer));
    return Promise.all(copies).then((read) => join(written, isTagged, read));
  }

  function join(written: unknown, isTagged: boolean, buffers: readonly Uint8Array[]): Encoded {
    const text = `${isTagged ? '!' : ''}${JSON.stringify(written)}`;
    if (buffers.length === 0) return text;

    const head = new TextEncoder().encode(text);
    let position = aligned(4 + head.length);
    const total = buffers.reduce((sum, buffer) => sum + aligned(buffer.length), position);
    const message = new Uint8Array(total);
    new DataView(message.buffer).setUint32(0, head.length, true);
    message.set(head, 4);
    for (const buffer of buffers) {
      message.set(buffer, position);
      position += aligned(buffer.length);
    }
    return message;
  }

  function decode(message: string | ArrayBuffer | Uint8Array): unknown {
    if (typeof message === 'string') return decodeText(message, new Uint8Array(), 0);
    const bytes = message instanceof ArrayBuffer ? new Uint8Array(message) : message;
    const length = new DataView(bytes.buffer, bytes.byteOffset, bytes.length).getUint32(0, true);
    const text = new TextDecoder().decode(bytes.subarray(4, 4 + length));
    return decodeText(text, bytes, aligned(4 + length));
  }

  function decodeText(text: string, bytes: Uint8Array, firstBuffer: number): unknown {
    if (!text.startsWith('!')) return JSON.parse(text);
    /** In the order in which the sender began them. */
    const objects: object[] = [];
    let position = firstBuffer;

    const keep = <T extends object>(object: T): T => {
      objects.push(object);
      return object;
    };
    const takeBuffer = (length: number): ArrayBuffer => {
      if (position + length > bytes.length) throw new RangeError('The message is cut off');
      const buffer = new Uint8Array(length);
      buffer.set(bytes.subarray(position, position + length));
      position += aligned(length);
      return buffer.buffer;
    };

    /** Makes the parsed JSON into the value, in place where it can stay. */
    const read = (json: unknown): unknown => {
      if (typeof json !== 'object' || json === null) return json;
      if (Array.isArray(json)) {
        keep(json);
        for (let index = 0; index < json.length; index += 1) json[index] = read(json[index]);
        return json;
      }
      if (Object.hasOwn(json, '$')) return readTagged(json as Tagged);
      return readMembers(json as Record<string, unknown>);
    };

    const readMembers = (json: Record<string, unknown>): object => {
      keep(json);
      for (const [key, value] of Object.entries(json)) {
        if (typeof value === 'object' && value !== null) setMember(json, key, read(value));
      }
      return json;
    };

    const readTagged = (json: Tagged): unknown => {
      switch (json.$) {
        case 'undefined':
          return undefined;
        case 'number':
          return Number(json.text);
        case 'bigint':
          return BigInt(json.text);
        case 'again':
          return objects[json.index];
        case 'object':
          return readMembers(json.members);
        case 'array': {
          const array = keep(new Array<unknown>(json.length));
          for (const [key, value] of json.members) {
            Object.defineProperty(array, key, ownMember(read(value)));
          }
          return array;
        }
        case 'date':
          return keep(new Date(json.time ?? Number.NaN));
        case 'regexp':
          return keep(new RegExp(json.source, json.flags));
        case 'boxed':
          return keep(Object(read(json.value)));
        case 'map': {
          const map = keep(new Map<unknown, unknown>());
          for (const [key, value] of json.entries) map.set(read(key), read(value));
          return map;
        }
        case 'set': {
          const set = keep(new Set<unknown>());
          for (const value of json.values) set.add(read(value));
          return set;
        }
        case 'buffer':
          return keep(takeBuffer(json.length));
        case 'view': {
          const type: unknown = viewType.test(json.type) && Reflect.get(globalThis, json.type);
          if (typeof type !== 'function') throw new TypeError(`Unknown binary type ${json.type}`);
          return keep(Reflect.construct(type, [takeBuffer(json.length)]));
        }
        case 'blob': {
          const { type, file } = json;
          const parts = [takeBuffer(json.length)];
          if (!file) return keep(new Blob(parts, { type }));
          return keep(new File(parts, file.name, { type, lastModified: file.lastModified }));
        }
        case 'image': {
          const index = objects.push(json) - 1;
          const image = makeImage(read(json.data), json.size, json.settings);
          objects[index] = image;
          return image;
        }
        case 'error': {
          const type = has(errorTypes, json.name) ? errorTypes[json.name] : Error;
          const error = keep(new type(json.message));
          Object.defineProperty(error, 'stack', {
            value: json.stack,
            configurable: true,
            writable: true,
          });
          if (Object.hasOwn(json, 'cause')) {
            Object.defineProperty(error, 'cause', {
              value: read(json.cause),
              configurable: true,
              writable: true,
            });
          }
          return error;
        }
        case 'exception':
          return keep(new DOMException(json.message, json.name));
        default:
          json satisfies never;
          throw new TypeError('Unknown kind of value');
      }
    };

    return read(JSON.parse(text.slice(1)));
  }

  function createSender(post: (message: Encoded) => void): (value: unknown) => void {
    /** Of this moment. A call is several small messages, and each costs more than its contents. */
    let texts: string[] = [];
    const flush = () => {
      const message = texts.join(separator);
      texts = [];
      if (message) post(message);
    };
    const add = (message: Encoded) => {
      if (typeof message !== 'string' || message.length > longestJoined) {
        flush();
        post(message);
      } else if (texts.push(message) === 1) queueMicrotask(flush);
    };
    /** Present while a message waits for its files. */
    let last: Promise<void> | undefined;
    return (value) => {
      const encoded = encode(value);
      if (!last && !(encoded instanceof Promise)) {
        add(encoded);
        return;
      }
      const turn = Promise.all([encoded, last]).then(([message]) => {
        if (last === turn) last = undefined;
        add(message);
      });
      last = turn;
    };
  }

  const decodeAll = (message: string | ArrayBuffer | Uint8Array) =>
    typeof message === 'string' ? message.split(separator).map(decode) : [decode(message)];

  return { encode, decode, createSender, decodeAll };
}
