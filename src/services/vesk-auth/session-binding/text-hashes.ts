/** The first eight bytes of the text's SHA-256 digest. */
export async function hash64(text: string): Promise<{ hi: number; lo: number }> {
  const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text));
  const view = new DataView(digest);
  return { hi: view.getUint32(0), lo: view.getUint32(4) };
}

/** FNV-1a with 32 bits. */
export function hash32(text: string): number {
  let hash = 0x811c9dc5;
  for (const byte of new TextEncoder().encode(text)) {
    hash = Math.imul(hash ^ byte, 0x01000193);
  }
  return hash >>> 0;
}
