import type { StackItem } from '#api/records/stack.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import type { BulkEditOptions } from '#services/stacks/contract.ts';
import { shortcutSortKeyUpdate } from '#stack-model/item-sort-keys.ts';

export interface SortKeyRepairs {
  namespaceId: string | undefined;
  /** Names what the user was doing, in reports of failures. */
  op: string;
  repairedLinks: readonly Pick<StackItem, '.tag' | 'api_file_id' | 'sort_key'>[];
  /** "callerOwnsCache" says that the page shows the new keys already. */
  cacheBehavior?: BulkEditOptions['cacheBehavior'];
  useV2Api?: boolean;
}

/** Stores repaired keys while the user goes on. Never fails: the next repair finds what is left. */
export async function persistSortKeyRepairs(repairs: SortKeyRepairs): Promise<void> {
  const { namespaceId, op, repairedLinks, cacheBehavior, useV2Api } = repairs;
  if (!namespaceId || repairedLinks.length === 0) return;
  const options = {
    ...(cacheBehavior === 'callerOwnsCache' && { cacheBehavior }),
    ...(useV2Api && { useV2Api }),
  };
  try {
    await getp('stacks').updateStackItems(
      namespaceId,
      repairedLinks.map((link) => shortcutSortKeyUpdate(link, link.sort_key ?? '')),
      ...(Object.keys(options).length > 0 ? [options] : []),
    );
  } catch (error) {
    reportLogOnlyError(ensureErrorObject(error), 'Background sort key repair failed', { op });
  }
}
