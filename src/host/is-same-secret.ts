import { createHash, timingSafeEqual } from 'node:crypto';

/** Takes as long for every wrong secret, so that nobody can find it out letter by letter. */
export function isSameSecret(given: string, expected: string): boolean {
  const digest = (text: string) => createHash('sha256').update(text).digest();
  return timingSafeEqual(digest(given), digest(expected));
}
