/*
 * Writes found titles back to the cloud in the background, spaced out so that a long list causes
 * no burst. Each change of the inputs aborts the running pass and starts a new one, while the
 * queue and the set of written titles are shared by the whole module and outlive both passes and
 * components. A pass takes one item at a time and waits for its write before it looks at the next.
 */
import { useEffect } from 'react';
import type { Stack, StackItem } from '#api/records/stack.ts';
import { getp } from '#mesh/services.ts';
import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { sleep } from '#runtime/sleep.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import { isShortcutItem } from '#stack-model/stack.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import { useStacksV2Apis } from '#ui/features/stacks/entry.ts';
import { hydrateStackItem, type ItemMetadata } from './item-metadata.ts';

const log = tagged('stack-item-titles');

/** Milliseconds between two writes. */
const gapMs = 100;

/** Each title is written once, whatever changes meanwhile: one that the cloud refuses would never end. */
const written = new Set<string>();
/** Every write changes the items, which begins the work anew. */
const writes = new SerialQueue();

/** Stores titles that were found for links that had none, one after the other. */
export function useHydrateStackItemTitles(
  stack: Stack | undefined,
  items: readonly StackItem[] | undefined,
  metadata: ItemMetadata | undefined,
  enabled: boolean,
): void {
  const useV2 = useStacksV2Apis();
  const { namespace_id: namespaceId, sharing_id: shareId } = stack ?? {};
  useEffect(() => {
    // A write needs an id to address the stack: the namespace id, or the share id when the V2
    // calls are in use.
    if (!enabled || !items || !metadata || !(namespaceId || (useV2 && shareId))) return;
    const abort = new AbortController();
    // Runs when its turn in the queue comes, which may be much later, so it checks again for an
    // abort and for a title that another pass has written meanwhile.
    const store = async (item: StackItem) => {
      const { api_file_id = '', metadata_title } = item;
      // The title is part of the key, so the same item may be written again once it has a
      // different title.
      const key = `${api_file_id} ${metadata_title}`;
      if (!api_file_id || !metadata_title || abort.signal.aborted || written.has(key)) return;
      // The cloud doesn't know one that is only being added. It comes again with its own id.
      if (isTemporaryId(api_file_id)) return;
      // Noted before the call, not after it: a refused title stays noted, and a new pass during
      // the call doesn't send it twice.
      written.add(key);
      const edit = { api_file_id, metadata_title };
      try {
        if (useV2 && shareId) {
          await getp('stacks').updateStackItemsV2({ stackId: shareId, updates: [edit] });
        } else if (namespaceId) {
          await getp('stacks').updateStackItem(namespaceId, edit, {
            updateLastModifiedTime: false,
            hideSnackbarOnError: true,
            skipOnEmptyUpdates: true,
          });
        }
      } catch (error) {
        // After an abort nobody waits for this pass any more, so its failure goes unreported.
        if (!abort.signal.aborted) reportRefusal(error, api_file_id);
      }
      // The pause is part of the queued work, so it also keeps writes of different passes apart,
      // and it follows a refused write too.
      await sleep(gapMs);
    };
    const storeAll = async () => {
      for (const item of items) {
        if (abort.signal.aborted) return;
        if (!isShortcutItem(item) || !item.url) continue;
        // Metadata may not have an entry for this address yet; a later pass then takes the item
        // up.
        const { updatedItem } = hydrateStackItem(item, metadata[item.url]);
        if (updatedItem) await writes.add(() => store(updatedItem));
      }
    };
    void storeAll();
    return () => abort.abort();
  }, [enabled, items, metadata, namespaceId, shareId, useV2]);
}

function reportRefusal(error: unknown, stackItemId: string): void {
  const errorMessage = error instanceof Error ? error.message : 'unknown';
  log.errorRemoteNoPii('updateStackItemsMetadata: update_stack_item failed', {
    errorMessage,
    stackItemId,
  });
  if (!hasCrashReporterClient()) return;
  const message = '[hydrateItems] update_stack_item FAILED';
  crashReporterClient.captureMessage(message, 'error', { tags: { errorMessage } });
}
