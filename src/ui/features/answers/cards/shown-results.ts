import { isRecord } from '#mesh/is-record.ts';
import type { ShownResult } from '#ui/features/results/entry.ts';

/** Results as the assistant sends them, as the rows of results take them. */
export function toShownResults(results: readonly unknown[]): ShownResult[] {
  return results.map(toCamelCase).filter(isShownResult);
}

function isShownResult(value: unknown): value is ShownResult {
  return isRecord(value) && typeof value.uuid === 'string' && typeof value.title === 'string';
}

/** Keys of maps are names of fields, not of ours. */
const maps = new Set(['highlights']);

function toCamelCase(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(toCamelCase);
  if (!isRecord(value)) return value;
  return Object.fromEntries(
    Object.entries(value).map(([key, field]) => [
      key.replace(/_([a-z0-9])/g, (_, letter: string) => letter.toUpperCase()),
      maps.has(key) ? field : toCamelCase(field),
    ]),
  );
}
