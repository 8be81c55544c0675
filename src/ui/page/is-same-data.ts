import { replaceEqualDeep } from '@tanstack/react-query';

/** Compares plain data, such as services tell and the cloud answers. Anything else only equals itself. */
export function isSameData(a: unknown, b: unknown): boolean {
  return replaceEqualDeep(a, b) === a;
}
