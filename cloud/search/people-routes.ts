/*
 * Suggests colleagues and groups, for typing ahead and for sharing. Each route begins with
 * colleaguesOf, which leaves out the user and puts first those who share the most project teams
 * with them. The routes then cut, filter and reshape that list, so scores and sort keys come from
 * a place in it.
 */
import type { RouteHandlers } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import { fullNameOf } from '../sample-team.ts';
import { groups } from '../workspace/groups.ts';
import { type Person, people } from '../workspace/people.ts';
import { projectsWith, teamOf } from '../workspace/projects.ts';
import { withoutAccents } from '../workspace/spelling.ts';

/** Colleagues, those first with whom the user works most. */
export const peopleRoutes: RouteHandlers = {
  // The score falls with the place: 1, then 0.5, then 0.33. Without a maximum, slice keeps the
  // whole list.
  nzqGetTypeaheadSuggestions: ({ max_suggestions }, context) => ({
    people_suggestions: {
      suggestions: colleaguesOf(context)
        .slice(0, max_suggestions)
        .map(({ accountId }, place) => ({
          account_id: accountId,
          score: 1 / (place + 1),
          prediction_id: `people-${place}`,
          reason: 'same_team',
        })),
    },
  }),

  searchSuggestionGetPeopleSuggestion: ({ num_items }, context) => ({
    people_suggestions: colleaguesOf(context)
      .slice(0, num_items)
      .map(({ accountId, name, email }, place) => ({
        account_id: accountId,
        display_name: name,
        email,
        score: 1 / (place + 1),
      })),
  }),

  sharingTargetsSearch({ query, limit }, context) {
    const wanted = simplify(query.trim());
    // An empty query begins every text, so it finds all colleagues and groups, up to the limit.
    const starts = (text: string) => simplify(text).startsWith(wanted);
    // The whole name is tried besides its single words, so that a first name and the beginning of
    // a surname match together.
    const found = colleaguesOf(context).filter(
      ({ name, email }) => starts(email) || starts(name) || name.split(' ').some(starts),
    );
    const foundGroups = groups.filter(({ name }) => name.split(' ').some(starts));
    // The limit cuts the joined list, so groups drop out before people do.
    return {
      entries: [
        ...found.map(({ accountId, name, email }, place) => ({
          '.tag': 'user' as const,
          name,
          email,
          hvk_account_id: accountId,
          sort_key: String(1000 - place),
        })),
        ...foundGroups.map(({ id, name, members }, place) => ({
          '.tag': 'group' as const,
          name,
          group_id: id,
          group_size: members.length,
          sort_key: String(500 - place),
        })),
      ].slice(0, limit),
    };
  },
};

function colleaguesOf({ user }: RequestContext): Person[] {
  const teams = projectsWith(fullNameOf(user)).map(teamOf);
  const shared = (name: string) => teams.filter((team) => team.includes(name)).length;
  // filter makes a new array, which keeps sort from reordering the shared list of people. Those
  // with equal counts stay in the order of that list.
  return people
    .filter(({ email }) => email !== user.email)
    .sort((one, other) => shared(other.name) - shared(one.name));
}

/** Typed without accents and capitals. */
function simplify(text: string): string {
  return withoutAccents(text).toLowerCase();
}
