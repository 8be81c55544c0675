/**
 * Makes a text stand for itself in a LIKE pattern whose escape character is the backslash. The
 * pattern still has to be bound as a parameter.
 */
export function escapeSqlLike(text: string): string {
  return text.replace(/[\\%_]/g, '\\$&');
}
