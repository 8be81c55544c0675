/*
 * Works out what to offer a user from a search of the workspace: links for a stack, going by its
 * name, and whole stacks about projects. Both search only the kinds of items that the user's
 * connections make searchable, and both title what they find in the same way. Nothing is stored;
 * each call computes its answer anew.
 */
import { createHash } from 'node:crypto';
import type { SuggestedStack } from '#api/records/stack.ts';
import type { RouteArgument, RouteResult } from '#api/route-table.ts';
import { Connections } from '../apps/connections.ts';
import type { RequestContext } from '../request-context.ts';
import { fullNameOf } from '../sample-team.ts';
import type { WorkspaceItem } from '../workspace/generate-items.ts';
import { projects, projectsWith } from '../workspace/projects.ts';
import { Workspace } from '../workspace/workspace.ts';

type ContentSuggestions = NonNullable<
  RouteResult<'stacksGetContentSuggestions'>['content_suggestions']
>;

/** Documents about what the stack is named after, that it doesn't hold yet. */
export function suggestLinks(
  request: RouteArgument<'stacksGetContentSuggestions'>,
  context: RequestContext,
): ContentSuggestions {
  const { stack_name, urls = [], score_threshold = 0, max_candidates = 50 } = request;
  // At least one candidate is asked for, even if the request says zero or less.
  const found = new Workspace(context.store).search(String(stack_name), {
    apps: new Connections(context).searchableTypes(),
    limit: Math.max(1, max_candidates),
  });
  // Scores are divided by that of the first result; the 1 avoids dividing by zero or by nothing
  // found.
  const best = found[0]?.score || 1;
  // Files that are called the same can't be told apart where these are shown.
  const distinct = new Map(found.toReversed().map((one) => [titleOf(one.item), one]));
  // The map was filled from the back, so for equal titles the earliest result stays. Say the
  // search gives Plan 8, Notes 6, Plan 4: the second Plan drops out, and the scores become 1 and
  // 0.75. A threshold of 0.8 then leaves Plan alone. Cutting and ranking come last, so ranks run
  // from 0 without gaps.
  return found
    .filter((one) => distinct.get(titleOf(one.item)) === one)
    .map(({ item, score }) => ({ item, score: score / best }))
    .filter(({ item, score }) => score >= score_threshold && !urls.includes(item.url))
    .slice(0, request.max_suggestions ?? 20)
    .map(({ item, score }, rank) => ({
      content: { url: item.url, title: titleOf(item), item_id_hash: hash(item.id) },
      prediction_id: `content-${item.id}`,
      prediction_id_hash: hash(`content-${item.id}`),
      rank,
      score,
    }));
}

/** Messages are called after who wrote them, which says nothing of what they are about. */
function titleOf({ kind, title, body }: WorkspaceItem): string {
  return kind === 'message' ? body : title;
}

/** Collections about what the user works on. */
export function suggestStacks(context: RequestContext): SuggestedStack[] {
  const { store, user } = context;
  const workspace = new Workspace(store);
  const apps = new Connections(context).searchableTypes();
  // A set keeps the order of first insertion, so the user's own projects lead and the others only
  // fill up to three.
  const ownFirst = new Set([...projectsWith(fullNameOf(user)), ...projects]);
  return [...ownFirst].slice(0, 3).map((project) => ({
    prediction_id: `stack-${project.channel}`,
    stack_data: {
      name: `Catch up on ${project.name}`,
      description: project.goal,
      emoji: '📚',
      creation_type: { '.tag': 'suggested_stack' },
    },
    items: workspace.search(project.name, { apps, limit: 6 }).map(({ item }) => ({
      '.tag': 'shortcut',
      url: item.url,
      metadata_title: titleOf(item),
      name: titleOf(item),
      id_3p: item.id,
    })),
  }));
}

/**
 * The same text gives the same 16 hex digits each time, so ids stay equal across requests.
 */
function hash(text: string): string {
  return createHash('sha256').update(text).digest('hex').slice(0, 16);
}
