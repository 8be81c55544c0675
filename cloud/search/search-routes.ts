/*
 * Answers searches by words, by filters and by picture, and looks up single items by link. A typed
 * query is first corrected, then read for types, people, apps and days, and searched with those as
 * filters; if that finds nothing, its words are searched as they stand. Raw scores pass through
 * compareScores before they reach clients, and toEntry shapes the results. The connections of the
 * user decide in which apps search, browsing and media look.
 */
import type { SearchHitEntry, SearchHitFilter } from '#api/records/search-hit.ts';
import type { SearchRequest } from '#api/routes/search.ts';
import { searchConfig } from '#api/search-config.ts';
import { Connections, typeOfConnection } from '../apps/connections.ts';
import { checkArgument } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import type { SearchOptions } from '../workspace/search-query.ts';
import { type Found, Workspace } from '../workspace/workspace.ts';
import { findLikeImages } from './image-likeness.ts';
import {
  type DetectedFilter,
  type UnderstoodQuery,
  understandQuery,
} from './query-understanding.ts';
import { toEntry, toHit } from './search-hit.ts';
import { findStacks } from './stack-hits.ts';

/** As many as clients show. */
const resultLimit = searchConfig.maxResultsToDisplay;

/** Search over everything that the team works on. */
export const searchRoutes: RouteHandlers = {
  nzqSearch(request, context) {
    checkArgument(typeof request.query_text === 'string', 'query_text must be a text');
    const workspace = new Workspace(context.store);
    // The text is not corrected if the client forbids it or if understandQuery finds a filter in
    // it.
    const { query_text, query_options = {} } = request;
    // Words that name a type, an app or a day need not stand in any document.
    const isLeft = query_options.disable_spell_correction || understandQuery(query_text);
    const corrected = isLeft ? undefined : workspace.correct(query_text);
    const executed = corrected ?? query_text;
    // The corrected text is searched, and the annotation below tells clients both this and what
    // was typed.
    const { results, detected } = findResults(executed, request, context);
    // Filters count here only if findResults really used them. If it fell back to plain words,
    // detected is empty and the pictures are searched with the whole text, just as the results
    // were.
    const understood = (detected.length > 0 && understandQuery(executed, request.filters)) || {
      rest: executed,
      filters: [],
    };
    return {
      results,
      search_request_id: context.requestId,
      additional_blocks:
        request.search_vertical?.['.tag'] === 'block_ranking'
          ? [{ search_vertical: { '.tag': 'multimedia' }, results: findMedia(understood, context) }]
          : [],
      query_annotation: {
        original_query: query_text,
        executed_query: executed,
        token_annotations: corrected ? annotate(query_text, corrected) : [],
        detected_filters: detected,
      },
    };
  },

  // No words means nothing to compare, so all entries have the score 0 and keep the order of the
  // list.
  nzqBrowse: ({ filters }, context) => ({
    results: new Workspace(context.store)
      .list({ filters, apps: new Connections(context).searchableTypes(), limit: resultLimit })
      .map((item) => toEntry({ item, score: 0 }, context)),
  }),

  // Searches a single app, the one behind the connection, and wants all words to match. Scores are
  // given twice, in the entries and by item id, and agree because both come from the same found
  // list.
  nzqUpstream({ query, connection_id, filters }, context) {
    const app = typeOfConnection(connection_id, context);
    const ofApp: SearchHitFilter = { filter: { '.tag': 'connector_filter', connector_id: app } };
    const found = new Workspace(context.store).search(query, {
      filters: [...(filters ?? []), ofApp],
      hasAllWords: true,
      limit: resultLimit,
    });
    return {
      results: compareScores(found).map((one) => toEntry(one, context, query)),
      upstream_scores: Object.fromEntries(
        compareScores(found).map(({ item, score }) => [item.id, score]),
      ),
    };
  },

  nzqGetLinkMetadata({ url_or_uuids, include_body }, context) {
    checkArgument(Array.isArray(url_or_uuids), 'url_or_uuids must be a list');
    const workspace = new Workspace(context.store);
    // One result for each link, in the order asked. An unknown one gives an error record in its
    // place instead of failing the whole call.
    return {
      results: url_or_uuids.map(({ link_type: link }) => {
        const item = 'uuid' in link ? workspace.find(link.uuid) : workspace.findByUrl(link.url);
        if (!item) return { error_code: 'not_found' };
        // The plain body of the hit is taken out, because this route sends it as a blob. Only an
        // explicit false leaves the body away; if include_body is missing, it is sent.
        const { body: _, ...hit } = toHit(item, context);
        const body = { blob_content: { '.tag': 'raw_content' as const, raw: item.body } };
        return include_body === false ? hit : { ...hit, body };
      }),
    };
  },

  /** The arguments of the user's last search, for those who look into poor results. */
  nzqSaveRelevanceSnapshot(snapshot, { store, user }) {
    store.records('relevance-snapshot', user.accountId).append([snapshot], 100);
    return {};
  },
};

