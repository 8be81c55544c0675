/** Bytes. What the server's own hash of a file uses; another size gives other hashes. */
export const contentHashBlockSize = 4 * 1024 * 1024;

/**
 * Hash by which the cloud knows the content of a file: SHA-256 over the SHA-256 of each block, as
 * lower-case hexadecimal digits. Null for what isn't a body, and when hashing fails.
 */
export async function computeContentHash(body: unknown): Promise<string | null> {
  if (!globalThis.crypto?.subtle) return null;
  try {
    if (isBlobBody(body)) return await hashBlobBlocks(body);
    const view = toByteView(body);
    return view && (await hashBufferBlocks(view));
  } catch {
    return null;
  }
}

/** Reads one block at a time, so that a file may be larger than the memory. */
export async function hashBlobBlocks(blob: Blob): Promise<string> {
  const digests: Uint8Array[] = [];
  for (let offset = 0; offset < blob.size; offset += contentHashBlockSize) {
    const block = await blob.slice(offset, offset + contentHashBlockSize).arrayBuffer();
    digests.push(await digestBlock(new Uint8Array(block)));
  }
  return hashConcatenatedDigests(digests);
}

export async function hashBufferBlocks(view: Uint8Array<ArrayBuffer>): Promise<string> {
  const digests: Uint8Array[] = [];
  for (let offset = 0; offset < view.length; offset += contentHashBlockSize) {
    digests.push(await digestBlock(view.subarray(offset, offset + contentHashBlockSize)));
  }
  return hashConcatenatedDigests(digests);
}

export async function hashConcatenatedDigests(digests: readonly Uint8Array[]): Promise<string> {
  const joined = new Uint8Array(32 * digests.length);
  for (const [index, digest] of digests.entries()) joined.set(digest, 32 * index);
  return encodeContentHash(await digestBlock(joined));
}

export function isBlobBody(body: unknown): body is Blob {
  return typeof Blob !== 'undefined' && body instanceof Blob;
}

/** The body's own memory, not a copy. */
export function toByteView(body: unknown): Uint8Array<ArrayBuffer> | null {
  if (body instanceof ArrayBuffer) return new Uint8Array(body);
  if (ArrayBuffer.isView(body) && body.buffer instanceof ArrayBuffer) {
    return new Uint8Array(body.buffer, body.byteOffset, body.byteLength);
  }
  return null;
}

async function digestBlock(block: Uint8Array<ArrayBuffer>): Promise<Uint8Array> {
  return new Uint8Array(await crypto.subtle.digest('SHA-256', block));
}

function encodeContentHash(digest: Uint8Array): string {
  return Array.from(digest, (byte) => byte.toString(16).padStart(2, '0')).join('');
}
