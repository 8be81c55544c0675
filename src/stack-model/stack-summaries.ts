/*
 * Reduces stack records from the API to the small shapes that lists and rows show: a name, the
 * people and groups who have a stack, and a suggested link. The helpers are independent of each
 * other, except that matching by name reads the name through the same getter. Records may lack
 * nearly any field, so each helper either puts in a default or leaves the entry out.
 */
import type { Stack, StackItem, StackPerson } from '#api/records/stack.ts';
import type { Tagged } from '#api/records/tagged.ts';
import type { RouteResult } from '#api/route-table.ts';
import { isDefined } from '#runtime/present-values.ts';
import { membersOf } from './stack.ts';

type MaybeStack = Stack | null | undefined;

export function getStackName(stack: MaybeStack, fallback = ''): string {
  // Only a missing name gets the fallback; an empty one is returned as it is.
  return stack?.stack_data?.name ?? fallback;
}

export function stackNameMatches(stack: MaybeStack, query: string | undefined): boolean {
  // An empty query has to be caught here, since every string includes the empty string.
  if (!stack || !query) return false;
  return getStackName(stack).toLowerCase().includes(query.toLowerCase());
}

export function hasItemUrl({ url }: StackItem): boolean {
  return Boolean(url);
}

/** What a row of faces needs of those who have a stack. */
export type StackMemberSummary =
  | StackPerson
  | (Tagged<'unclaimed_email'> & { unclaimed_email: string })
  | { display_name: string; member_count: number };

/** Members of whom there is something to show. */
export function toStackMemberSummaries(stack: MaybeStack, skipOwner = false): StackMemberSummary[] {
  // Skipping owners drops only members marked as such: one without a permission stays.
  return membersOf(stack)
    .filter(({ permission }) => !skipOwner || permission?.['.tag'] !== 'owner')
    .map(({ subject }): StackMemberSummary | undefined => {
      switch (subject?.['.tag']) {
        case 'user': {
          const { email, display_name, profile_photo_url } = subject;
          // Both are needed, so a user known by email alone gets no face.
          if (!email || !display_name) return undefined;
          // The photo key is left out altogether when there is no photo, rather than set to
          // undefined.
          return { email, display_name, ...(profile_photo_url && { profile_photo_url }) };
        }
        case 'unclaimed_email': {
          const { unclaimed_email } = subject;
          return unclaimed_email ? { '.tag': 'unclaimed_email', unclaimed_email } : undefined;
        }
        case 'group': {
          const { display_name, member_count = 0 } = subject;
          // A group without a count is still shown, with 0 members; one without a name isn't.
          return display_name ? { display_name, member_count } : undefined;
        }
        default:
          // Members with no subject or an unknown tag end here and are filtered out below.
          return undefined;
      }
    })
    .filter(isDefined);
}

export interface ContentSuggestionLink {
  url: string;
  title: string;
  itemIdHash: string | undefined;
  predictionIdHash: string | undefined;
  predictionId: string | undefined;
  rank: number | undefined;
  score: number;
  veskSuggestionSource: 'content_suggestion';
  veskRequestId: string;
}

/**
 * Takes the element type out of the optional array in the route's result, so it follows the route
 * table.
 */
type ContentSuggestion = RouteResult<'stacksGetContentSuggestions'>['content_suggestions'] extends
  | (infer Suggestion)[]
  | undefined
  ? Suggestion
  : never;

/** A link that the cloud thinks would fit into a stack, with what its events need. */
export function toContentSuggestionLink(
  suggestion: ContentSuggestion,
  requestId: string,
): ContentSuggestionLink {
  const { content = {}, prediction_id_hash, prediction_id, rank, score = 0 } = suggestion;
  const { url = '', title = '', item_id_hash } = content;
  return {
    url,
    title,
    itemIdHash: item_id_hash,
    predictionIdHash: prediction_id_hash,
    predictionId: prediction_id,
    rank,
    score,
    veskSuggestionSource: 'content_suggestion',
    veskRequestId: requestId,
  };
}