function findResults(
  query: string,
  { filters = [], filter_tree, query_options = {}, ...request }: SearchRequest,
  context: RequestContext,
): { results: SearchHitEntry[]; detected: DetectedFilter[] } {
  const { query_image_id, query_image_embedding } = request;
  const apps = new Connections(context).searchableTypes();
  // A picture goes before words: the text of the query plays no part here, while filters and apps
  // still narrow what is found.
  if (query_image_id || query_image_embedding) {
    const image = { query_image_id, query_image_embedding };
    const found = findLikeImages(image, { filters, apps }, context);
    return {
      results: found.slice(0, resultLimit).map((one) => toEntry(one, context)),
      detected: [],
    };
  }
  const workspace = new Workspace(context.store);
  const options: SearchOptions = {
    filters,
    folders: filter_tree?.filter_v2?.values,
    in: partOfItems(query_options.multimedia_search_mode?.['.tag']),
    apps,
    limit: resultLimit,
  };
  // The caller's filters are passed along so that a type chosen there keeps words such as "slides"
  // as words to search for.
  const understood = query_options.disable_nlp_query_understanding
    ? undefined
    : understandQuery(query, filters);
  if (understood) {
    const { rest, detected } = understood;
    // Understood filters are added to those of the caller and replace none of them.
    const narrowed = [...filters, ...understood.filters];
    const found = workspace.search(rest, { ...options, filters: narrowed });
    if (found.length > 0) {
      // Only the words that are left get marked, since those that became filters need not stand in
      // the text.
      return { results: compareScores(found).map((one) => toEntry(one, context, rest)), detected };
    }
  }
  // Reached if nothing was understood, or if the understood search came back empty. All words are
  // searched then, with just the caller's filters, and no filter is reported as detected.
  const results = compareScores(workspace.search(query, options)).map((one) =>
    toEntry(one, context, query),
  );
  // A search inside a folder gets no stacks.
  const stacks = filter_tree ? [] : findStacks(query, filters, context);
  return { results: mixIn(stacks, results), detected: [] };
}

/** Pictures and films for the words of a query, narrowed as its other results are. */
function findMedia(
  { rest: query, filters: others }: Pick<UnderstoodQuery, 'rest' | 'filters'>,
  context: RequestContext,
): SearchHitEntry[] {
  const types = others.filter(({ filter }) => filter['.tag'] === 'file_type_filter');
  const media = ['image', 'video'];
  // Filters of one kind widen each other, so a query for slides would let presentations in among
  // the pictures. It gets no media instead.
  if (types.some(({ filter }) => !media.includes(String(filter.file_type)))) return [];
  const filters = [
    ...media.map((file_type) => ({ filter: { '.tag': 'file_type_filter', file_type } })),
    ...others,
  ];
  const apps = new Connections(context).searchableTypes();
  const found = new Workspace(context.store).search(query, { filters, apps, limit: 12 });
  return compareScores(found).map((one) => toEntry(one, context, query));
}

/** Between 0 and 1, however the index counts. */
function compareScores(found: readonly Found[]): Found[] {
  // Expects the best hit first. Scores of 8, 6 and 2 become 1, 0.75 and 0.25, and negative ones of
  // -8, -6 and -2 the same. The 1 stands in for an empty list or a best score of 0, which would
  // otherwise divide to NaN.
  const best = found[0]?.score || 1;
  return found.map(({ item, score }) => ({ item, score: score / best }));
}

/** Below the best document, above what fits less. */
function mixIn(stacks: SearchHitEntry[], documents: SearchHitEntry[]): SearchHitEntry[] {
  // Documents a, b, c and one stack s give a, s, b, c. Without documents the stacks stand alone,
  // and in a full list the last documents make room.
  return [...documents.slice(0, 1), ...stacks, ...documents.slice(1)].slice(0, resultLimit);
}

/**
 * Other modes, and none, give undefined, which names no part to search in.
 */
function partOfItems(mode: string | undefined): SearchOptions['in'] {
  if (mode === 'multimedia_search_mode_title_only') return 'title';
  return mode === 'multimedia_search_mode_ocr_only' ? 'body' : undefined;
}

function annotate(original: string, corrected: string) {
  // Words are paired by place: the second token of the correction belongs to the second word that
  // was typed. This holds as long as a correction keeps the number of words; a token without a
  // partner is paired with itself.
  const words = original.toLowerCase().match(/[\p{L}\p{N}]+/gu) ?? [];
  return corrected
    .split(' ')
    .map((token, place) => ({ token, original_token: words[place] ?? token }));
}
