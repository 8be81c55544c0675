/*
 * Builds two locked files byte by byte: a PDF whose page contents are encrypted under a key made
 * from the given password, and a container with the two streams of an encrypted Word file. Both
 * rest on the small RC4 at the end, and the PDF also on chained MD5. Nothing random and no clock
 * goes in, so the same input gives the same bytes. Places and numbers refer to each other
 * throughout, so the order in which parts are added is part of the result.
 */
import { createHash } from 'node:crypto';

const md5 = (...parts: Uint8Array[]) => createHash('md5').update(Buffer.concat(parts)).digest();

/** Fills passwords up to 32 bytes, as the format has it. */
const padding = Buffer.from(
  '28bf4e5e4e758a4164004e56fffa01082e2e00b6d0683e802f0ca9fe6453697a',
  'hex',
);
/** Readers may do everything. */
const permissions = -4;

/** A file that no one reads without the password: 128 bits, as readers have known them since 2001. */
export function makeLockedPdf(pages: readonly (readonly string[])[], password: string): Buffer {
  // Goes into the key as well as the trailer. A reader derives the key from the trailer's copy, so
  // the two must be the same.
  const id = md5(Buffer.from('sample'));
  // Always 32 bytes: "harbour" takes 7 and the padding gives its first 25, while a password over
  // 32 bytes is cut.
  const padded = Buffer.concat([Buffer.from(password, 'latin1'), padding]).subarray(0, 32);
  // The one password also serves as the owner's. Here 51 rounds start from the plain bytes; the
  // key below has one MD5 over its parts and then 50 rounds, so both are hashed 51 times.
  const ownerKey = repeat(51, padded, (value) => md5(value));
  const owner = rc4Twenty(ownerKey, padded);
  const rights = Buffer.alloc(4);
  rights.writeInt32LE(permissions);
  const key = repeat(50, md5(padded, owner, rights, id), (value) => md5(value));
  // Readers compare the first 16 bytes; the zeros fill the entry up to its 32.
  const user = Buffer.concat([rc4Twenty(key, md5(padding, id)), Buffer.alloc(16)]);

  // An object's number is its index plus one: catalog 1, page tree 2, font 3, then a page and its
  // content in turn. The references in the texts count on this order.
  const objects: Uint8Array[] = [];
  const add = (text: string) => objects.push(Buffer.from(text, 'latin1'));
  const kids = pages.map((_, index) => `${4 + index * 2} 0 R`).join(' ');
  add('<< /Type /Catalog /Pages 2 0 R >>');
  add(`<< /Type /Pages /Kids [${kids}] /Count ${pages.length} >>`);
  add('<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>');
  for (const lines of pages) {
    // The content comes right after its page. For the first page three objects exist, so the page
    // becomes 4 and its content 5.
    const number = objects.length + 2;
    add(
      `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents ${number} 0 R /Resources << /Font << /F1 3 0 R >> >> >>`,
    );
    const drawn = lines.map((line) => `(${line}) Tj 0 -28 Td`).join(' ');
    const content = Buffer.from(`BT /F1 18 Tf 72 740 Td ${drawn} ET`, 'latin1');
    // Each stream has its own key, from the file's key, three bytes of object number and two of
    // generation, low bytes first. Object 5 gives 05 00 00 00 00.
    const place = Buffer.from([number & 255, number >> 8, 0, 0, 0]);
    const stream = rc4(md5(key, place), content);
    const head = Buffer.from(`<< /Length ${stream.length} >>\nstream\n`);
    objects.push(Buffer.concat([head, stream, Buffer.from('\nendstream')]));
  }

  const parts: Uint8Array[] = [Buffer.from('%PDF-1.4\n')];
  const length = () => parts.reduce((sum, part) => sum + part.length, 0);
  // The place is measured before the object is pushed. Each line of the table must be exactly 20
  // bytes, hence the ten digits and the space before the line break.
  const places = objects.map((object, index) => {
    const place = length();
    parts.push(Buffer.from(`${index + 1} 0 obj\n`), object, Buffer.from('\nendobj\n'));
    return `${String(place).padStart(10, '0')} 00000 n \n`;
  });
  const lock = `<< /Filter /Standard /V 2 /R 3 /Length 128 /P ${permissions} /O <${owner.toString('hex')}> /U <${user.toString('hex')}> >>`;
  const count = objects.length + 1;
  const start = length();
  const name = `<${id.toString('hex')}>`;
  parts.push(
    Buffer.from(
      `xref\n0 ${count}\n0000000000 65535 f \n${places.join('')}trailer\n<< /Size ${count} /Root 1 0 R /ID [${name} ${name}] /Encrypt ${lock} >>\nstartxref\n${start}\n%%EOF\n`,
    ),
  );
  return Buffer.concat(parts);
}

