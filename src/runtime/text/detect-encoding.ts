/** By the byte-order mark, or because it can only be UTF-8. Undefined for what has to be guessed. */
export function detectEncoding(bytes: Uint8Array): string | undefined {
  const [first, second] = bytes;
  if (first === 0xfe && second === 0xff) return 'utf-16be';
  if (first === 0xff && second === 0xfe) return 'utf-16le';
  // Texts in UTF-16 without a mark have zeros, and may look like UTF-8 apart from that.
  return !bytes.includes(0) && isUtf8(bytes) ? 'utf-8' : undefined;
}

function isUtf8(bytes: Uint8Array): boolean {
  try {
    new TextDecoder('utf-8', { fatal: true }).decode(bytes);
    return true;
  } catch {
    return false;
  }
}
