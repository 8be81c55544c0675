/**
 * Gives what reads the names of files in an archive (ZIP), which are asked for in their order. The library takes
 * those for Latin letters that don't say how they are written, as Windows and older Macs leave them.
 */
export function createNameReader(archive: Uint8Array): (name: string) => string {
  const isUnicode = readMarks(archive);
  let index = 0;
  return (name) => {
    const isRight = isUnicode[index++] ?? true;
    if (isRight || /^[\0-\x7f]*$/.test(name)) return name;
    const bytes = Buffer.from(name, 'latin1');
    try {
      return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
    } catch {
      return Array.from(bytes, readOldSign).join('');
    }
  };
}

const readOldSign = (byte: number) =>
  byte < 0x80 ? String.fromCharCode(byte) : (oldSigns[byte - 0x80] ?? '');

/** The upper half of code page 850, which Windows has in archives to this day. */
const oldSigns =
  'ÇüéâäàåçêëèïîìÄÅÉæÆôöòûùÿÖÜø£Ø×ƒáíóúñÑªº¿®¬½¼¡«»░▒▓│┤ÁÂÀ©╣║╗╝¢¥┐└┴┬├─┼ãÃ╚╔╩╦╠═╬¤ðÐÊËÈıÍÎÏ┘┌█▄¦Ì▀ÓßÔÒõÕµþÞÚÛÙýÝ¯´\u00ad±‗¾¶§÷¸°¨·¹³²■\u00a0';

/** Of each entry in the list at the end of the archive, whether its name says that it is in Unicode. */
function readMarks(archive: Uint8Array): boolean[] {
  const bytes = Buffer.from(archive.buffer, archive.byteOffset, archive.byteLength);
  const end = bytes.lastIndexOf('PK\x05\x06', undefined, 'latin1');
  if (end < 0 || end + 22 > bytes.length) return [];
  const marks: boolean[] = [];
  for (let at = bytes.readUInt32LE(end + 16); at + 46 <= end; ) {
    if (bytes.readUInt32LE(at) !== 0x02014b50) break;
    marks.push((bytes.readUInt16LE(at + 8) & 0x800) > 0);
    const lengths = [28, 30, 32].map((place) => bytes.readUInt16LE(at + place));
    at += lengths.reduce((sum, length) => sum + length, 46);
  }
  return marks;
}
