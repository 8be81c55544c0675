import { isRecord } from '#mesh/is-record.ts';
import { camelCased } from '#runtime/camel-cased.ts';
import type { ShownResult } from '#ui/features/results/entry.ts';

/** Class of a list of them among the parts of an answer. */
export const resultList = 'answer-results';

/** Results as the assistant sends them, as the rows of results take them. */
export function toShownResults(results: readonly unknown[]): ShownResult[] {
  return results.flatMap((result) => {
    if (!isRecord(result)) return [];
    // The keys of the highlights name the fields of the record as the cloud has it.
    const { highlights } = result;
    const shown = { ...camelCased(result), ...(highlights !== undefined && { highlights }) };
    return isShownResult(shown) ? [shown] : [];
  });
}

function isShownResult(value: object): value is ShownResult {
  const { uuid, title } = value as Partial<ShownResult>;
  return typeof uuid === 'string' && typeof title === 'string';
}
