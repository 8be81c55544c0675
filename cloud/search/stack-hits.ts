/*
 * Turns a search query and its filters into search hits for the user's stacks. The filters and the
 * words of the query first decide whether stacks are wanted at all. Only then is a desk made for
 * the request, and its list is narrowed by name, cut to a limit and mapped to hits. The same desk
 * supplies the owner and the link of each hit.
 */
import type { SearchHitEntry, SearchHitFilter } from '#api/records/search-hit.ts';
import type { RequestContext } from '../request-context.ts';
import { StackDesk } from '../stacks/stack-desk.ts';
import { searchedWords, wordsOf } from '../workspace/workspace.ts';

/** The app under which the search knows stacks. */
const stackApp = 'veskstacks';

const mostStacks = 20;

/** The user's stacks whose names fit. Without words only when stacks are asked for. */
export function findStacks(
  query: string,
  filters: readonly SearchHitFilter[],
  context: RequestContext,
): SearchHitEntry[] {
  // One boolean per filter. A single filter that doesn't mean stacks gives false and empties the
  // whole result below.
  const asked = filters.map(({ filter }) => {
    if (filter['.tag'] === 'connector_filter') return filter.connector_id === stackApp;
    return filter['.tag'] === 'file_type_filter' && filter.file_type === 'stack';
  });
  const words = searchedWords(query);
  if (asked.includes(false) || (words.length === 0 && asked.length === 0)) return [];
  const desk = new StackDesk(context);
  return desk
    .list()
    .filter(({ data }) => {
      const names = wordsOf(data.name ?? '');
      // Each word must begin some word of the name, in any order: "pla ro" fits "road plan", "oad"
      // doesn't. Without words this is true for unnamed stacks, too.
      return words.every((word) => names.some((name) => name.startsWith(word)));
    })
    .slice(0, asked.length > 0 ? mostStacks : 3)
    .map((stack) => {
      // The first member counts as the owner; unless it is a user, the creator has neither name
      // nor email.
      const owner = desk.members(stack)[0]?.subject;
      const person = owner?.['.tag'] === 'user' ? owner : undefined;
      const creator = { display_name: person?.display_name, email: person?.email };
      return {
        relevance_score: 0.9,
        query_result: {
          '.tag': 'search_result',
          uuid: stack.sharingId,
          id_3p: stack.sharingId,
          title: stack.data.name,
          description: stack.data.description,
          url: desk.link(stack).url,
          connector_info: {
            connector_id: stackApp,
            connector_name: stackApp,
            connector_type: { '.tag': stackApp },
            display_name: 'Stacks',
            platform: { '.tag': 'other' },
          },
          record_type: { '.tag': 'document' },
          logical_type: 'stack',
          branded_type: 'VeskStacksPage',
          file_type_info: { id: 'stack', display_name: 'Stack' },
          creator,
          last_modifier: creator,
          relevance_score: 0.9,
          updated_at_ms: stack.modifiedMs,
          provider_updated_at_ms: stack.modifiedMs,
          provider_created_at_ms: stack.createdMs,
        },
      };
    });
}
