/*
 * Filters out rows that share a uuid or a canonical address with the demo content, so a row under
 * another uuid still goes if its address is the same. Welcome stacks are also recognized by their
 * name, even without demo content.
 */
import { isWelcomeStack } from '#stack-model/stack.ts';
import type { TypeaheadConfig, TypeaheadResult } from '../model.ts';
import { canonicalizeUrl } from '../web-address/canonicalize-url.ts';

/** Takes away what came with the account to show how it all works. */
export function dropExamples(
  rows: readonly TypeaheadResult[],
  demoContent: NonNullable<TypeaheadConfig['demoContent']>,
): TypeaheadResult[] {
  const ids = new Set(demoContent.map(({ uuid }) => uuid));
  const addresses = new Set(demoContent.map(({ url }) => canonicalizeUrl(url)));
  return rows.filter((row) => {
    if (row.type === 'stack' && isWelcomeStack(row.result)) {
      if (row.result.stack_data?.name?.includes('(Sample)')) return false;
    }
    // No ids means no demo content, so there are no addresses to compare either.
    if (ids.size === 0) return true;
    const url = 'url' in row.result ? row.result.url : undefined;
    return !ids.has(row.uuid) && !(url && addresses.has(canonicalizeUrl(url)));
  });
}
