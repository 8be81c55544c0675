/**
 * JSON as the cloud reads it: integers of 64 bits, such as revisions, become decimal texts, and
 * bytes become Base64.
 */
export function toJson(value: unknown): string {
  return JSON.stringify(value ?? null, function (this: Record<string, unknown>, key, encoded) {
    // `encoded` has been through toJSON, which spreads a Buffer into a list of numbers.
    const original = this[key];
    if (typeof original === 'bigint') return original.toString();
    if (original instanceof ArrayBuffer) return toBase64(new Uint8Array(original));
    if (ArrayBuffer.isView(original)) {
      return toBase64(new Uint8Array(original.buffer, original.byteOffset, original.byteLength));
    }
    return encoded;
  });
}

/** JSON for a header, which holds only ASCII. */
export function toHeaderJson(value: unknown): string {
  return toJson(value).replace(
    /[\u007f-\uffff]/g,
    (character) => `\\u${character.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );
}

export function toBase64(bytes: Uint8Array): string {
  // As many arguments as every engine takes in one call.
  const step = 0x8000;
  let text = '';
  for (let offset = 0; offset < bytes.length; offset += step) {
    text += String.fromCharCode(...bytes.subarray(offset, offset + step));
  }
  return btoa(text);
}
