/*
 * Streams a short summary of a stack item from the assistant and keeps finished ones in a
 * module-wide map. streamStackItemSummary answers from that map or asks readByAssistant, and
 * useStackItemSummary turns the stream into a summary and a loading state. The key from keyOf ties
 * them together: it names the cache entry and decides when the hook starts over.
 */
import { useEffect, useState } from 'react';
import { EMPTY, filter, type Observable, of, tap } from 'rxjs';
import { t } from '#i18n/i18n.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { itemDisplayTitle } from '#stack-model/link-titles.ts';
import type { ItemWithMetadata } from './item-metadata.ts';
import { readByAssistant } from './read-by-assistant.ts';

const log = tagged('stack-item-summary');

/** By item, for as long as the window is open. */
const known = new Map<string, string>();

/** Whether the assistant can read what the item leads to. */
export function isStackItemSummarizable(
  item: Pick<ItemWithMetadata, 'uuid' | 'summarizableStatus'> | undefined,
): boolean {
  return Boolean(item?.uuid) && item?.summarizableStatus === 'ok';
}

/**
 * The file id wins over uuid and url, so items with the same file id share one summary. Without
 * any of the three, streamStackItemSummary completes without asking.
 */
function keyOf({ api_file_id, uuid, url }: ItemWithMetadata): string | undefined {
  return api_file_id || uuid || url;
}

/** What an item is about, in one or two sentences: as far as the assistant has come. */
export function streamStackItemSummary(item: ItemWithMetadata): Observable<string> {
  const key = keyOf(item);
  if (!key) return EMPTY;
  const summary = known.get(key);
  if (summary !== undefined) return of(summary);

  log.infoLocal(`Fetching summary for "${key}"`);
  const answer = readByAssistant({
    question: t('stack_item_summary_prompt'),
    sources: [
      {
        type: 'stack_item',
        inclusionType: 'summary',
        stackItem: { uuid: item.uuid, name: itemDisplayTitle(item), url: item.url },
      },
    ],
    scenario: 'stack_item_summary',
    scenarioId: `stack-item-summary-${key}`,
  });
  let latest = '';
  return answer.pipe(
    filter((text) => text !== ''),
    tap({
      next: (text) => {
        // Each text replaces the one before and is not joined to it, so the last has to be the
        // whole summary.
        latest = text;
      },
      // Stored only on completion: a stream that fails or is left halfway caches nothing, and the
      // next request asks anew.
      complete: () => {
        if (latest) known.set(key, latest);
      },
    }),
  );
}

/** @param item undefined while nobody wants to know. */
export function useStackItemSummary(item: ItemWithMetadata | undefined) {
  const canSummarize = isStackItemSummarizable(item);
  const key = item && canSummarize ? keyOf(item) : undefined;
  const [state, setState] = useState<{ key?: string; summary?: string; isLoaded?: boolean }>({});
  // biome-ignore lint/correctness/useExhaustiveDependencies: another item, not another object.
  useEffect(() => {
    if (!item || !key) return;
    // Keeps a text already received for this key and drops one of another, so a failure halfway
    // leaves the partial summary standing and ends the loading.
    const end = () =>
      setState((before) => ({ ...(before.key === key && before), key, isLoaded: true }));
    const following = streamStackItemSummary(item).subscribe({
      next: (summary) => setState({ key, summary, isLoaded: true }),
      complete: end,
      error(error: unknown) {
        log.warnLocal('An item has no summary', error);
        end();
      },
    });
    return () => following.unsubscribe();
  }, [key]);
  // Just after a change of item the state still belongs to the old key; ignoring it gives a null
  // summary and isLoading true instead of the wrong text.
  const current = state.key === key ? state : {};
  return {
    summary: current.summary ?? null,
    isLoading: canSummarize && !current.isLoaded,
    canSummarize,
  };
}
