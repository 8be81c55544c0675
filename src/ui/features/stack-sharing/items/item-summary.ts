import { useEffect, useState } from 'react';
import { EMPTY, filter, map, type Observable, of, takeWhile, tap } from 'rxjs';
import { chatSourceToDocument } from '#chat-model/chat-source.ts';
import { t } from '#i18n/i18n.ts';
import { get } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ConversationSnapshot } from '#services/hvk-api/contract.ts';
import { itemDisplayTitle } from '#stack-model/link-titles.ts';
import type { ItemWithMetadata } from './item-metadata.ts';

const log = tagged('stack-item-summary');

/** By item, for as long as the window is open. */
const known = new Map<string, string>();

/** Whether the assistant can read what the item leads to. */
export function isStackItemSummarizable(
  item: Pick<ItemWithMetadata, 'uuid' | 'summarizableStatus'> | undefined,
): boolean {
  return Boolean(item?.uuid) && item?.summarizableStatus === 'ok';
}

/** What an item is about, in one or two sentences: as far as the assistant has come. */
export function streamStackItemSummary(item: ItemWithMetadata): Observable<string> {
  const key = item.api_file_id || item.uuid || item.url;
  if (!key) return EMPTY;
  const summary = known.get(key);
  if (summary !== undefined) return of(summary);

  void log.infoLocal(`Fetching summary for "${key}"`);
  const source = chatSourceToDocument({
    ...{ type: 'stack_item', inclusionType: 'summary' },
    stackItem: { uuid: item.uuid, name: itemDisplayTitle(item), url: item.url },
  });
  const question = t('stack_item_summary_prompt');
  const scenario = 'stack_item_summary';
  const answers = get('hvk-api').grpc.getConversationResponse(
    ...[question, undefined, undefined, undefined, scenario, undefined, undefined, [source]],
    ...[['summarize'], undefined],
    { clientScenario: scenario, clientScenarioId: `stack-item-summary-${key}` },
    { searchTarget: { case: 'noSearch', value: {} } },
    true,
  );
  let latest = '';
  return answers.pipe(
    takeWhile((answer) => {
      if (!('error' in answer)) return true;
      void log.warnLocal(`CE stream error for "${key}"`, answer.error);
      latest = '';
      return false;
    }),
    map((answer) => ('error' in answer ? '' : latestText(answer))),
    filter((text) => text !== ''),
    tap({
      next: (text) => {
        latest = text;
      },
      complete: () => {
        if (latest) known.set(key, latest);
      },
    }),
  );
}

function latestText({ messages }: ConversationSnapshot): string {
  const answer = messages.findLast(
    ({ messageType }) => messageType.case === 'assistantMessage' && messageType.value.text,
  );
  return answer?.messageType.case === 'assistantMessage' ? answer.messageType.value.text : '';
}

/** @param item undefined while nobody wants to know. */
export function useStackItemSummary(item: ItemWithMetadata | undefined) {
  const canSummarize = isStackItemSummarizable(item);
  const key = canSummarize ? item?.api_file_id : undefined;
  const [state, setState] = useState<{ key?: string; summary?: string; isLoaded?: boolean }>({});
  // biome-ignore lint/correctness/useExhaustiveDependencies: another item, not another object.
  useEffect(() => {
    if (!item || !key) return;
    const end = () =>
      setState((before) => ({ ...(before.key === key && before), key, isLoaded: true }));
    const following = streamStackItemSummary(item).subscribe({
      next: (summary) => setState({ key, summary, isLoaded: true }),
      complete: end,
      error(error: unknown) {
        void log.warnLocal('An item has no summary', error);
        end();
      },
    });
    return () => following.unsubscribe();
  }, [key]);
  const current = state.key === key ? state : {};
  return {
    summary: current.summary ?? null,
    isLoading: canSummarize && !current.isLoaded,
    canSummarize,
  };
}
