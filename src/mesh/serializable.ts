/** Whether ports can carry the value. Functions, streams and other live objects can't be copied. */
export function isSerializable(value: unknown): boolean {
  try {
    structuredClone(value);
    return true;
  } catch {
    return false;
  }
}
