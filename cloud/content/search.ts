/*
 * Answers the routes that look things up: documents, meetings, details of links, and people to
 * suggest or share with. For items, a handler makes a `Workspace` over the store and lets it find
 * them, then picks, orders and cuts. `toHit` gives an item the shape that the routes return, and
 * `toEntry` adds the score and the highlighted text. The routes for people use no store but a
 * fixed list, from which the user who asks is left out.
 */
import type { SearchHit, SearchHitEntry, SearchHitFilter } from '#api/records/search-hit.ts';
import type { CloudPart, RouteHandlers } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import type { WorkspaceItem } from '../workspace/generate-items.ts';
import { people } from '../workspace/people.ts';
import { fileTypeOf, Workspace, wordsOf } from '../workspace/workspace.ts';
import { workApps } from './work-apps.ts';

const resultLimit = 50;

const routes: RouteHandlers = {
  nzqSearch({ query_text, filters = [], query_options, filter_tree }, context) {
    const workspace = new Workspace(context.store);
    const corrected = query_options?.disable_spell_correction
      ? undefined
      : workspace.correct(query_text);
    // Without a correction the text runs as typed. The highlighting gets the corrected text too,
    // since a mistyped word wouldn't be found in the body.
    const executed = corrected ?? query_text;
    const folders = filter_tree?.filter_v2.values;
    // Folders are checked after the search, so the search must not stop at 50 then: hits from
    // elsewhere could fill the limit and push the folder's files out. The cut comes last.
    const results = workspace
      .search(executed, filters, folders ? Number.POSITIVE_INFINITY : resultLimit)
      .filter(({ item }) => !folders || folders.some((folder) => item.path?.startsWith(folder)))
      .slice(0, resultLimit)
      .map(({ item, score }) => toEntry(item, context, score, executed));
    return {
      results,
      search_request_id: context.requestId,
      additional_blocks: [],
      query_annotation: { original_query: query_text, executed_query: executed },
    };
  },

  nzqBrowse: ({ filters }, context) => ({
    results: new Workspace(context.store)
      .list(filters, resultLimit)
      .map((item) => toEntry(item, context)),
  }),

  nzqUpstream({ query, connection_id, filters }, context) {
    // The connection becomes one more filter beside the caller's, so the ordinary search does the
    // work, here without spelling correction.
    const app: SearchHitFilter = {
      filter: { '.tag': 'connector_filter', connector_id: connection_id },
    };
    const found = new Workspace(context.store).search(query, [...filters, app], resultLimit);
    return {
      results: found.map(({ item, score }) => toEntry(item, context, score, query)),
      upstream_scores: Object.fromEntries(found.map(({ item, score }) => [item.id, score])),
    };
  },

  nzqTypeaheadRecommendations({ max_recommendations = 50 }, context) {
    const { user, store } = context;
    const items = new Workspace(store).list([], 500);
    const own = items.filter((item) => isAbout(item, user.email));
    // Items that the user wrote or attends come first, and both groups keep the order of the list.
    // `includes` compares by identity, which works because both come from the same array. The
    // clicks follow from the place alone: 0 to 9 get 2 for the day and 5 for the week, 10 to 29
    // get 0 and 5, and the rest 0 and 1.
    return {
      results: [...own, ...items.filter((item) => !own.includes(item))]
        .slice(0, max_recommendations)
        .map((item, place) => ({
          ...toHit(item, context),
          last_clicked_ms: item.updatedAt,
          clicks: { last_1d: place < 10 ? 2 : 0, last_7d: place < 30 ? 5 : 1 },
        })),
    };
  },

  nzqGetTypeaheadSuggestions: ({ max_suggestions }, { user }) => ({
    people_suggestions: {
      suggestions: others(user.email)
        .slice(0, max_suggestions)
        .map(({ accountId }, place) => ({
          account_id: accountId,
          score: 1 / (place + 1),
          prediction_id: `people-${place}`,
          reason: 'same_team',
        })),
    },
  }),

  nzqGetCalendarEvents({ start_datetime, end_datetime, include_ongoing }, context) {
    const [start, end] = [Date.parse(start_datetime), Date.parse(end_datetime)];
    // With a window from 9 to 10, a meeting from 8:30 to 9:30 counts only if ongoing ones are
    // asked for. One from 8 to 9 or from 10 to 11 is out either way.
    const events = new Workspace(context.store)
      .list([{ filter: { '.tag': 'file_type_filter', file_type: 'event' } }], 500)
      .filter(({ startsAt = 0, endsAt = 0 }) =>
        include_ongoing ? endsAt > start && startsAt < end : startsAt >= start && startsAt < end,
      )
      .sort((one, other) => (one.startsAt ?? 0) - (other.startsAt ?? 0));
    return { events: events.map((item) => toHit(item, context)) };
  },

  nzqGetLinkMetadata({ url_or_uuids }, context) {
    const workspace = new Workspace(context.store);
    const items = workspace.list([], 1000);
    // Gives one result for each link, in the order asked. An unknown link gets an error in its
    // place, so the caller can match results by position.
    return {
      results: url_or_uuids.map(({ link_type: link }) => {
        const item =
          'uuid' in link ? workspace.find(link.uuid) : items.find(({ url }) => url === link.url);
        if (!item) return { error_code: 'not_found' };
        // The text goes out as `blob_content` here, in place of the plain `body` of a hit.
        const { body: _, ...hit } = toHit(item, context);
        return { ...hit, body: { blob_content: { '.tag': 'raw_content', raw: item.body } } };
      }),
    };
  },

  searchSuggestionGetPeopleSuggestion: ({ num_items }, { user }) => ({
    people_suggestions: others(user.email)
      .slice(0, num_items)
      .map(({ accountId, name, email }, place) => ({
        account_id: accountId,
        display_name: name,
        email,
        score: 1 / (place + 1),
      })),
  }),

  sharingTargetsSearch({ query, limit }, { user }) {
    const wanted = query.trim().toLowerCase();
    // The beginning of the address or of any part of the name is enough, so a surname works too.
    // An empty query is the beginning of everything and finds everybody else.
    const found = others(user.email).filter(
      ({ name, email }) =>
        email.startsWith(wanted) ||
        name
          .toLowerCase()
          .split(' ')
          .some((part) => part.startsWith(wanted)),
    );
    return {
      entries: found.slice(0, limit).map(({ accountId, name, email }, place) => ({
        '.tag': 'user',
        name,
        email,
        hvk_account_id: accountId,
        sort_key: String(1000 - place),
      })),
    };
  },
};

