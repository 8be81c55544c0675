/*
 * Opens the feedback form as a bug report that carries what is known of one stack item. The link's
 * metadata is looked up first, for a second at most; the details are then built as plain strings
 * from the stack, the item and that metadata. A lookup that errors or takes too long leaves the
 * metadata undefined, and the form opens all the same.
 */
import { firstValueFrom, map, takeUntil, timer } from 'rxjs';
import type { Stack, StackItem } from '#api/records/stack.ts';
import { get } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { UrlMetadata } from '#services/url-metadata/contract.ts';
import { hydrateStackItem } from '#ui/features/stack-sharing/entry.ts';
import { openFeedback } from '#ui/shell/feedback/open-feedback.tsx';

const log = tagged('stack-item-bug-report');

/** Milliseconds. Without what is known of the link the report still says which item is meant. */
const patience = 1000;

/** Lets the user tell what is wrong with an item. What the makers need to find it goes along. */
export async function reportStackItemBug(stack: Stack | undefined, item: StackItem): Promise<void> {
  const { url = '' } = item;
  // When the time is up, takeUntil ends the stream without a value. firstValueFrom would reject
  // then; defaultValue makes it undefined instead, so the catch is left for real errors.
  const metadata = await firstValueFrom(
    get('url-metadata')
      .metadataForUrls([{ url }])
      .pipe(
        map((known) => known[url]),
        takeUntil(timer(patience)),
      ),
    { defaultValue: undefined },
  ).catch((error: unknown) => {
    log.warnLocal('An item is reported without what is known of its link', error);
    return undefined;
  });
  openFeedback({
    defaultFeedbackType: 'Bug',
    details: buildStackItemBugReportDetails(stack, item, metadata),
  });
}

export function buildStackItemBugReportDetails(
  stack: Stack | undefined,
  item: StackItem,
  metadata: UrlMetadata | undefined,
): Readonly<Record<string, string>> {
  // JSON.stringify gives undefined for undefined, but the details hold only strings: missing
  // metadata becomes ''.
  const toText = (value: unknown) => JSON.stringify(value, null, 2) ?? '';
  return {
    stackUrl: stack?.sharing_data?.shared_link?.url ?? '',
    sharingId: stack?.sharing_id ?? '',
    stackItemShortcutWithMetadata: toText(hydrateStackItem(item, metadata).hydratedItem),
    cachedUrlMetadata: toText(metadata),
    note: 'cachedUrlMetadata is partially or fully overwritten by the last source in trace on cachedUrlMetadata. If trace for cachedUrlMetadata is empty, then metadata is from local cache.',
  };
}
