/** Revisions and other integers of 64 bits become texts. */
export function toJson(value: unknown): string {
  return JSON.stringify(value ?? null, (_, member) =>
    typeof member === 'bigint' ? member.toString() : member,
  );
}

/** Headers hold only ASCII. */
export function toHeaderJson(value: unknown): string {
  return toJson(value).replace(
    /[\u007f-\uffff]/g,
    (character) => `\\u${character.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );
}
