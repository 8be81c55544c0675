/**
 * Whether a Word, Excel or PowerPoint file has a password: it is then no archive, but an old container with
 * the encrypted archive in it.
 */
export function isLockedOfficeFile(bytes: Uint8Array): boolean {
  const file = Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const isContainer = file.length > 512 && file.readUInt32BE(0) === 0xd0cf11e0;
  return isContainer && file.includes(Buffer.from('EncryptedPackage', 'utf16le'));
}