/** Everything about what the team works on, and with whom. */
export const search: CloudPart = {
  prepare(store, { workspaceItems }) {
    new Workspace(store).prepare(new Date(), workspaceItems);
  },
  routes,
};

function others(email: string) {
  return people.filter((person) => person.email !== email);
}

function isAbout({ author, attendees = [] }: WorkspaceItem, email: string): boolean {
  return [author, ...attendees].some((person) => person.email === email);
}

function toEntry(
  item: WorkspaceItem,
  context: RequestContext,
  score = 0,
  query = '',
): SearchHitEntry {
  const highlights = highlight(item.body, query);
  return {
    relevance_score: score,
    query_result: {
      '.tag': 'search_result',
      ...toHit(item, context),
      relevance_score: score,
      ...(highlights && { highlights: { body: { text: [highlights] } } }),
    },
  };
}

/**
 * Optional fields are spread in only when they have a value, so an item without a channel has no
 * such key at all. An empty list of attendees still counts as a value, but a time of 0 doesn't.
 * The preview address leads to the page in the file part, which serves PNG images only.
 */
function toHit(item: WorkspaceItem, { origin }: RequestContext): SearchHit {
  const { author, attendees, channel, status, mimeType, startsAt, endsAt } = item;
  const person = { display_name: author.name, email: author.email };
  const { displayName, connectorType } = workApps[item.app];
  return {
    uuid: item.id,
    id_3p: item.id,
    upstream_id: item.id,
    title: item.title,
    url: item.url,
    description: item.body.slice(0, 300),
    body: item.body,
    connector_info: {
      connector_id: item.app,
      connector_name: item.app,
      connector_type: { '.tag': connectorType },
      display_name: displayName,
      platform: { '.tag': 'duarc' },
    },
    record_type: { '.tag': item.kind === 'event' ? 'event' : 'document' },
    logical_type: item.kind,
    file_type_info: { id: fileTypeOf(item), display_name: item.kind },
    creator: person,
    last_modifier: person,
    ...((item.kind === 'email' || item.kind === 'message') && { sender: person }),
    updated_at_ms: item.updatedAt,
    provider_updated_at_ms: item.updatedAt,
    provider_created_at_ms: item.createdAt,
    parent: { display_name: item.project },
    ...(mimeType && { mime_type: mimeType }),
    ...(mimeType === 'image/png' && { preview_url: `${origin}/previews/${item.id}` }),
    ...(channel && {
      channel: { id: channel, name: channel, type: { '.tag': 'channel_type_public' } },
    }),
    ...(status && { status }),
    ...(startsAt && { start_time: startsAt }),
    ...(endsAt && { end_time: endsAt }),
    ...(attendees && {
      attendees: attendees.map(({ name, email }) => ({ display_name: name, email })),
      attendees_count: attendees.length,
      conference_links: [{ link: `https://meet.example/${item.id}` }],
    }),
  };
}

/** The surroundings of the first matching word, which is marked. */
function highlight(body: string, query: string): string | undefined {
  // Looks only for the first word of the query. A word of 5 letters found at 100 gets the text
  // from 40 to 100 before it and from 105 to 185 after it. Near the start, `Math.max` keeps
  // `slice` from counting from the end of the body.
  const [word] = wordsOf(query);
  const at = word ? body.toLowerCase().indexOf(word) : -1;
  if (!word || at < 0) return undefined;
  const end = at + word.length;
  const before = body.slice(Math.max(0, at - 60), at);
  return `${before}<em>${body.slice(at, end)}</em>${body.slice(end, end + 80)}`;
}
