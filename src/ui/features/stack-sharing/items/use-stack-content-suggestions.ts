/*
 * Asks for links that would suit the current stack, by its name and items, and keeps one
 * suggestion for each address. The query stays idle while the stack has no name.
 */
import { useQuery } from '@tanstack/react-query';
import { getp } from '#mesh/services.ts';
import {
  type ContentSuggestionLink,
  getStackName,
  toContentSuggestionLink,
} from '#stack-model/stack-summaries.ts';
import { useCurrentStack, useCurrentStackItems } from '#ui/features/stacks/entry.ts';

const mostSuggestions = 10;

/** What else would fit into the stack of the page. */
export function useStackContentSuggestions({ isEnabled = true } = {}) {
  const stack = useCurrentStack();
  // Read when the query runs, but not part of its key: a changed list alone doesn't ask again.
  const items = useCurrentStackItems();
  const name = getStackName(stack);
  return useQuery({
    queryKey: ['contentSuggestions', stack?.namespace_id, name],
    async queryFn(): Promise<ContentSuggestionLink[]> {
      const answer = await getp('stack-suggestions').getContentSuggestions(
        name,
        [...(items ?? [])],
        undefined,
        undefined,
        mostSuggestions,
      );
      // A Map keeps the last entry written for a key, so the links go in backwards and the
      // earliest suggestion for an address wins.
      const links = (answer.content_suggestions ?? []).map((suggestion) =>
        toContentSuggestionLink(suggestion, answer.request_id ?? ''),
      );
      // The first of each link is the best one.
      return [...new Map(links.toReversed().map((link) => [link.url, link])).values()].reverse();
    },
    enabled: isEnabled && name !== '',
  });
}
