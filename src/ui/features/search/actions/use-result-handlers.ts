/*
 * Builds the handlers that the result list calls when a row is opened, shown, copied, summarized
 * or put into a stack, or when a person in it is pressed. Each does its work through a helper and
 * reports it through the row logging, which gets the same query, filters and results. Adding to a
 * stack is offered only where stacks exist; otherwise that handler is undefined. The handlers are
 * made anew when the logging, the query or a callback changes.
 */
import { useMemo } from 'react';
import { useNavigate } from 'react-router';
import type { SearchFilter } from '#api/search-filter.ts';
import { createChatLaunchRequest } from '#chat-model/launch-request.ts';
import { personToFilter } from '#typeahead/search-filters/filter-options.ts';
import type { StackLink } from '#ui/features/omnibox/entry.ts';
import { isDesktopLocalFileResult, stackIdOfResult } from '#ui/features/results/entry.ts';
import { copyText } from '#ui/page/copy-text.ts';
import { useIsHere } from '#ui/page/use-is-here.ts';
import type { PageResult } from '../driver/page-result.ts';
import type { ResultHandlers } from '../list/result-handlers.ts';
import { useAskForStack } from './add-to-stack.ts';
import { openResult } from './open-result.ts';
import { toChatSources } from './to-chat-sources.ts';
import { type RowLoggingContext, useSearchResultRowLogging } from './use-result-row-logging.ts';

export interface ResultHandlersOptions extends RowLoggingContext {
  /** Narrows the search to a person whose name was pressed. */
  onPersonFilter: (filter: SearchFilter) => void;
}

/** What the page does with its results, and what it tells of that. */
export function useResultHandlers({
  onPersonFilter,
  ...context
}: ResultHandlersOptions): ResultHandlers {
  const { query } = context;
  const logging = useSearchResultRowLogging(context);
  const navigate = useNavigate();
  const isHere = useIsHere();
  const askForStack = useAskForStack();
  return useMemo(
    () => ({
      onLaunch(result, method) {
        logging.logSearchResultOpen(result, method);
        // A result with a preview could have been looked at on the page, so opening it is told a
        // second time.
        if (result.previewUrl) logging.logPreviewOpen(result);
        const stackId = stackIdOfResult(result);
        // Stacks open within the application, so they never reach openResult. The id is encoded,
        // as a slash in it would otherwise split the path.
        if (stackId) return void navigate(`/stacks/${encodeURIComponent(stackId)}`);
        // Not awaited: openResult catches its own failures and tells the user.
        void openResult(result);
      },
      onShown: (result) => logging.logSearchResultShown(result),
      async onCopy(result) {
        // Told only when the copying has worked.
        if (await copyText(result.url ?? '')) logging.logSearchResultCopy(result);
      },
      async onSummarize(result) {
        // Told before the sources are read, so a summary that comes to nothing is counted too.
        logging.logSummarize(result);
        const chatSources = await toChatSources([result]);
        // Reading a local file takes time. Whoever has left the page meanwhile must not be pulled
        // into a chat, and without a readable source there is nothing to summarize; toChatSources
        // has then already told the user.
        if (chatSources.length === 0 || !isHere.current) return;
        const scenarioMeta = { type: 'search', query } as const;
        const request = createChatLaunchRequest('serp_summarize', { chatSources, scenarioMeta });
        void navigate('/chat', { state: request });
      },
      onAddToStack:
        askForStack &&
        ((result) => {
          const link = toStackLink(result);
          if (!link) return;
          askForStack({
            links: [link],
            searchTerm: query,
            // Without a stack nothing was added, and nothing is told.
            onEnd: (stack) => stack && logging.logAddToStack(result, stack),
          });
        }),
      onClickPerson(person) {
        // Not every person gives a filter; without one the search stays as it is.
        const filter = personToFilter(person);
        if (filter) onPersonFilter(filter);
      },
    }),
    [logging, navigate, isHere, askForStack, query, onPersonFilter],
  );
}

/** Undefined for what only this machine has. */
export function toStackLink(result: PageResult): StackLink | undefined {
  const { url, title, brandedType, id3p } = result;
  // Results without an address are refused as well, and so are those with an empty one.
  if (!url || isDesktopLocalFileResult(result)) return undefined;
  return {
    url,
    metadata_title: title,
    ...(brandedType && { branded_type: brandedType }),
    ...(id3p && { id_3p: id3p }),
  };
}