const repeat = (times: number, first: Buffer, change: (value: Buffer) => Buffer): Buffer => {
  let value = first;
  for (let time = 0; time < times; time++) value = change(value);
  return value;
};

/**
 * Round 0 uses the key as it is, round 19 has each of its bytes XORed with 19. Each round encrypts
 * the result of the one before.
 */
function rc4Twenty(key: Buffer, data: Buffer): Buffer {
  let result = data;
  for (let round = 0; round < 20; round++)
    result = rc4(
      key.map((byte) => byte ^ round),
      result,
    );
  return result;
}

/** Node has left it out, as it protects nothing any more. */
function rc4(key: Uint8Array, data: Uint8Array): Buffer {
  const state = Uint8Array.from({ length: 256 }, (_, index) => index);
  const at = (index: number) => state[index & 255] ?? 0;
  const swap = (a: number, b: number) => {
    [state[a & 255], state[b & 255]] = [at(b), at(a)];
  };
  // Mixes the key into the state. Here and below j may grow past 255, as reading and swapping look
  // at its low eight bits.
  for (let i = 0, j = 0; i < 256; i++) {
    j += at(i) + (key[i % key.length] ?? 0);
    swap(i, j);
  }
  let j = 0;
  return Buffer.from(
    data.map((byte, index) => {
      const i = index + 1;
      j += at(i);
      swap(i, j);
      return byte ^ at(at(i) + at(j));
    }),
  );
}

const sector = 512;

/** The container of a Word file with a password. What is in it was never a document: nobody knows the key. */
export function makeLockedOfficeFile(): Buffer {
  const [end, free, table] = [0xfffffffe, 0xffffffff, 0xfffffffd];
  // Shorter ones would need a table of their own.
  const streams = ['EncryptionInfo', 'EncryptedPackage'].map((name) => ({ name, sectors: 8 }));
  // Sector 0 comes after this header, so sector n starts at byte (n + 1) * 512. The 9 at place 30
  // says the same size as a power of two.
  const header = Buffer.alloc(sector, 0);
  Buffer.from('d0cf11e0a1b11ae1', 'hex').copy(header);
  for (const [place, value] of [
    [24, 0x3e],
    [26, 3],
    [28, 0xfffe],
    [30, 9],
    [32, 6],
  ] as const) {
    header.writeUInt16LE(value, place);
  }
  for (const [place, value] of [
    [44, 1],
    [48, 1],
    [56, 4096],
    [60, end],
    [68, end],
  ] as const) {
    header.writeUInt32LE(value, place);
  }
  header.fill(0xff, 76);
  header.writeUInt32LE(0, 76);

  // Sector 0 holds this table and marks itself as such; sector 1 is the directory, a chain of one.
  const chains = Buffer.alloc(sector, 0xff);
  chains.writeUInt32LE(table, 0);
  chains.writeUInt32LE(end, 4);
  const directory = Buffer.alloc(sector);
  const addEntry = (index: number, name: string, kind: number, start: number, size: number) => {
    const at = index * 128;
    directory.write(name, at, 'utf16le');
    directory.writeUInt16LE(name.length * 2 + 2, at + 64);
    directory.writeUInt8(kind, at + 66);
    directory.writeUInt8(1, at + 67);
    directory.writeUInt32LE(free, at + 68);
    // The root points to entry 1 as its child, and entry 1 to entry 2 as its right sibling.
    // Shorter names sort first, so "EncryptionInfo" has to stand before "EncryptedPackage".
    directory.writeUInt32LE(kind === 2 && index === 1 ? 2 : free, at + 72);
    directory.writeUInt32LE(kind === 5 ? 1 : free, at + 76);
    directory.writeUInt32LE(start, at + 116);
    directory.writeUInt32LE(size, at + 120);
  };
  addEntry(0, 'Root Entry', 5, end, 0);
  let next = 2;
  const contents = streams.map(({ name, sectors }, index) => {
    addEntry(index + 1, name, 2, next, sectors * sector);
    for (let place = 0; place < sectors; place++, next++) {
      // Each sector names the one after it. The first stream runs from 2 to 9, where its chain
      // ends, and the second from 10 to 17.
      chains.writeUInt32LE(place === sectors - 1 ? end : next + 1, next * 4);
    }
    return rc4(Buffer.from(name), Buffer.alloc(sectors * sector));
  });
  return Buffer.concat([header, chains, directory, ...contents]);
}
