/*
 * Finds people and groups with whom a stack can be shared, either as suggestions or by a typed
 * query. Both functions ask the cloud and turn its records into the same invitee shape, told apart
 * by `.tag`, with empty texts or 0 for what an answer lacks. Errors of the request reach the
 * caller.
 */
import { getp } from '#mesh/services.ts';
import { isDefined } from '#runtime/present-values.ts';

/** Somebody with whom a stack could be shared. */
export type SharingInvitee = UserInvitee | GroupInvitee;

export interface UserInvitee {
  '.tag': 'user';
  email: string;
  displayName: string;
  profilePhotoUrl?: string;
  /**
   * The score as text for suggestions, the cloud's own key for found entries, and empty where that
   * has none.
   */
  sortKey: string;
  userId?: number;
  /**
   * Set only by the search, and only when it isn't empty.
   */
  hvkAccountId?: string;
}

export interface GroupInvitee {
  '.tag': 'group';
  groupId: string;
  displayName: string;
  memberCount: number;
  sortKey: string;
}

/** Colleagues whom the user is likely to want, before anything is typed. */
export async function fetchPeopleSuggestions(count: number): Promise<UserInvitee[]> {
  const answer = await getp('hvk-api').callApiV2('searchSuggestionGetPeopleSuggestion', {
    num_items: count,
  });
  // The keys are compared as texts, highest first: "0.9" comes before "0.85" because "9" is
  // greater than "8".
  const people = (answer.people_suggestions ?? []).map(
    ({ display_name = '', email = '', photo_url, score = 0, user_id }): UserInvitee => ({
      '.tag': 'user',
      email,
      displayName: display_name,
      sortKey: String(score),
      ...(photo_url && { profilePhotoUrl: photo_url }),
      ...(typeof user_id === 'number' && { userId: user_id }),
    }),
  );
  // As texts, like the keys of found people.
  return people.sort((a, b) => Number(a.sortKey < b.sortKey) - Number(a.sortKey > b.sortKey));
}

/** People and groups whose name or address begins like this. */
export async function searchSharingTargets(
  query: string,
  limit: number,
  includeGroups: boolean,
): Promise<SharingInvitee[]> {
  const { entries = [] } = await getp('hvk-api').callApiV2('sharingTargetsSearch', {
    limit,
    query,
  });
  return entries
    .map((entry): SharingInvitee | undefined => {
      const { name, sort_key: sortKey = '' } = entry;
      // Nothing could be shown for an entry without a name.
      if (!name) return undefined;
      if (entry['.tag'] === 'user') {
        const { email = '', photo_url, user_id, hvk_account_id } = entry;
        return {
          '.tag': 'user',
          email,
          displayName: name,
          sortKey,
          ...(photo_url && { profilePhotoUrl: photo_url }),
          ...(typeof user_id === 'number' && { userId: user_id }),
          ...(hvk_account_id && { hvkAccountId: hvk_account_id }),
        };
      }
      // Groups are sorted out only after the cloud has applied `limit`, so without them fewer
      // entries than that may come back.
      if (entry['.tag'] !== 'group' || !includeGroups) return undefined;
      const { group_id: groupId = '', group_size: memberCount = 0 } = entry;
      return { '.tag': 'group', groupId, displayName: name, memberCount, sortKey };
    })
    .filter(isDefined);
}
