import { apiV2Routes } from '#api/route-table.ts';

/** All that an application can ask for. */
export const scopeNames: readonly string[] = [
  ...new Set([...apiV2Routes.values()].flatMap(({ scope }) => scope?.split(/ OR | AND /) ?? [])),
].sort();

/**
 * @param granted names with blanks between; empty for all.
 * @param required names joined by " OR " and, binding closer, " AND ".
 */
export function scopesAllow(granted: string, required: string): boolean {
  if (!granted) return true;
  const names = new Set(granted.split(' '));
  return required
    .split(' OR ')
    .some((alternative) => alternative.split(' AND ').every((name) => names.has(name)));
}
