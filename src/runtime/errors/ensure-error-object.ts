/** Whatever was thrown, as an error. */
export function ensureErrorObject(thrown: unknown): Error {
  if (thrown instanceof Error) return thrown;
  const error = new Error(String(thrown));
  Error.captureStackTrace?.(error, ensureErrorObject);
  return error;
}
