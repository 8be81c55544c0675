/*
 * Recommends workspace items, with the user's own in front, and makes up the usage numbers that go
 * with them. Items that the user wrote or attends come first, then the others, both in the order
 * of the workspace list. The place in this joined list decides how often and how lately an item
 * counts as opened.
 */
import type { RecentCounts } from '#api/records/search-hit.ts';
import { Connections } from '../apps/connections.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import type { WorkspaceItem } from '../workspace/generate-items.ts';
import { Workspace } from '../workspace/workspace.ts';
import { toHit } from './search-hit.ts';

const hour = 60 * 60_000;

/** Documents that the user is likely to want next. */
export const recommendationRoutes: RouteHandlers = {
  nzqTypeaheadRecommendations({ max_recommendations = 500 }, context) {
    // At least 500 items are read even for a short answer, so that the user's own can be found
    // further down and moved to the front.
    const items = new Workspace(context.store).list({
      apps: new Connections(context).searchableTypes(),
      limit: Math.min(5000, Math.max(500, max_recommendations)),
    });
    const own = new Set(items.filter((item) => isAbout(item, context.user.email)));
    // For own items, places 0 to 3 count 12 openings, 4 to 7 count 11, and so on down to 1. Others
    // get 0, 1 or 2 in turn, and those with 0 have no last click.
    return {
      results: [...own, ...items.filter((item) => !own.has(item))]
        .slice(0, max_recommendations)
        .map((item, place) => {
          // Who works on something opens it more often, and lately.
          const opened = own.has(item) ? Math.max(1, 12 - Math.floor(place / 4)) : place % 3;
          // The first item was clicked 24 minutes ago, the tenth 4 hours ago.
          const lastClicked = Date.now() - (place + 1) * 0.4 * hour;
          return {
            ...toHit(item, context),
            // A message is shown by what it says.
            ...(item.kind === 'message' && { highlights: { body: { text: [item.body] } } }),
            ...(opened > 0 && { last_clicked_ms: lastClicked }),
            clicks: countsOf(opened, place),
            last_browser_view_ms: lastClicked - hour / 3,
            browser_views: { ...countsOf(opened + 1, place), last_30d: opened * 3 + 1 },
            updated_at_3p_ms: item.updatedAt,
          };
        }),
    };
  },
};

/** How often something was opened lately. Each span holds the shorter ones. */
function countsOf(total: number, place: number): Required<RecentCounts> {
  // A total of 12 near the top gives 1, 2, 4, 6, 9 and 12. The shares must not fall from one span
  // to the next, or a longer span would hold less than a shorter one.
  const within = (share: number) => Math.floor(total * share * (place < 40 ? 1 : 0.5));
  return {
    last_1h: within(0.1),
    last_4h: within(0.2),
    last_8h: within(0.35),
    last_1d: within(0.5),
    last_3d: within(0.8),
    last_7d: total,
  };
}

function isAbout({ author, attendees = [] }: WorkspaceItem, email: string): boolean {
  return [author, ...attendees].some((person) => person.email === email);
}
