/*
 * Keeps one curation for each item and team, which says who vouched for the item, when, and for
 * which queries. Creating and updating share the same save, so either works whether or not a
 * record exists. Listing joins the records with their workspace items, while curationsOf looks up
 * a single item's record for other code.
 */
import type { CurationRecord } from '#api/records/search-hit.ts';
import { CloudError, checkArgument } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import { fullNameOf } from '../sample-team.ts';
import { pageOf } from '../server/page-of.ts';
import { Workspace } from '../workspace/workspace.ts';
import { toEntry } from './search-hit.ts';

const pageLength = 20;

/** What colleagues vouch for, and for which questions. The whole team sees it. */
export const curationRoutes: RouteHandlers = {
  nzqCreateCuration: ({ uuid, exact_queries }, context) => save(uuid, exact_queries, context),
  nzqUpdateCuration: ({ uuid, exact_queries }, context) => save(uuid, exact_queries, context),

  nzqDeleteCuration({ uuid }, context) {
    return { success: recordsOf(context).delete(uuid) };
  },

  nzqGetCurations({ cursor }, context) {
    const workspace = new Workspace(context.store);
    const { page, next } = pageOf(recordsOf(context).list().reverse(), cursor, pageLength);
    return {
      results: page.flatMap(({ id, value }) => {
        // A curation can outlast its item. Such records are skipped after paging, so a page may
        // hold fewer than 20 results and still have a next one.
        const item = workspace.find(id);
        return item ? [{ ...toEntry({ item, score: 1 }, context), curation: value }] : [];
      }),
      cursor: next,
    };
  },
};

export function curationsOf(uuid: string, context: RequestContext): CurationRecord[] {
  const curation = recordsOf(context).get(uuid)?.value;
  return curation ? [curation] : [];
}

function save(uuid: string, queries: unknown, context: RequestContext) {
  checkArgument(Array.isArray(queries), 'exact_queries must be a list');
  // Refuses unknown items before anything is written.
  if (!new Workspace(context.store).find(uuid)) throw new CloudError('not_found');
  const { user } = context;
  const person = { display_name: fullNameOf(user), email: user.email };
  const records = recordsOf(context);
  // Saving again keeps the creator and the first time: created at 1000 and saved by a colleague at
  // 5000, a record has created_at_ms 1000, updated_at_ms 5000 and the colleague as updated_by.
  const before = records.get(uuid)?.value;
  const now = Date.now();
  const curation: CurationRecord = {
    curation_type: { '.tag': 'curation_type_verified' },
    created_by: before?.created_by ?? person,
    updated_by: person,
    created_at_ms: before?.created_at_ms ?? now,
    updated_at_ms: now,
    exact_queries: queries.map(String),
  };
  records.put(uuid, curation);
  return { success: true, curation };
}

function recordsOf({ store, team }: RequestContext) {
  return store.records<CurationRecord>('curation', team.id);
}
